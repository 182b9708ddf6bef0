/*
 * Turns a brightness ratio into the alpha of materials or the intensity of lamps. The ratio enters
 * through UpdateRatio, from Start with the configured value or from a subscription to the ground's
 * luminance. UpdateRatio then calls ApplyRatio and Switch, which the subclasses carry out for the
 * objects that All lists. At ratio 0 those objects are disabled altogether.
 */
#include "world/effects/vfx_light.h"
#include "core/game/game_manager.h"
#include "engine/object/component_type.h"
#include "engine/render/light.h"
#include "engine/render/renderer.h"
#include "world/cached_scene_objects.h"
#include "world/scene/ground.h"
#include <algorithm>

FIELDS(VFXLight::VFXLightSetting, light, intensity)
COMPONENT(VFXLuminance, Component, (ratio, attachToGround))
COMPONENT(VFXGlow, VFXLuminance, (glow, glows))
COMPONENT(VFXLight, VFXLuminance, (light, intensity, lights))

void VFXLuminance::OnEnable() { // waits a frame, because the town's ground may not exist yet
    if (attachToGround) After(0, [SELF] { FollowGroundLuminance(); });
}

void VFXLuminance::Start() { UpdateRatio(ratio); }

void VFXLuminance::FollowGroundLuminance() {
    if (auto ground = GameManager->Scene->GetGround())
        LuminanceOf(*ground).Subscribe(WhileOn(), [this](float luminance) { UpdateRatio(luminance); });
}

void VFXLuminance::UpdateRatio(float newRatio) {
    // currentRatio starts at -1, so the first call gets through even with 0 and switches
    // everything off. An unchanged ratio returns here, which leaves an earlier TurnOn or TurnOff
    // in force.
    if (newRatio == currentRatio) return;
    ratio = currentRatio = newRatio;
    ApplyRatio();
    Switch(ratio != 0);
}

// ---- glows

std::vector<Ptr<Renderer>> VFXGlow::All() const {
    auto all = glows;
    all.push_back(glow);
    // Callers dereference each entry, so unset ones are dropped from this copy.
    std::erase(all, nullptr);
    return all;
}

void VFXGlow::Switch(bool on) {
    for (auto& renderer : All()) renderer->SetEnabled(on);
}

void VFXGlow::ApplyRatio() {
    for (auto& renderer : All())
        for (auto& material : renderer->OwnMaterials()) material->SetFloat(Material::Alpha, ratio);
}

const Value<float>& VFXGlow::LuminanceOf(const Ground& ground) const { return ground.LuminanceForGlowVfx; }

// ---- lamps

std::vector<VFXLight::VFXLightSetting> VFXLight::All() const {
    auto all = lights;
    all.push_back({light, intensity});
    std::erase_if(all, [](auto& lamp) { return !lamp.light; });
    return all;
}

void VFXLight::Switch(bool on) {
    for (auto& lamp : All()) lamp.light->SetEnabled(on);
}

void VFXLight::ApplyRatio() {
    // With intensity 0.8, ratio 0.5 gives 0.4, and ratio 1.5 still gives 0.8.
    for (auto& lamp : All()) lamp.light->intensity = std::clamp(ratio, 0.f, 1.f) * lamp.intensity;
}

const Value<float>& VFXLight::LuminanceOf(const Ground& ground) const { return ground.LuminanceForPointLight; }
