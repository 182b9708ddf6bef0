/*
 * Combine groups the parts of the child meshes by material, merges each group, and joins the
 * results into a mesh on its own object. Release drops that mesh and shows the children again,
 * after which Combine can run anew.
 */
#include "world/scene/mesh_combiner.h"
#include "engine/object/component_type.h"
#include "engine/render/mesh_renderer.h"

COMPONENT(MeshCombiner, Component)

void MeshCombiner::Awake() {
    meshFilters = object->GetAllInChildren<MeshFilter>();
    // The object's own filter receives the result. If it stayed in the list, Combine would
    // deactivate what it has just built.
    std::erase(meshFilters, Get<MeshFilter>());
}

void MeshCombiner::Combine() {
    if (std::exchange(combined, true)) return;
    std::vector<Ref<Material>> materials;
    std::vector<std::vector<Mesh::Part>> partsOfMaterial;
    // The result is drawn by this object, so all vertices have to be converted to its space.
    const Matrix toLocal = Inverse(object->WorldMatrix());
    for (auto& piece : meshFilters) {
        auto renderer = piece ? piece->Get<MeshRenderer>() : nullptr;
        // An empty material list must be skipped, because size() - 1 below would wrap around.
        if (!renderer || !piece->mesh || !piece->object->ActiveSelf() || renderer->Materials().empty()) continue;
        for (size_t part = 0; part < piece->mesh->triangles.size(); ++part) {
            // Surplus parts use the last material: with 3 parts and 2 materials, part 2 gets
            // material 1.
            auto material = renderer->materials[std::min(part, renderer->materials.size() - 1)];
            auto known = std::ranges::find_if(materials, [&](auto& other) { return other->name == material->name; });
            // For a new material, this equals the old size, which is the index of the entries
            // added next.
            auto index = size_t(known - materials.begin());
            if (known == materials.end()) {
                materials.push_back(material);
                partsOfMaterial.emplace_back();
            }
            partsOfMaterial[index].push_back({piece->mesh, part, toLocal * piece->object->WorldMatrix()});
        }
    }

    std::vector<Mesh::Part> merged;
    // Keeps the order of `materials`, so that each part is drawn with its own material.
    for (auto& parts : partsOfMaterial) merged.push_back({Mesh::Combine(parts, /*intoOne=*/true), 0, {}});
    GetOrAdd<MeshFilter>()->mesh = Mesh::Combine(merged, /*intoOne=*/false);
    auto renderer = GetOrAdd<MeshRenderer>();
    renderer->materials = materials;
    renderer->SetEnabled(true);
    for (auto& piece : meshFilters)
        if (piece) piece->SetActive(false);
}

void MeshCombiner::Release() {
    combined = false;
    for (auto& piece : meshFilters)
        if (piece) piece->SetActive(true);
    if (auto renderer = Get<MeshRenderer>()) renderer->SetEnabled(false);
    if (auto filter = Get<MeshFilter>()) filter->mesh = nullptr;
}
