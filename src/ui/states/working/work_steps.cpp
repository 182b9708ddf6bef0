/*
 * Provides camera, tool and walking steps that several work states share. ZoomRestorer must be
 * called before LookAtWork, because it remembers the zoom at the moment of the call and not when
 * the state is left.
 */
#include "ui/states/working/work_steps.h"
#include "characters/base/character_base.h"
#include "characters/base/character_helper.h"
#include "core/game/game_manager.h"
#include "foundation/go_action.h"
#include "foundation/math/math_functions.h"
#include "ui/states/manager/state_steps.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/camera/camera_states.h"

namespace WorkSteps {
void LookAtWork(Ptr<SceneObject> thing) {
    StateSteps::ChangeCameraState(New<CameraStatePlayerWork>(thing->WorldPosition()));
}

Action<> ZoomRestorer() {
    auto camera = GameManager->Scene->CameraController;
    return [camera, zoomRate = camera->currentSetting.zoomRate.value] {
        // Nothing is restored if the camera is gone or the remembered rate wasn't positive.
        if (camera && zoomRate > 0) camera->SetZoomRate(zoomRate);
    };
}

void PutToolAway() {
    if (auto player = StateSteps::PlayersCharacter()) CharacterHelper::UnequipTool(player, /*playAnim=*/false);
}

void WalkOrWarpTo(Ptr<SceneObject> thing, float stopDistance, Ptr<SceneObject> hostage, Action<> work) {
    auto player = StateSteps::PlayersCharacter();
    // Read before the walk, so that the warp doesn't depend on the object still existing when the
    // walk fails.
    Vec3 place = thing->WorldPosition();
    auto warpAndWork = [=] {
        player->WarpTo(MathFunctions::GetLogicPosByPhysicPos(/*isOutdoor=*/true, place));
        work();
    };
    player->MoveTo(place, stopDistance, GOAction<>::New(hostage)->OnLive(work)->ToAction(),
        GOAction<>::New(hostage)->OnLive(warpAndWork)->ToAction(), ReleasePropOptions::MandatoryRelease);
}
}
