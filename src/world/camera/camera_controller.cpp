/*
 * Applies camera presets and keeps the target that the camera looks at. A preset is first
 * completed with the options of its bases and the limits of the ground or room. Then it either
 * replaces values in currentSetting at once, or waits in nextSetting while Update blends it in;
 * both ways end in CopyUnblendedOptions, which also records the preset's state. The camera's
 * motion then works from currentSetting. Yaw and zoom rate fall back to the remembered view, so
 * isOutdoor must be right before a preset is applied.
 */
#include "world/camera/camera_controller.h"
#include "characters/base/character_base.h"
#include "characters/presence/avatar_manager.h"
#include "core/game/game_manager.h"
#include "core/resources/layer_def.h"
#include "engine/assets/presets.h"
#include "foundation/log/log_channels.h"
#include "world/cached_scene_objects.h"
#include "world/grid/grid_system.h"
#include "world/objects/ground_casts.h"
#include "world/scene/ground.h"
#include "world/traits/trait_camera.h"
#include <algorithm>

COMPONENT(CameraController, Component, (updateNow))

void CameraController::Awake() {
    presets = ReadPresets<CameraSetting>("Camera");
    // The first preset has to exist, because value() throws on an empty result. Its yaw and zoom
    // rate fill both remembered views before UpdatePreset, which falls back to them.
    auto first = GetCameraSetting(E_CAMERA_STATE::OutdoorInit).value();
    outdoorView = indoorView = {first.yaw.value, first.zoomRate.value};
    UpdatePreset(first);
    currentPreset = E_CAMERA_STATE::None;
}

void CameraController::Update() {
    if (std::exchange(updateNow, false)) ApplyPreset(currentPreset);
    if (nextSetting) {
        blendTime += Time::delta * blendSpeed;
        // Blends from the values of the last frame, not from those at the start of the blend, so
        // no copy of the start is needed and changes made meanwhile are carried on.
        BlendPreset(*nextSetting, blendTime);
        if (blendTime >= 1) nextSetting.reset();
    }
    if (targetCamera) UpdateCamera(Time::delta);
}

// ---- presets

static void LimitToRoom(CameraSetting& setting) {
    GridRect floor = GridSystem::Instance().GetCells(/*outdoor=*/false);
    // An empty floor keeps the preset's own limits. Cell numbers serve directly as world
    // coordinates, and rangeY limits z.
    if (floor.xMax < floor.xMin) return;
    setting.rangeX = {true, float(floor.xMin), float(floor.xMax)};
    setting.rangeY = {true, float(floor.yMin), float(floor.yMax)};
}

static void LimitToGround(CameraSetting& setting, bool birdsEye) {
    auto ground = GameManager->Scene->Ground;
    auto limits = ground ? ground->Get<TraitOutdoorCamera>() : nullptr;
    if (!limits) return;
    bool open = Ground::IsRailroadOpen();
    if (birdsEye) {
        setting.rangeX = open ? limits->rangeXUnlockedOfBirdsEye : limits->rangeXLockedOfBirdsEye;
        setting.rangeY = open ? limits->rangeYUnlockedOfBirdsEye : limits->rangeYLockedOfBirdsEye;
    } else {
        setting.rangeX = open ? limits->rangeXUnlocked : limits->rangeXLocked;
        setting.rangeY = open ? limits->rangeYUnlocked : limits->rangeYLocked;
    }
}

std::optional<CameraSetting> CameraController::GetCameraSetting(E_CAMERA_STATE cameraState) const {
    auto preset = std::ranges::find(presets, Name(cameraState), &CameraSetting::state);
    if (preset == presets.end()) return {};
    CameraSetting setting = *preset;
    // A base may have a base itself. The count stops a chain that leads back to itself: with 3
    // presets, at most 3 links are followed.
    for (size_t links = 0; !preset->overrideFrom.empty() && links < presets.size(); ++links) {
        const std::string& baseName = preset->overrideFrom;
        preset = std::ranges::find(presets, baseName, &CameraSetting::state);
        if (preset == presets.end()) {
            DCon::LogWarning("Camera preset not found: {0}", baseName);
            break;
        }
        setting.InheritFrom(*preset);
    }
    // Checked after inheriting, so that a base's limit counts too. rangeX alone decides: a preset
    // that enables only rangeY keeps its own values.
    if (!setting.rangeX.enable) return setting;
    if (isOutdoor)
        LimitToGround(setting, cameraState == E_CAMERA_STATE::BirdsEye);
    else
        LimitToRoom(setting);
    return setting;
}

