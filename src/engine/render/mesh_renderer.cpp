#include "engine/render/mesh_renderer.h"
#include "engine/object/component_type.h"
#include "engine/render/camera.h"
#include "engine/render/library.h"

COMPONENT(MeshFilter, Component, (mesh))
COMPONENT(MeshRenderer, Renderer)
COMPONENT(SkinnedMeshRenderer, Renderer, (mesh, bones, rootBone))

static constexpr float FarBelowPixels = 20;

// Parts without a material of their own are drawn with the last one.
static void AddItem(
    const Mesh& mesh, size_t part, const Renderer& by, const Matrix& place, std::vector<DrawItem>& items) {
    auto& materials = by.materials.empty() ? mesh.materials : by.materials;
    if (materials.empty() || mesh.triangles[part].empty()) return;
    auto& material = materials[std::min(part, materials.size() - 1)];
    if (material) items.push_back({&mesh, uint32_t(part), material.get(), place, {}, by.sortingOrder});
}

void MeshRenderer::Awake() {
    if (auto* mesh = Shown(); mesh && materials.empty()) materials = mesh->materials;
}

const Mesh* MeshRenderer::Shown() const {
    if (!filter_) filter_ = object->Get<MeshFilter>();
    return filter_ ? filter_->mesh.get() : nullptr;
}

Bounds MeshRenderer::WorldBounds() const {
    auto* mesh = Shown();
    if (!mesh) return {};
    uint64_t place = object->MoveStamp();
    if (mesh != boundsMesh_ || mesh->stamp != boundsStamp_ || place != boundsPlace_) {
        boundsMesh_ = mesh;
        boundsStamp_ = mesh->stamp;
        boundsPlace_ = place;
        bounds_ = object->WorldMatrix() * mesh->LocalBounds();
    }
    return bounds_;
}

void MeshRenderer::Collect(const Camera& camera, std::vector<DrawItem>& items) const {
    auto* mesh = Shown();
    if (!mesh) return;
    if (mesh->far && camera.PixelsOf(WorldBounds()) < FarBelowPixels) mesh = mesh->far.get();
    for (size_t i = 0; i < mesh->triangles.size(); ++i) AddItem(*mesh, i, *this, object->WorldMatrix(), items);
}

void SkinnedMeshRenderer::Awake() {
    auto skeleton = rootBone ? rootBone : object->Parent();
    if (!mesh || !skeleton || !bones.empty()) return;
    for (auto& name : mesh->bones) bones.push_back(skeleton->First([&](auto& o) { return o.name == name; }));
}

const Matrix& SkinnedMeshRenderer::PlaceOf(size_t part) const {
    return (part < bones.size() && bones[part] ? bones[part] : object)->WorldMatrix();
}

Bounds SkinnedMeshRenderer::WorldBounds() const {
    Bounds all;
    for (size_t i = 0; mesh && i < mesh->triangles.size(); ++i) all.Include(PlaceOf(i) * mesh->PartBounds(i));
    return all;
}

void SkinnedMeshRenderer::Collect(const Camera&, std::vector<DrawItem>& items) const {
    for (size_t i = 0; mesh && i < mesh->triangles.size(); ++i) AddItem(*mesh, i, *this, PlaceOf(i), items);
}
