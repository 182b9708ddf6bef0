/*
 * Click handlers of the furnishing buttons, which act through shared managers. The mode and place
 * buttons replace the UI's current state, while the on/off button tells FurnitureManager to hide
 * or show everything. Each click handler first checks for tutorial mode and then does nothing.
 */
#include "features/placement/indoor_buttons.h"
#include "engine/object/component_type.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/placement/indoor/ui_state_place_indoor_ready.h"
#include "ui/states/placement/indoor/ui_state_place_indoor_select.h"
#include "ui/states/placement/indoor/ui_state_place_indoor_select_etc.h"
#include "world/interiors/furniture_manager.h"
#include "world/objects/identity.h"

COMPONENT(FurnitureModeButton, WidgetBase, (), (OnClickETC, OnClickFurniture, OnNavigateBack))
COMPONENT(FurnitureOnOffButton, WidgetBase, (), (OnClickButton, OnNavigateBack))
COMPONENT(FurniturePlaceButton, Component, (), (OnClickButton))

void FurnitureModeButton::SetEtcMode(bool coverings) {
    etcMode = coverings;
    etcCheck->SetActive(etcMode);
    furnitureCheck->SetActive(!etcMode);
}

// Starts the matching selection state and hands over the old state's button mode. The check marks
// and etcMode stay as they are here; only SetEtcMode changes them.
void FurnitureModeButton::SwitchTo(bool coverings) {
    auto& ui = UIManager::Instance();
    auto state = As<UIStatePlaceBase>(ui.GetUIStateBase());
    // Ignores a click on the mode that is already on, and one made while the current state isn't a
    // placing state, which would have no button mode to pass on.
    if (ui.IsTutorialMode() || coverings == etcMode || !state) return;
    if (coverings)
        ui.ChangeState(New<UIStatePlaceIndoorSelectEtc>(state->GetButtonMode()));
    else
        ui.ChangeState(New<UIStatePlaceIndoorSelect>(nullptr, state->GetButtonMode()));
}

void FurnitureOnOffButton::ChangeViewMode(bool hidden) {
    hideMode = hidden;
    // The icon stands for what the next click does, so it offers to show while the furniture is
    // hidden.
    icon->spriteName = hideMode ? "ShowFuniture" : "HideFuniture";
}

void FurnitureOnOffButton::OnClickButton() {
    if (UIManager::Instance().IsTutorialMode()) return;
    ChangeViewMode(!hideMode);
    if (hideMode)
        FurnitureManager::Instance().HideAllFurniture();
    else
        FurnitureManager::Instance().ShowAllFurniture();
}

void FurniturePlaceButton::OnClickButton() {
    if (!UIManager::Instance().IsTutorialMode()) UIManager::Instance().ChangeState(New<UIStatePlaceIndoorReady>());
}