template<class Option> static void CopyIfEnabled(Option& to, const Option& from) {
    if (from.enable) to = from;
}

static CameraSetting WithOptionsOfRoom(CameraSetting setting, const TraitIndoorCamera& room) {
    CopyIfEnabled(setting.yawRange, room.yawRange);
    CopyIfEnabled(setting.yaw, room.yaw);
    CopyIfEnabled(setting.zoomRate, room.zoomRate);
    CopyIfEnabled(setting.lookAtPos, room.lookAtPos);
    return setting;
}

// An unset option stays disabled although it gets a value, so that SetYaw and SetZoomRate go on
// remembering what the player chooses.
static CameraOptionFloat OptionOrRemembered(CameraOptionFloat option, float remembered) {
    return option.enable ? option : CameraOptionFloat{.enable = false, .value = remembered};
}

void CameraController::ApplyPreset(E_CAMERA_STATE state) {
    if (auto setting = GetCameraSetting(state)) ApplyPreset(*setting);
}

void CameraController::ApplyPreset(const CameraSetting& setting, Ptr<TraitIndoorCamera> traitCamera) {
    if (!setting.flush) return ApplyPresetSmoothly(setting, 1);
    // A blend still pending would be completed by FlushCamera and overwrite the values of this
    // preset.
    ResetPresetBlending();
    UpdatePreset(traitCamera ? WithOptionsOfRoom(setting, *traitCamera) : setting);
    // Uses currentSetting, because it includes the room's options, and there lookAtPlayer is off
    // if a fixed point or object is given. Its limits must also be updated before a point is
    // clamped to them.
    ApplyCameraLookAt(currentSetting);
    FlushCamera();
}

void CameraController::ApplyPresetSmoothly(const CameraSetting& setting, float speed) {
    ResetPresetBlending();
    nextSetting = setting;
    blendSpeed = speed;
    blendTime = 0;
    ApplyCameraLookAt(setting);
    BlendPreset(setting, 0);
}

void CameraController::ResetPresetBlending() {
    if (auto setting = std::exchange(nextSetting, {})) UpdatePreset(*setting);
}

void CameraController::UpdatePreset(const CameraSetting& setting) {
    using S = CameraSetting;
    for (auto range : {&S::fovRange, &S::distanceRange, &S::heightRange, &S::yawRange})
        CopyIfEnabled(currentSetting.*range, setting.*range);
    for (auto value : {&S::lookUp, &S::speed}) CopyIfEnabled(currentSetting.*value, setting.*value);
    CopyIfEnabled(currentSetting.viewportOffset, setting.viewportOffset);
    currentSetting.yaw = OptionOrRemembered(setting.yaw, ChosenView().yaw);
    currentSetting.zoomRate = OptionOrRemembered(setting.zoomRate, ChosenView().zoomRate);
    CopyUnblendedOptions(setting);
}

void CameraController::BlendPreset(const CameraSetting& setting, float t) {
    using S = CameraSetting;
    for (auto range : {&S::fovRange, &S::distanceRange, &S::heightRange})
        if ((setting.*range).enable) (currentSetting.*range).Lerp(setting.*range, t);
    for (auto value : {&S::lookUp, &S::speed})
        if ((setting.*value).enable) (currentSetting.*value).Lerp(setting.*value, t);
    if (setting.yawRange.enable) currentSetting.yawRange.LerpAngle(setting.yawRange, t);
    // The remembered yaw is looked up in each step, so a yaw chosen by the player during the blend
    // becomes its new goal.
    currentSetting.yaw.LerpAngle(OptionOrRemembered(setting.yaw, ChosenView().yaw), t);
    currentSetting.viewportOffset.Lerp(setting.viewportOffset, t);
    currentSetting.zoomRate.Lerp(
        OptionOrRemembered(setting.zoomRate, ChosenView().zoomRate), setting.zoomRate.enable ? t : 1);
    if (t >= 1) CopyUnblendedOptions(setting);
}

