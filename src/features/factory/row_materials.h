// The up to three materials of a recipe, a skin or a skill.
#pragma once
#include "engine/object/scene_object.h"
#include "protocol/names.h"

template<class Row> List<Ref<Orvo::MaterialItem>> MaterialsOf(const Row& row) { // those that it has
    auto materials = New<List<Ref<Orvo::MaterialItem>>>();
    for (auto& material : {row.Material1, row.Material2, row.Material3})
        if (material) materials.push_back(material);
    return materials;
}

bool CheckMaterials(List<Ref<Orvo::MaterialItem>> materials); // barn and silo hold them all

// Runs `then` when the player has them all: at once, or after buying the rest, if `screen` still exists by then.
void GatherMaterials(List<Ref<Orvo::MaterialItem>> materials, Ptr<SceneObject> screen, Action<> then);
