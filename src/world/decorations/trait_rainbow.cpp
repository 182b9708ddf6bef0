#include "world/decorations/trait_rainbow.h"
#include "core/game/game_manager.h"
#include "engine/object/component_type.h"
#include "engine/render/renderer.h"
#include "world/cached_scene_objects.h"
#include <algorithm>

COMPONENT(TraitRainbow, Component, (rainbow, target, tweenType, ratio))

static Vec2 HeadingOf(const SceneObject& object) {
    Vec3 forward = object.Forward();
    return Normalized(Vec2{forward.x, forward.z});
}

void TraitRainbow::Update() {
    if (!GameManager->IsTownActive()) return;
    bool followsCamera = rainbow->Enabled() && target;
    if (followsCamera) {
        auto camera = GameManager->Scene->TownCamera;
        if (!camera) return;
        float across = std::max(1 - std::abs(Dot(HeadingOf(*camera), HeadingOf(*target))), 0.f);
        directionalAlpha = TweenCurve(tweenType, 0, 1, across);
    }
    if (followsCamera || ratio != currentRatio) Apply();
}

void TraitRainbow::Apply() {
    currentRatio = ratio;
    rainbow->SetEnabled(ratio != 0);
    for (auto& material : rainbow->OwnMaterials()) material->SetFloat(Material::Alpha, ratio * directionalAlpha);
}
