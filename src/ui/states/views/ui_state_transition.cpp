/*
 * Keeps the player from acting during a scene change and hands the camera from the old scene to
 * the new one. The three states share the base Enter, which spawns the blocking screen, and then
 * add their own steps. The middle state puts a town's camera into the scene-change state, and the
 * last one replaces that with a state that suits the arrival.
 */
#include "ui/states/views/ui_state_transition.h"
#include "characters/base/character_base.h"
#include "core/events/scene_changed_event_args.h"
#include "core/game/game_manager.h"
#include "core/resources/layer_def.h"
#include "engine/ui/ui_root.h"
#include "state/data_manager.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/state_steps.h"
#include "ui/states/manager/ui_manager.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/camera/camera_states.h"
#include "world/camera/player_camera.h"

// Each state spawns its own screen that blocks touches, because the previous state's is about to be destroyed.
void UIStateBehindCurtain::Enter() {
    UIStateBase::Enter();
    if (WidgetManager::Instance().IsReady()) DestroyOnLeave(WidgetManager::Instance().Spawn("InputBlockScreen"));
}

int UIStateBehindCurtain::GetTouchLayerMask() const { return LayerDef::maskForNone; }

void UIStateTransitionPre::Enter() {
    UIStateBehindCurtain::Enter();
    StateSteps::HideHud();
    StateSteps::HideSideWidgets();
    UIManager::Instance().DeselectObject();
}

void UIStateTransition::Enter() {
    UIStateBehindCurtain::Enter();
    DisableUntilLeft(WidgetManager::Instance().GetUIRoot());
    if (GameManager->IsTownScene()) StateSteps::ChangeCameraState(New<CameraStateSceneChange>());
}

static void UpdateCameraState(PlayerCamera& camera) {
    // A riding player gets the arrival camera only in TRAIN_RUN; in other riding states the camera
    // stays as it is.
    if (auto player = StateSteps::PlayersCharacter(); player && player->onRiding) {
        if (player->GetCurrentCharacterState() == E_CHARACTER_STATE::TRAIN_RUN)
            camera.ChangeState(New<CameraStateTownArrive>());
        return;
    }
    // Has to be read before the calls below replace the camera state.
    bool wasChangingScene = camera.GetCurrentState() == E_CAMERA_STATE::SceneChange;
    if (DataManager::Instance().IsOutdoor()) {
        auto arrival = As<OutdoorSceneChangedEventArgs>(UIManager::Instance().LastSceneChangedEventArgs);
        if (!arrival) return;
        // A nonzero number means that the player comes out of an interior. This case returns
        // early, so the camera isn't flushed.
        if (arrival->prevInteriorID.No != 0) return camera.ChangeState(New<CameraStateOutdoorEnter>());
        camera.ChangeState(New<CameraStateOutdoorInit>());
    } else {
        camera.ChangeState(New<CameraStateIndoorInit>());
    }
    if (wasChangingScene) GameManager->Scene->CameraController->FlushCamera();
}

// Sets the camera state immediately, because a frame later the camera would already have chosen one itself.
void UIStateTransitionPost::Enter() {
    UIStateBehindCurtain::Enter();
    if (auto camera = GameManager->Scene->GetPlayerCamera()) UpdateCameraState(*camera);
}
