#include "world/decorations/trait_rainbow.h"
#include "core/game/game_manager.h"
#include "engine/object/component_type.h"
#include "engine/render/camera.h"
#include "engine/render/renderer.h"
#include "world/cached_scene_objects.h"
#include <algorithm>

COMPONENT(TraitRainbow, Component, (rainbow, target, tweenType, ratio))

static Vec2 HeadingOf(const SceneObject& object) {
    Vec3 forward = object.Forward();
    return Normalized(Vec2{forward.x, forward.z});
}

// Returns 1 if the rainbow fits on the screen, and 0 if the camera is so close that it would only tint the screen.
static float StrengthInPicture(const Camera& camera, const Renderer& rainbow) {
    constexpr float fits = 0.8f, tooWide = 1.2f; // relative to the width of the screen
    const float width = camera.SizeInPixels(rainbow.WorldBounds()) / camera.PixelRect().w;
    return std::clamp((tooWide - width) / (tooWide - fits), 0.f, 1.f);
}

void TraitRainbow::Update() {
    if (!GameManager->IsTownActive()) return;
    bool followsCamera = rainbow->Enabled() && target;
    if (followsCamera) {
        auto camera = GameManager->Scene->TownCamera;
        if (!camera) return;
        float across = std::max(1 - std::abs(Dot(HeadingOf(*camera), HeadingOf(*target))), 0.f);
        visibility = TweenCurve(tweenType, 0, 1, across) * StrengthInPicture(*camera->Get<Camera>(), *rainbow);
    }
    if (followsCamera || ratio != currentRatio) Apply();
}

void TraitRainbow::Apply() {
    currentRatio = ratio;
    rainbow->SetEnabled(ratio != 0);
    for (auto& material : rainbow->OwnMaterials()) material->SetFloat(Material::Alpha, ratio * visibility);
}
