/*
 * Shows either a compass or a bird's-eye button, depending on a game setting, and handles taps and
 * holds on it. OnPress runs a timer that flips the setting after one second, and OnClickCompass
 * acts on the setting for shorter presses. The two communicate through wasHeld.
 */
#include "features/main_hud/hud_view_button.h"
#include "core/config/game_config.h"
#include "core/game/game_manager.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"
#include "state/data_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/views/view_states.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"

COMPONENT(HUDViewButton, Component, (), (OnClickCompass, OnPress))

static constexpr int CompassView = 0, BirdsEyeView = 1; // values of the CompassOrBirdsEyeView setting
static constexpr float NorthYaw = 145;

// Returns a reference, so assigning to the result changes the setting itself.
static Value<int32_t>& ViewSetting() { return GameConfig::CurrentSetting->CompassOrBirdsEyeView; }

void HUDViewButton::UpdateViewButton() {
    SetActive(DataManager::Instance().IsOutdoor());
    compass->SetActive(ViewSetting() == CompassView);
    birdsEyeView->SetActive(ViewSetting() == BirdsEyeView);
}

void HUDViewButton::UpdateCompass() {
    UpdateViewButton();
    auto camera = GameManager->Scene ? GameManager->Scene->CameraController : nullptr;
    // The needle is at 0 when the camera's yaw is 145; a yaw of 235 turns it to 90.
    if (camera && object->ActiveSelf()) needle->SetAngles({0, 0, camera->currentSetting.yaw.value - NorthYaw});
}

void HUDViewButton::OnPress(bool down) {
    constexpr float HoldSeconds = 1;
    // Runs for press and release alike, so letting go within a second stops the timer before it
    // flips the setting.
    Tween::Cancel(holdTimerID);
    if (!down) return;
    wasHeld = false;
    holdTimerID = Tween::After(object, HoldSeconds, [SELF] {
        wasHeld = true;
        ViewSetting() = ViewSetting() == CompassView ? BirdsEyeView : CompassView;
    });
}

void HUDViewButton::OnClickCompass() {
    // The click that follows a hold is swallowed once; without this, the hold would also turn the
    // camera or open the view it has just switched to.
    if (std::exchange(wasHeld, false)) return;
    auto& ui = UIManager::Instance();
    if (ViewSetting() != CompassView) {
        if (ui.GetCurrentState() == UIState::Normal) ui.ChangeState(New<UIStateBirdsEyeView>());
        return;
    }
    if (!GameManager->IsTownActive()) return;
    GameManager->Scene->CameraController->SetYaw(NorthYaw);
    UpdateCompass();
}
