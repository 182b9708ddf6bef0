/*
 * Handles the two exit buttons: a click and back navigation both run OnClickButton, which returns
 * the UI to the basic state or passes the request to the current placement state.
 */
#include "ui/states/views/exit_mode_button.h"
#include "engine/object/component_type.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/placement/ui_state_place_base.h"

COMPONENT(ExitModeButton, WidgetBase, (closeButton), (OnClickButton, OnNavigateBack))
COMPONENT(ExitPlaceModeButton, WidgetBase, (), (OnClickButton, OnNavigateBack))

void ExitModeButton::OnClickButton() {
    Call(onClick);
    UIManager::Instance().ChangeToBasicState();
}

void ExitPlaceModeButton::OnClickButton() {
    // The state carries out its own exit, so ChangeToBasicState isn't called here.
    if (auto state = As<UIStatePlaceBase>(UIManager::Instance().GetUIStateBase())) state->ExitMode();
}

SAMPLE("Exit Place Button") { WidgetManager::Instance().Show<ExitPlaceModeButton>(); }
SAMPLE("Exit Mode Button") { WidgetManager::Instance().Show<ExitModeButton>(); }
