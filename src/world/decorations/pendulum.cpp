/*
 * Swings a part along a cosine of the time, so the angle doesn't depend on the previous frame.
 * With wind, maxAngle is eased towards its new value before the angle is computed from it.
 */
#include "world/decorations/pendulum.h"
#include "engine/animation/smoothing.h"
#include "engine/object/component_type.h"
#include "foundation/math/random.h"
#include "world/environment/wind_controller.h"
#include <algorithm>

COMPONENT(Pendulum, Component, (l, maxAngle, applyWindForce, angleRange))

float Pendulum::Frequency(float length) {
    constexpr float gravity = 9.8f;
    // A length of 0.5 gives the root of 19.6, about 4.43 radians per second, or one full swing in
    // 1.4 seconds.
    return std::sqrt(gravity / length);
}

float Pendulum::SwingSign(const SceneObject& part) {
    float yaw = part.WorldAngles().y;
    auto faces = [yaw](float heading) { return std::abs(yaw - heading) < 0.01f; };
    return faces(180) || faces(270) ? -1 : 1;
}

void Pendulum::Start() { timePhase = Random::Range(0.f, 0.5f); }

void Pendulum::Update() {
    if (!sight.WasVisible(*object)) return;
    if (applyWindForce) AdaptSwingToWind();
    float swing = float(std::cos(Frequency(l) * (Time::now + timePhase)));
    object->SetAngles({maxAngle * swing * SwingSign(*object), 0, 0});
}

void Pendulum::AdaptSwingToWind() {
    constexpr float smoothTime = 1.5f, windGain = 10;
    auto controller = WindController::OfTown();
    if (!controller) return;
    Vec2 wind = controller->GetFinalWind();
    Vec3 forward = object->Forward();
    float along = Dot(Normalized(Vec2{forward.x, forward.z}), Normalized(wind));
    // Squaring makes wind from the front and from behind count the same. With along = 0.5 and a
    // wind of length 0.2, the strength is 0.25 * 0.2 * 10 = 0.5.
    float strength = std::min(along * along * Length(wind) * windGain, 1.f);
    maxAngle = SmoothDamp(maxAngle, std::lerp(angleRange.x, angleRange.y, strength), angleInc, smoothTime, Time::delta);
}
