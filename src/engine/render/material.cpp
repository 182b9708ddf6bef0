#include "engine/render/material.h"

void Material::SetShader(std::string_view name) {
    shader_ = &Shader::Find(name);
    ++changes_;
}

const Material::Look& Material::Drawn() const {
    if (look_.changes == changes_) return look_;
    look_.changes = changes_;
    look_.texture = GetTexture(MainTexture);
    look_.offset = GetTextureOffset(MainTexture);
    look_.scale = GetTextureScale(MainTexture);
    look_.speed = {GetFloat("_SpeedX"), GetFloat("_SpeedY")};
    look_.color = GetColor(MainColor);
    look_.color.a *= GetFloat(Alpha, 1);
    look_.skin = Has("_SkinTint") ? GetColor("_SkinTint") : Color{1, 0.87f, 0.75f};
    look_.rim = shader_->rim && Has("_RimColor") ? GetColor("_RimColor") : Color{0, 0, 0, 0};
    look_.cutoff = GetFloat("_Cutoff", shader_->cutoff);
    return look_;
}
