// Loads textures, models and materials by name, and keeps them for later requests. If a field in a template names an
// asset that doesn't exist, this is logged once, and a placeholder is drawn. The build paints the textures from the
// drawings in art/. Models and materials are in assets/.
#pragma once
#include "engine/object/loader.h"
#include "engine/render/material.h"
#include "engine/render/meshes/mesh.h"

namespace Library {
// Texture, Model and MaterialNamed return null if the name is unknown.
Ref<gfx::Image> Texture(const std::string& name);
Ref<Mesh> Model(const std::string& name); // `name` can be House, or House@Bakery for the same model in other colours
Ref<Material> MaterialNamed(const std::string& name);
void UnloadUnusedTextures();
}
void ReadField(Ref<gfx::Image>& v, std::string_view s, Loader& l);
void ReadField(Ref<Mesh>& v, std::string_view s, Loader& l);
void ReadField(Ref<Material>& v, std::string_view s, Loader& l);
