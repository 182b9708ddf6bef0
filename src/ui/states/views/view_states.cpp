#include "ui/states/views/view_states.h"
#include "characters/base/character_base.h"
#include "core/game/game_manager.h"
#include "core/resources/layer_def.h"
#include "engine/object/template.h"
#include "engine/render/atmosphere.h"
#include "engine/render/camera.h"
#include "engine/ui/ui_root.h"
#include "features/towns/map_names_widget.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/input/input_manager.h"
#include "ui/states/manager/state_steps.h"
#include "ui/states/manager/ui_manager.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/camera/camera_states.h"

void UIStateBirdsEyeView::Enter() {
    UIStateBase::Enter();
    UIManager::Instance().DeselectObject();
    StateSteps::HideHudAndDialog();
    StateSteps::ResetRangeEvents();
    StateSteps::ChangeCameraState(New<CameraStateBirdsEye>());
    // If the camera followed the walking player, the place names would move while the player is reading them.
    GameManager->Scene->CameraController->ReleaseLookAtTarget();
    SeeThroughFog();
    ShowUntilLeft(MapNamesWidget::Id);
    ShowUntilLeft("Exit Mode Button");
}

// If the player has been sent somewhere, the camera looks at the player when the map closes.
Routine UIStateBirdsEyeView::Run() {
    while (!UIManager::Instance().IsInTouchMove()) YIELD();
    UndoOnLeave([camera = GameManager->Scene->CameraController] {
        auto player = StateSteps::PlayersCharacter();
        if (camera && player) camera->SetLookAtTarget(player->object);
    });
}

// Doesn't call the base class, which would stop the player's walk.
void UIStateBirdsEyeView::GiveUp() { UIManager::Instance().ChangeToBasicState(); }

// Increases the viewing distance in fog. From so high above, the fog of snow and rain would hide the whole town.
void UIStateBirdsEyeView::SeeThroughFog() {
    constexpr float FromAbove = 3;
    Atmosphere->viewDistanceFactor = FromAbove;
    UndoOnLeave([] { Atmosphere->viewDistanceFactor = 1; });
}

int UIStateBirdsEyeView::GetTouchLayerMask() const { return LayerDef::maskForTouchMove; }

InputResult UIStateBirdsEyeView::OnTouchEnd(Ray, Vec3 screenPos) {
    bool isTap = InputManager::Instance().TouchDragDistance() <= InputManager::MaxTapDistance;
    auto names = WidgetManager::Instance().Get<MapNamesWidget>();
    bool hasLeft =
        isTap && names && names->GoToPlaceNamedAt(GUIUtil::ScreenPointToUIScreen({screenPos.x, screenPos.y}));
    return hasLeft ? InputResult::OverrideAndReturn : InputResult::Fallback;
}

void UIStateScreenShot::Enter() {
    UIStateBase::Enter();
    StateSteps::HideHudAndDialog();
    ShowUntilLeft(isNameCardMode ? "Namecard Shot Widget" : "Screen Shot Widget");
    DisableUntilLeft(WidgetManager::Instance().GetUIRoot());
    HideMarksUntilLeft();
}

void UIStateScreenShot::Update() { StateSteps::KeepLanternFromHidingFaces(); }

InputResult UIStateScreenShot::OnTouchEnd(Ray, Vec3) {
    bool isDrag = InputManager::Instance().TouchDragDistance() > InputManager::MaxTapDistance;
    return isDrag ? InputResult::Fallback : InputResult::OverrideAndReturn;
}

void UIStateFullScreenView::Enter() {
    UIStateBase::Enter();
    auto uiObject = fsUI == FullScreenUI::BuyItem ? Instantiate(LoadTemplate("Full Screen Shop")) : nullptr;
    DestroyOnLeave(uiObject);
    Call(std::exchange(initializer, nullptr), uiObject);
    StateSteps::PlayPopSound();
    if (turnOffBackground) {
        DisableUntilLeft(WidgetManager::Instance().GetUIRoot());
        DisableUntilLeft(Camera::Main());
    }
    StateSteps::HideHud();
    StateSteps::HideSideWidgets();
    StateSteps::ResetRangeEvents();
}

void UIStateFullScreenView::Leave() {
    UIStateBase::Leave();
    StateSteps::PlayPopSound();
}
