// What the CameraController does every frame.
#include "engine/render/camera.h"
#include "engine/render/screen.h"
#include "world/camera/camera_controller.h"
#include <numbers>

static constexpr Vec3 WorldUp{0, 1, 0};

static float LerpClamped(float from, float to, float t) { return std::lerp(from, to, std::clamp(t, 0.f, 1.f)); }

// Zoom rate 1 gives min and 2 gives max: with distanceRange 12,28 a rate of 1.5 gives 20.
float CameraController::ValueAtZoom(const CameraOptionMinMax& range) const {
    return LerpClamped(range.min, range.max, currentZoomRate - 1);
}

// With fovRange 20,35 a rate of 1.5 gives 30, and 2 gives 35 instead of 40.
float CameraController::FieldOfViewAt(float zoomRate) const {
    return std::min(zoomRate * currentSetting.fovRange.min, currentSetting.fovRange.max);
}

void CameraController::UpdateCamera(float deltaTime) {
    constexpr float riseSpeed = 5;
    if (lookAtGroundHeight) lookAtPos.y = LerpClamped(lookAtPos.y, *lookAtGroundHeight, deltaTime * riseSpeed);
    CalcZoomRate(deltaTime);
    UpdateTarget();
    // Before the first placement both points are equal, and Approach would have no direction to
    // swing from.
    if (bool neverPlaced = Length(currentPosition - currentLookAt) < 1e-5f; neverPlaced)
        FlushCamera();
    else
        Approach(deltaTime);
    if (audioListenerTransform) {
        audioListenerTransform->SetWorldPosition(currentLookAt);
        // Sounds from the right of the screen must also be heard on the right.
        audioListenerTransform->SetWorldRotation(targetCamera->object->WorldRotation());
    }
    targetCamera->SetEnabled(!cameraDisabled && !currentSetting.turnOffCamera);
}

void CameraController::CalcZoomRate(float deltaTime) {
    constexpr float zoomingToFollowing = 1.5f, widerWhenUpright = 1.5f;
    const float part = currentSetting.speed.value * zoomMoveSpeed * deltaTime;
    currentZoomRate = LerpClamped(currentZoomRate, currentSetting.zoomRate.value, part * zoomingToFollowing);
    // The field of view changes smoothly, because its goal jumps when a conversation begins.
    currentFieldOfView = LerpClamped(currentFieldOfView, FieldOfViewAt(currentZoomRate), part);
    // Only the camera gets the wider angle; currentFieldOfView stays unwidened, so the factor
    // doesn't build up from frame to frame.
    targetCamera->fieldOfView = currentFieldOfView * (Screen->width > Screen->height ? 1 : widerWhenUpright);
    zoomRates.OnNext(currentZoomRate);
}

void CameraController::UpdateTarget() {
    const CameraSetting& setting = currentSetting;
    Vec3 point = GetLookAtPos(), back = Turned({0, 0, -1}, setting.yaw.value);
    // With yaw 0, a distance of 20 and a height of 15, the camera goes to (0, 15, -20) relative to
    // the point.
    targetPosition = point + WorldUp * ValueAtZoom(setting.heightRange) + back * ValueAtZoom(setting.distanceRange);
    targetLookAt = point + WorldUp * setting.lookUp.value;

    Vec2 offset = setting.viewportOffset.value;
    if (offset == Vec2{}) return;
    Vec2 half =
        targetCamera->HalfViewSize(Length(targetLookAt - targetPosition), FieldOfViewAt(setting.zoomRate.value));
    // Moving the camera and the point it looks at together keeps the viewing direction. An offset
    // y of 0.5 raises both by a quarter of the view's height, so the object appears lower.
    Vec3 shift = WorldUp * (offset.y * half.y) - Turned({1, 0, 0}, setting.yaw.value) * (offset.x * half.x);
    targetPosition += shift;
    targetLookAt += shift;
}

// Swings the camera round the point that it looks at, instead of moving it straight. Wide turns are slower.
void CameraController::Approach(float deltaTime) {
    constexpr float wideTurn = 45, boost = 5, restingTurn = 1, restingSquareStep = 0.5f;
    // The lower bound avoids a division by 0 when UpdateCamera gets a deltaTime of 0; the upper
    // one keeps a slow frame from counting as more than 0.15 seconds.
    const float tenths = std::clamp(deltaTime * 10, 0.0001f, 1.5f); // of a second
    const Vec3 arm = currentPosition - currentLookAt, wantedArm = targetPosition - targetLookAt;
    // Rounding can push the cosine of equal directions just above 1, where acos returns NaN.
    const float cosine = std::clamp(Dot(Normalized(arm), Normalized(wantedArm)), -1.f, 1.f);
    const float turn = std::acos(cosine) * 180 / std::numbers::pi_v<float>;
    ignoreRotateInput = turn > wideTurn;

    float wantedSpeed = currentSetting.speed.value * (boostSpeed ? boost : 1);
    currentSpeed = LerpClamped(currentSpeed, wantedSpeed, tenths * (boostSpeed ? 3 : 10));
    // At a currentSpeed of 5, a frame of 0.02 seconds covers 0.1 of the way, but only 0.05 if the
    // turn is 90 degrees.
    const float part = std::clamp(tenths / 10 * currentSpeed / std::max(turn / wideTurn, 1.f), 0.f, 1.f);

    Vec3 step = (targetLookAt - currentLookAt) * part;
    prevTranslationSpeed = Length(step) / tenths;
    prevTranslationDirection = Normalized(targetLookAt - currentLookAt);
    currentLookAt += step;

    Quat swing = Slerp(Quat::Looking(arm), Quat::Looking(wantedArm), part);
    Vec3 before = currentPosition;
    // Direction and length are blended separately. On a half turn, a straight path would lead the
    // camera through the point it looks at.
    currentPosition = currentLookAt + swing * Vec3{0, 0, std::lerp(Length(arm), Length(wantedArm), part)};
    isIdle = turn <= restingTurn && SqrLength(currentPosition - before) < restingSquareStep;
    PlaceCamera();
}

void CameraController::PlaceCamera() {
    targetCamera->object->SetWorldPosition(currentPosition);
    if (currentPosition != currentLookAt) targetCamera->object->LookAt(currentLookAt);
}

void CameraController::FlushCamera() {
    constexpr float forever = 10000;
    if (auto setting = std::exchange(nextSetting, {})) BlendPreset(*setting, 1);
    CalcZoomRate(forever);
    UpdateTarget();
    currentPosition = targetPosition;
    currentLookAt = targetLookAt;
    PlaceCamera();
}

void CameraController::StopCamera() {
    if (nextSetting) return;
    // lookUp is taken off because UpdateTarget adds it again. The viewport offset is cleared below
    // for the same reason: currentLookAt already contains it.
    SetLookAtTarget(currentLookAt - WorldUp * currentSetting.lookUp.value);
    targetPosition = currentPosition;
    targetLookAt = currentLookAt;
    currentSetting.viewportOffset = {};
}

void CameraController::UnboostSpeed() {
    constexpr float glide = 2;
    if (!std::exchange(boostSpeed, false)) return;
    // This speed counts per tenth of a second: after 0.3 units in the last tenth, the goal moves
    // 0.6 further.
    currentSpeed = prevTranslationSpeed;
    AddLookAtMomentum(prevTranslationDirection * (prevTranslationSpeed * glide));
}

void CameraController::DisableCamera() {
    cameraDisabled = true;
    if (targetCamera) UpdateCamera(0);
}
