/*
 * Updates the shapes of floors, fences and waterways and builds the meshes that they share. The
 * shapes of a row are loaded when a tile first asks for them and stay in templates until the town
 * is unloaded.
 */
#include "world/decorations/floor_tile_manager.h"
#include "core/resources/resource_helper.h"
#include "engine/object/template.h"
#include "engine/render/mesh_renderer.h"
#include "protocol/artifact.h"

FloorTileManager::FloorTileManager() = default;
FloorTileManager::~FloorTileManager() = default;

void FloorTileManager::ChangeFloorGrid(Blueprint::ArtifactType artifactType) {
    for (auto& [no, tile] : Ctrls)
        if (tile->Data->ArtifactRef->Type == artifactType) tile->SetFloorAttr();
}

void FloorTileManager::ChangeAllFloorGrid() {
    for (auto& [no, tile] : Ctrls) tile->SetFloorAttr();
}

void FloorTileManager::ResetPhysics() {
    ArtifactManager::ResetPhysics();
    ChangeAllFloorGrid();
}

void FloorTileManager::UnloadTown(bool switchTown) {
    ArtifactManager::UnloadTown(switchTown);
    templates.clear();
}

// Combines the parts of a shape into one mesh. All of them have the same material.
static Ref<Mesh> MeshOfShape(Ptr<SceneObject> shape) {
    std::vector<Mesh::Part> parts;
    for (auto& filter : shape->GetAllInChildren<MeshFilter>())
        parts.push_back({filter->mesh, 0, filter->object->WorldMatrix()});
    auto mesh = Mesh::Combine(parts, /*intoOne=*/true);
    // A shape needs at least one mesh, otherwise at throws.
    mesh->materials = parts.at(0).mesh->materials;
    return mesh;
}

const FloorTileManager::Shapes& FloorTileManager::PreloadTemplate(const Blueprint::Artifact& row) {
    // The entry is made before loading. A missing template therefore leaves an empty map, and
    // isn't looked for again until UnloadTown clears the entries.
    auto [known, isNew] = templates.try_emplace(row.ID);
    auto tiles =
        isNew ? ResourceHelper::LoadTemplate(E_BUNDLE_TYPE::FieldDeco, row.BundleNumber, row.Exterior) : nullptr;
    // The child 01 gets key 1. A name that doesn't start with a number would make stoi throw.
    if (tiles)
        for (auto& shape : PrototypeOf(tiles)->Children()) known->second[std::stoi(shape->name)] = MeshOfShape(shape);
    return known->second;
}