// Copies the options that are never blended.
void CameraController::CopyUnblendedOptions(const CameraSetting& setting) {
    CameraSetting& current = currentSetting;
    CopyIfEnabled(current.rangeX, setting.rangeX);
    CopyIfEnabled(current.rangeY, setting.rangeY);
    // Copied even if disabled, so that the zoom limits and target of an earlier preset don't
    // remain; rangeX and rangeY do remain.
    current.zoomRange = setting.zoomRange;
    current.lookAtPos = setting.lookAtPos;
    current.lookAtTransform = setting.lookAtTransform;
    current.lookAtPlayer = setting.lookAtPlayer && !setting.lookAtPos.enable && !setting.lookAtTransform.enable;
    for (auto flag : {&CameraSetting::flush, &CameraSetting::turnOffCamera, &CameraSetting::zoomEnabled,
             &CameraSetting::defaultYaw, &CameraSetting::defaultZoomRate})
        current.*flag = setting.*flag;
    if (current.defaultYaw) ChosenView().yaw = current.yaw.value;
    if (current.defaultZoomRate) ChosenView().zoomRate = current.zoomRate.value;
    if (!Parse(setting.state, currentPreset)) currentPreset = E_CAMERA_STATE::None;
}

float CameraController::SetZoomRate(float rate) {
    constexpr CameraOptionMinMax usualRange{.enable = true, .min = 1, .max = 2};
    const CameraSetting& goal = GoalSetting();
    rate = (goal.zoomRange.enable ? goal.zoomRange : usualRange).Clamp(rate);
    currentSetting.zoomRate.value = rate;
    // A zoom rate fixed by the preset isn't remembered, so the next preset without one returns to
    // the player's earlier rate.
    if (!goal.zoomRate.enable) ChosenView().zoomRate = rate;
    return rate;
}

void CameraController::SetYaw(float angle) {
    const CameraOptionMinMax& range = currentSetting.yawRange;
    // fmod keeps the sign: 370 becomes 10, and -400 becomes -40.
    float yaw = std::fmod(angle, 360.f);
    // A range whose ends are equal doesn't limit the yaw.
    if (range.enable && range.min != range.max) yaw = range.Clamp(yaw);
    currentSetting.yaw.value = yaw;
    if (!GoalSetting().yaw.enable) ChosenView().yaw = yaw;
}

float CameraController::GoalYaw() const {
    return nextSetting ? OptionOrRemembered(nextSetting->yaw, ChosenView().yaw).value : currentSetting.yaw.value;
}

// ---- target

void CameraController::ApplyCameraLookAt(const CameraSetting& setting) {
    if (setting.lookAtPlayer) {
        if (auto player = AvatarManager::Instance().GetPlayerCharacter()) SetLookAtTarget(player->object);
    } else if (setting.lookAtPos.enable) {
        SetLookAtTarget(Vec3{setting.lookAtPos.value.x, 0, setting.lookAtPos.value.y});
    } else if (setting.lookAtTransform.enable) {
        SetLookAtTarget(setting.lookAtTransform.value);
    }
}

void CameraController::SetLookAtTarget(Ptr<SceneObject> target) {
    lookAtTarget = target;
    lookAtPhysical = target ? target->Get<PhysicalObject>() : nullptr;
    // Otherwise UpdateCamera would keep moving the next point to the old ground height.
    lookAtGroundHeight.reset();
}

void CameraController::LookAtPoint(Vec3 pos) {
    // The typed null selects the overload for objects; the one for points would call this method
    // again without end.
    SetLookAtTarget(Ptr<SceneObject>());
    lookAtPos = pos;
}

void CameraController::SetLookAtTarget(Vec3 pos) { LookAtPoint(ClampLookAtPos(pos)); }

void CameraController::SetLookAtGround(Vec3 pos) {
    // Comes first, because it clamps the point where the height is measured and clears the old
    // height.
    SetLookAtTarget(pos);
    float height = MathFunctions::GetRaycastHeightByPhysicPos(isOutdoor, lookAtPos, LayerDef::maskForGround);
    lookAtGroundHeight = std::max(height, 0.f);
}

// The position is read before LookAtPoint drops the target. It isn't clamped, so the view doesn't
// jump if the target stood outside the limits.
void CameraController::ReleaseLookAtTarget() { LookAtPoint(GetLookAtPos()); }

Vec3 CameraController::GetLookAtPos() const {
    // While the target is inactive, the camera returns to the last point that was set, not to the
    // target's last position.
    if (!lookAtTarget || !lookAtTarget->Active()) return lookAtPos;
    return lookAtPhysical ? lookAtPhysical->GetCameraLookAtPosition() : lookAtTarget->WorldPosition();
}

Vec3 CameraController::ClampLookAtPos(Vec3 pos) const {
    const CameraOptionMinMax &alongX = currentSetting.rangeX, &alongZ = currentSetting.rangeY;
    return alongX.enable && alongZ.enable ? Vec3{alongX.Clamp(pos.x), pos.y, alongZ.Clamp(pos.z)} : pos;
}
