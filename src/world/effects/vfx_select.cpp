/*
 * Replaces a renderer's materials with altered copies and later puts the saved ones back. Swap
 * fills both lists, and a non-empty `replacements` is what marks the highlight or the fade as
 * active. The fade has priority: it ends a highlight before it starts, and no highlight starts
 * after it has begun. A second Swap without RestoreMaterials in between would save altered
 * materials as the originals.
 */
#include "world/effects/vfx_select.h"
#include "engine/object/component_type.h"
#include "engine/render/renderer.h"
#include <algorithm>

COMPONENT(VFXMaterialSwap, Component)
COMPONENT(VFXSelect, VFXMaterialSwap)
COMPONENT(VFXFadeOut, VFXMaterialSwap)

void VFXMaterialSwap::Swap(Ref<Material> (*replace)(const Material&)) {
    auto renderer = Get<Renderer>();
    if (!renderer) return;
    originalMaterials = renderer->Materials();
    for (auto& material : renderer->materials)
        if (auto other = material && !material->GetShader().shadow ? replace(*material) : nullptr) {
            material = other;
            replacements.push_back(other);
        }
}

void VFXMaterialSwap::RestoreMaterials() {
    StopAllRoutines();
    // If nothing was replaced, the renderer isn't touched, so disabling an idle effect can't undo
    // materials that were set elsewhere.
    if (IsSwapped()) Get<Renderer>()->materials = originalMaterials;
    originalMaterials.clear();
    replacements.clear();
}

static bool ShaderHas(const Material& material, std::string_view part) {
    return material.ShaderName().find(part) != std::string::npos;
}

// ---- the highlight

static Ref<Material> Highlighted(const Material& original) {
    constexpr Color rim = Color::Of(0x838383);
    // Returns null for materials that can't be highlighted. Transparent ones, for example, would become opaque.
    if (original.GetShader().IsAlwaysTransparent() || original.GetShader().unlit ||
        ShaderHas(original, "Prop - (2Tex, 3CH) Illum") || ShaderHas(original, "Prop - Normal Rim"))
        return nullptr;
    // Works on a copy, because the original must come back unchanged.
    auto material = New<Material>(original);
    material->SetColor("_RimColor", rim);
    if (ShaderHas(original, "Tree")) {
        material->SetKeyword("RIMLIGHT_ON", true);
        material->SetKeyword("SELECTVFX_ON", true);
    } else if (ShaderHas(original, "Prop - (2Tex) Illum"))
        material->SetShader("Custom/Prop - (2Tex) Illum Selected");
    else {
        bool isWindow = ShaderHas(original, "Window Frame");
        material->SetShader(isWindow ? "Custom/Window Frame - Selected" : "Custom/Prop - Selected");
        material->SetFloat(Material::Alpha, 1);
    }
    return material;
}

void VFXSelect::SelectTargetFX(bool once) {
    auto fade = Get<VFXFadeOut>();
    if (!On() || IsPlaying() || (fade && fade->HasBegun())) return;
    Swap(Highlighted);
    // Swap may have found nothing to highlight. Then there is nothing to end, and no timer is
    // started.
    if (once && IsPlaying()) StartRoutine(WaitAndStopFX(1));
}

Routine VFXSelect::WaitAndStopFX(float time) {
    YIELD(WaitForSeconds(time));
    DeselectTargetFX();
}

// ---- the fade

static Ref<Material> Fadeable(const Material& original) {
    auto material = New<Material>(original);
    // Materials of other shaders are copied too and keep their shader, but Fade sets their alpha
    // all the same.
    if (ShaderHas(original, "Prop"))
        material->SetShader("Custom/Prop - Transparent");
    else if (ShaderHas(original, "Tree"))
        material->SetShader("Custom/Tree - Transparent");
    material->QueueAfterFaintMaterials();
    return material;
}

void VFXFadeOut::StartVFX(float time) {
    if (!On()) return;
    if (auto highlight = Get<VFXSelect>()) highlight->DeselectTargetFX(); // otherwise its end would undo the fade
    // Also ends a fade that is still running, so a restart copies the true originals.
    RestoreMaterials();
    Swap(Fadeable);
    StartRoutine(Fade(time));
}

Routine VFXFadeOut::Fade(float time) {
    for (double start = Time::now;;) {
        // With time 2, half a second gives gone 0.25 and alpha 0.75. A time of 0 or less finishes
        // at once and avoids the division. The cap makes `gone` exactly 1, which the test below
        // relies on.
        float gone = time > 0 ? std::min(float(Time::now - start) / time, 1.f) : 1;
        for (auto& material : Replacements()) material->SetFloat(Material::Alpha, 1 - gone);
        if (gone == 1) co_return;
        YIELD();
    }
}
