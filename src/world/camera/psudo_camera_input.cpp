/*
 * Turns held keys and wheel steps into camera changes each frame. Yaw and zoom rate are written
 * straight into the controller's live setting, while moves go through SetLookAtTarget.
 */
#include "world/camera/psudo_camera_input.h"
#include "engine/input/input.h"
#include "engine/object/component_type.h"
#include "engine/render/camera.h"
#include "world/camera/camera_controller.h"

COMPONENT(PsudoCameraInput, Component)

static float KeyAxis(Key less, Key more) { return float(Input->IsHeld(more)) - float(Input->IsHeld(less)); }

void PsudoCameraInput::Update() {
    constexpr float turnSpeed = 50, moveSpeed = 30, zoomSpeed = 3;
    auto controller = Get<CameraController>();
    CameraSetting& setting = controller->currentSetting;
    float sideways = KeyAxis(Key::Left, Key::Right), ahead = KeyAxis(Key::Down, Key::Up);
    if (Input->IsHeld(Key::Shift)) {
        setting.yaw.value -= sideways * turnSpeed * Time::delta;
    } else if (sideways != 0 || ahead != 0) {
        auto camera = controller->targetCamera->object;
        Vec3 way = camera->Right() * sideways + camera->Forward() * ahead;
        // This aims at a fixed point, even if an object was followed before. Height is dropped
        // without normalizing again, so a camera tilted to a forward of (0, -0.6, 0.8) moves at 24
        // per second, not 30.
        controller->SetLookAtTarget(controller->GetLookAtPos() + Vec3{way.x, 0, way.z} * (moveSpeed * Time::delta));
    }
    if (float wheel = Input->WheelSteps(); wheel != 0)
        setting.zoomRate.value = std::clamp(setting.zoomRate.value + wheel * Time::delta * zoomSpeed, 1.f, 2.f);
}
