/*
 * Asks the current UI state on every update whether it holds an object; in states that aren't
 * placing states, the child is shown.
 */
#include "ui/states/placement/hidden_while_holding.h"
#include "engine/object/component_type.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/placement/ui_state_place_base.h"

COMPONENT(HiddenWhileHolding, Component)

void HiddenWhileHolding::Update() {
    Component::Update();
    auto placing = As<UIStatePlaceBase>(UIManager::Instance().GetUIStateBase());
    view->SetActive(!placing || !placing->IsHolding());
}
