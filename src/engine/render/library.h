// Pictures, meshes and materials by their names, kept while the game runs. Those of templates' fields that are missing are
// one line in the log and a stand-in on the screen.
//   assets/textures/Grass.png   assets/models/House.txt   assets/materials/
#pragma once
#include "engine/object/loader.h"
#include "engine/render/material.h"
#include "engine/render/meshes/mesh.h"

namespace Library {
Ref<gfx::Image> Texture(const std::string& name); // these three are null when there is none
Ref<Mesh> Model(const std::string& name);         // House, or House@Anna: the same in other colours
Ref<Material> MaterialNamed(const std::string& name);
void UnloadUnused(); // the pictures that nothing shows
}
void ReadField(Ref<gfx::Image>& v, std::string_view s, Loader& l);
void ReadField(Ref<Mesh>& v, std::string_view s, Loader& l);
void ReadField(Ref<Material>& v, std::string_view s, Loader& l);
