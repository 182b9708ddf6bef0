/*
 * Shows the catalogue and tells a tap from a drag. A new touch counts as a tap until it has been
 * dragged too far, and meanwhile each move already turns into camera movement. When the finger
 * lifts, a touch that is still a tap returns the UI to the basic state.
 */
#include "ui/states/placement/catalogue_state.h"
#include "core/game/game_manager.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/input/input_manager.h"
#include "ui/states/manager/state_steps.h"
#include "ui/states/manager/ui_manager.h"
#include "world/cached_scene_objects.h"
#include "world/camera/player_camera.h"

void CatalogueState::Enter() {
    UIStateBase::Enter();
    UIManager::Instance().DeselectObject();
    StateSteps::HideHudBottom(/*showOthers=*/false);
    StateSteps::HideSideWidgets();
    UndoOnLeave([id = tooltipID] { WidgetManager::Instance().Hide(id); });
    ShowUntilLeft(catalogueID);
}

InputResult CatalogueState::OnTouchBegin(Ptr<SceneObject>, Ray, Vec3) {
    dragWorld = isMinDistance = true;
    return InputResult::Override;
}

InputResult CatalogueState::OnTouchMove(Ray, Vec3 screenPos) {
    if (!dragWorld || UIManager::Instance().IsTutorialMode()) return InputResult::Override;
    auto& input = InputManager::Instance();
    UIManager::Instance().DeselectObject();
    GameManager->Scene->GetPlayerCamera()->TouchMoveDelta(input.LastTouchDragPos(), screenPos);
    // The flag isn't set again before the next touch, so a finger that wanders off and comes back
    // doesn't close the catalogue.
    if (input.TouchDragDistance() > InputManager::MaxTapDistance) isMinDistance = false;
    return InputResult::Override;
}

InputResult CatalogueState::OnTouchEnd(Ray, Vec3) {
    dragWorld = false;
    // The exchange comes first, so the flag is also cleared when the tutorial blocks the tap.
    if (!std::exchange(isMinDistance, false) || UIManager::Instance().IsTutorialMode()) return InputResult::Override;
    UIManager::Instance().ChangeToBasicState();
    return InputResult::OverrideAndReturn; // otherwise, a tap on a room's door would also lead the player out
}
