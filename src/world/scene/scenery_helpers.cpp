/*
 * These components work independently of each other. Only the glow keeps values between frames:
 * its full scale, from which each size is derived, and the last colour it set.
 */
#include "world/scene/scenery_helpers.h"
#include "engine/animation/clip_player.h"
#include "engine/object/component_type.h"
#include "engine/render/camera.h"
#include "engine/render/renderer.h"

COMPONENT(OutdoorAnimationKeeper, Component, (playAutomatically))
COMPONENT(CloneCameraView, Component, (source, target))
COMPONENT(GlowPlane, Component, (playerTransform, minGlow, maxGlow, glowColor))

void OutdoorAnimationKeeper::Start() {
    auto player = Get<ClipPlayer>();
    // Play is called below in any case, so the setting only decides whether the clip pauses while
    // off.
    player->playsAutomatically = false;
    player->pausesWhileOff = playAutomatically;
    player->Play();
}

void CloneCameraView::Update() { target->fieldOfView = source->fieldOfView; }

void GlowPlane::Start() {
    if (auto camera = Camera::Main(); camera && !playerTransform) playerTransform = camera->object;
    // Has to be read before Update first changes the scale.
    fullScale = object->scale;
    SetEnabled(Get<Renderer>()->IsVisible());
}

void GlowPlane::Update() {
    constexpr float growthPerUnit = 0.35f, glowPerUnit = 0.1f;
    if (!playerTransform) return;
    Vec3 way = object->WorldPosition() - playerTransform->WorldPosition();
    // Height is ignored.
    float distance = std::hypot(way.x, way.z);
    // Full size is reached at 1 / 0.35, or about 2.86 units.
    object->scale = Lerp(Vec3{minGlow, minGlow, minGlow}, fullScale, std::min(distance * growthPerUnit, 1.f));

    // With the default limits, this is 0.2 up to 2 units, 0.35 at 3.5 and 0.5 from 5.
    float glow = std::clamp(distance * glowPerUnit, minGlow, maxGlow);
    Color color = glowColor * Color{glow, glow, glow, glow};
    if (std::exchange(currentColor, color) != color) Get<Renderer>()->OwnMaterial()->SetColor("_TintColor", color);
}
