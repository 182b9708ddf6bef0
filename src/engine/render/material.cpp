/*
 * Gathers a material's shader values into a Look, which is rebuilt only if `changes_` differs from
 * the count at the last rebuild. Whatever affects the Look must therefore raise that count.
 */
#include "engine/render/material.h"
#include <algorithm>

void Material::SetShader(std::string_view name) {
    shader_ = &Shader::Find(name);
    // The Look also depends on the shader's `cutoff`, `rim` and `clipsX`.
    ++changes_;
}

void Material::QueueAfterFaintMaterials() {
    constexpr int afterFaintBodies = 3001; // in shaders.txt, the queue of faint shaders is 3000
    // Raises a queue of 3000 to 3001 but leaves a later one, such as 3100, alone.
    if (shader_->IsAlwaysTransparent()) queue_ = std::max(RenderQueue(), afterFaintBodies);
}

const Material::Look& Material::CurrentLook() const {
    if (look_.changes == changes_) return look_;
    look_.changes = changes_;
    look_.texture = GetTexture(MainTexture);
    // The last picture found wins, so _ExprTex has precedence over _SecondaryTex.
    for (auto* name : {"_SecondaryTex", "_ExprTex"})
        if (auto picture = GetTexture(name)) look_.texture = picture;
    look_.cellMap = GetTexture("_OccupantTex");
    look_.halves = GetVector("_UVOffset");
    Vec4 range = shader_->clipsX ? GetVector("_XRange") : Vec4{};
    // Accepts the ends in either order. Without `clipsX` both are 0, which means everywhere.
    look_.xRange = {std::min(range.x, range.y), std::max(range.x, range.y)};
    look_.offset = GetTextureOffset(MainTexture);
    look_.scale = GetTextureScale(MainTexture);
    look_.speed = {GetFloat("_SpeedX"), GetFloat("_SpeedY")};
    look_.color = GetColor(MainColor);
    if (Has("_TintColor")) look_.color = look_.color * GetColor("_TintColor") * Color{2, 2, 2, 2};
    look_.color.a *= GetFloat(Alpha, 1) * GetFloat(Share, 1);
    look_.skin = Has("_SkinTint") ? GetColor("_SkinTint") : Color{1, 0.87f, 0.75f};
    bool hasRim = shader_->rim || GetKeyword("RIMLIGHT_ON");
    look_.rim = hasRim && Has("_RimColor") ? GetColor("_RimColor") : Color{0, 0, 0, 0};
    look_.cutoff = GetFloat("_Cutoff", shader_->cutoff);
    look_.snow = shader_->IsAlwaysTransparent() ? 0 : GetFloat("_Snow", -1);
    return look_;
}
