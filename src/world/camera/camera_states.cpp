/*
 * Aims the town's camera by driving the scene's CameraController. A state that aims the camera
 * itself applies its preset first and then changes the live setting, the target or the zoom rate,
 * because the preset could otherwise replace those choices. The mannequin state saves the old view
 * even before that. Two states bring the camera back in Leave, where they first check that the
 * controller still exists, since Controller() needs one.
 */
#include "world/camera/camera_states.h"
#include "characters/base/character_base.h"
#include "characters/presence/avatar_manager.h"
#include "core/game/game_manager.h"
#include "engine/render/camera.h"
#include "foundation/math/math_functions.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/traits/trait_camera.h"

static constexpr float ZoomRateAtWork = 1.25f;

static Ptr<TraitIndoorCamera> OptionsOfRoomOnScreen() { return GameManager->Scene->FindInRoom<TraitIndoorCamera>(); }

CameraController& CameraState::Controller() { return *GameManager->Scene->CameraController; }

void CameraState::Enter() { Controller().ApplyPreset(E_CAMERA_STATE(ID)); }

void CameraState::Flush() { Controller().FlushCamera(); }

// Follows the ray down by the camera's height: from height 10 with direction.y -0.5, it goes 20
// units and ends at height 0. Flatter rays are cut short: at -0.01 the factor is 10 / 0.05 = 200,
// not 1000, and the point stays above the ground.
Vec3 CameraState::GetPosOnPlane(float screenX, float screenY) const {
    constexpr float flattest = 0.05f; // without this limit, a finger on the horizon would fling the camera out of town
    Ray ray = Controller().targetCamera->ScreenToRay({screenX, screenY, 0});
    return ray.origin + ray.direction * (ray.origin.y / std::max(std::abs(ray.direction.y), flattest));
}

void CameraState::OnTouchMove(Vec3 screenFrom, Vec3 screenTo) {
    Vec3 dragged = GetPosOnPlane(screenTo.x, screenTo.y) - GetPosOnPlane(screenFrom.x, screenFrom.y);
    Controller().BoostSpeed();
    // The view moves against the drag: if the finger pulls the ground from x 2 to x 5, the x of
    // the look-at point falls by 3.
    Controller().SetLookAtGround(Controller().GetLookAtPos() - Vec3{dragged.x, 0, dragged.z});
}

void CameraStateIndoorInit::Enter() { // doesn't call the base function, which would ignore the room's options
    if (auto setting = Controller().GetCameraSetting(E_CAMERA_STATE::IndoorInit))
        Controller().ApplyPreset(*setting, OptionsOfRoomOnScreen());
}

void CameraStateTownArrive::Enter() {
    CameraState::Enter();
    if (auto player = AvatarManager::Instance().GetPlayerCharacter()) Controller().SetLookAtTarget(player->object);
    CameraSetting& live = Controller().currentSetting;
    struct View {
        float height, distance, yaw;
    };
    auto take = [&](View view) {
        live.heightRange.min = live.heightRange.max = view.height;
        live.distanceRange.min = live.distanceRange.max = view.distance;
        live.yaw.value = view.yaw;
    };
    // With min equal to max, the zoom rate makes no difference. The far view is flushed so that
    // the flight starts there. The near view and the speed are set afterwards and left to blend,
    // from distance 100 to 18.
    take({.height = 50, .distance = 100, .yaw = 135});
    Flush();
    take({.height = 10, .distance = 18, .yaw = 145});
    live.speed.value = 3;
}

void CameraStateTalk::Enter() {
    CameraState::Enter();
    Controller().ResetPresetBlending(); // during a blend, SetYaw would overwrite the yaw that the player has chosen
    if (auto room = OptionsOfRoomOnScreen(); room && room->yawRange.enable)
        Controller().currentSetting.yawRange = room->yawRange;

    auto player = AvatarManager::Instance().GetPlayerCharacter();
    if (!player) return;
    if (!talker || player->GetCurrentCharacterState() == E_CHARACTER_STATE::PHONE_ANSWER)
        Controller().SetLookAtTarget(player->object->WorldPosition());
    else
        UpdateCameraParams(player->object->WorldPosition(), talker->WorldPosition());
}

void CameraStateTalk::UpdateCameraParams(Vec3 player, Vec3 other) {
    constexpr float aside = 30;
    auto camera = Controller().targetCamera->object;
    Vec3 toPlayer{player.x - other.x, 0, player.z - other.z};
    Vec3 view = -Turned(toPlayer, Dot(toPlayer, camera->Right()) >= 0 ? aside : -aside);
    Vec3 ahead{camera->Forward().x, 0, camera->Forward().z};

    CameraOptionFloat& yaw = Controller().currentSetting.yaw;
    yaw.enable = true; // otherwise SetYaw would overwrite the player's own choice
    // Adds the turn that is still needed to the current yaw, so yaw and GetAngle needn't count
    // from the same direction: with yaw 100, a wanted angle of 50 and a present one of 20 give
    // 130.
    Controller().SetYaw(yaw.value + WrapAngle(MathFunctions::GetAngle(view) - MathFunctions::GetAngle(ahead)));
    Controller().SetLookAtTarget(Lerp(player, other, 0.5f));
}

void CameraStateMannequinCostume::Enter() {
    // Saved before the preset is applied, which may change the target. Leave falls back on the
    // point if no object was followed.
    followedBefore = Controller().GetLookAtTarget();
    seenBefore = Controller().GetLookAtPos();
    CameraState::Enter();
    Controller().SetLookAtTarget(target);
}

void CameraStateMannequinCostume::Leave() {
    if (!GameManager->Scene->CameraController) return; // the scene is ending
    followedBefore ? Controller().SetLookAtTarget(followedBefore) : Controller().SetLookAtTarget(seenBefore);
}

void CameraStateBeautyShop::Leave() {
    if (!GameManager->Scene->CameraController) return; // the scene is ending
    auto indoor = Controller().GetCameraSetting(E_CAMERA_STATE::Indoor);
    if (!indoor) return;
    indoor->lookAtPlayer = indoor->flush = true;
    Controller().ApplyPreset(*indoor);
}

void CameraStateKickAnimal::Enter() {
    CameraState::Enter();
    // Without a target, the zoom rate also stays as the preset left it.
    if (!viewTarget) return;
    Controller().SetLookAtTarget(viewTarget);
    Controller().SetZoomRate(ZoomRateAtWork);
}

void CameraStatePlayerWork::Enter() {
    CameraState::Enter();
    Controller().SetLookAtGround(position);
    Controller().SetZoomRate(ZoomRateAtWork);
}
