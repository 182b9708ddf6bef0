#include "engine/render/gl/shader_warm_up.h"
#include "engine/assets/settings_file.h"
#include "engine/render/gl/scene_shader.h"
#include <set>

namespace gfx {
Ref<Material> ShaderWarmUp::Look::Make() const {
    auto material = New<Material>(shader);
    if (picture) material->SetTexture(Material::MainTexture, picture);
    if (cellMap) material->SetTexture("_OccupantTex", cellMap);
    material->SetColor("_RimColor", {1, 1, 1, 1});
    material->SetVector("_XRange", {-1, 1});
    return material;
}

// Lists all ways of drawing the scene. There are three kinds of textures, because drivers compile a separate program
// for textures that are tiled, and for those whose sides are powers of two.
void ShaderWarmUp::FindLooks() {
    auto texture = New<Image>(4, 4), head = New<Image>(4, 4), text = New<Image>(3, 3);
    texture->tiled = true;
    std::vector<Look> all;
    for (auto& line : ReadSettings("shaders.txt")) {
        const bool blends = Shader::Find(line.name).blend == Shader::Blend::Mix;
        all.push_back({line.name, nullptr, nullptr});
        all.push_back({line.name, texture, nullptr});
        if (!blends) continue; // the remaining textures are partly transparent: heads, texts, and marks on the ground
        all.push_back({line.name, head, nullptr});
        all.push_back({line.name, text, nullptr});
        if (Shader::Find(line.name).unlit) all.push_back({line.name, texture, /*cellMap=*/head});
    }
    std::set<std::tuple<int, Shader::Blend, bool, bool, const Image*>> known;
    for (auto& look : all) {
        auto material = look.Make();
        auto& shader = material->GetShader();
        const int features = SceneShader::FeaturesOf(*material);
        if (known.emplace(features, shader.blend, shader.overlay, shader.faint, look.picture.get()).second)
            remaining_.push_back(look);
    }
}

Ref<Material> ShaderWarmUp::Next() {
    if (!std::exchange(hasBegun_, true)) FindLooks();
    if (remaining_.empty()) return nullptr;
    auto material = remaining_.front().Make();
    remaining_.pop_front();
    return material;
}
}
