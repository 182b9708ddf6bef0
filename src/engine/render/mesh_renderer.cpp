/*
 * Turns meshes into draw items, one for each part that has triangles and a material. A
 * MeshRenderer takes its mesh from the MeshFilter beside it and places all parts with its object's
 * matrix, while a SkinnedMeshRenderer places each part with the matrix of its bone. Both use their
 * world bounds to decide whether the mesh's simpler form is enough.
 */
#include "engine/render/mesh_renderer.h"
#include "engine/object/component_type.h"
#include "engine/render/camera.h"
#include "engine/render/library.h"

COMPONENT(MeshFilter, Component, (mesh))
COMPONENT(MeshRenderer, Renderer, (frontOnly))
COMPONENT(SkinnedMeshRenderer, Renderer, (mesh, bones, rootBone))

static constexpr float FarBelowPixels = 20;

// Adds an item for one part of the mesh. A part without its own material uses the last material.
static void AddItem(
    const Mesh& mesh, size_t part, const Renderer& by, const Matrix& place, std::vector<DrawItem>& items) {
    // The renderer's materials replace the mesh's list as a whole; the two are never mixed.
    auto& materials = by.materials.empty() ? mesh.materials : by.materials;
    if (materials.empty() || mesh.triangles[part].empty()) return;
    auto& material = materials[std::min(part, materials.size() - 1)];
    if (material) items.push_back({&mesh, uint32_t(part), material.get(), place, {}, by.sortingOrder});
}

const Mesh* MeshRenderer::ShownMesh() const {
    // Looked up on first use, and again on each call as long as none is found.
    if (!filter_) filter_ = object->Get<MeshFilter>();
    return filter_ ? filter_->mesh.get() : nullptr;
}

Bounds MeshRenderer::WorldBounds() const {
    auto* mesh = ShownMesh();
    if (!mesh) return {};
    uint64_t place = object->MoveStamp();
    // The mesh's stamp is compared too, because a mesh can change in place while its address stays
    // the same.
    if (mesh != boundsMesh_ || mesh->stamp != boundsStamp_ || place != boundsPlace_) {
        boundsMesh_ = mesh;
        boundsStamp_ = mesh->stamp;
        boundsPlace_ = place;
        bounds_ = object->WorldMatrix() * mesh->LocalBounds();
    }
    return bounds_;
}

// Returns the simpler mesh if the renderer looks small on the screen.
static const Mesh& MeshForScreenSize(const Camera& camera, const Mesh& mesh, const Renderer& by) {
    return mesh.far && camera.IsSimplerMeshEnough(by.WorldBounds(), FarBelowPixels) ? *mesh.far : mesh;
}

bool MeshRenderer::IsHiddenFrom(const Camera& camera) const {
    const bool isDrawnOverAllElse = !camera.clears; // such as the object that the player is placing
    // Negative means that the camera is on the side away from Forward: facing +z with the centre
    // at z 5, a camera at z 3 gives -2.
    return frontOnly && !isDrawnOverAllElse &&
           Dot(camera.object->WorldPosition() - WorldBounds().Center(), object->Forward()) < 0;
}

void MeshRenderer::Collect(const Camera& camera, std::vector<DrawItem>& items) const {
    if (!ShownMesh() || IsHiddenFrom(camera)) return;
    const Mesh& form = MeshForScreenSize(camera, *ShownMesh(), *this);
    for (size_t i = 0; i < form.triangles.size(); ++i) AddItem(form, i, *this, object->WorldMatrix(), items);
}

void SkinnedMeshRenderer::Awake() {
    Renderer::Awake();
    auto skeleton = rootBone ? rootBone : object->Parent();
    // Bones that are already set are kept.
    if (skeleton && bones.empty()) BindTo(skeleton);
}

std::vector<std::string> SkinnedMeshRenderer::BindTo(Ptr<SceneObject> skeleton) {
    std::vector<std::string> missing;
    bones.clear();
    if (!mesh) return missing;
    for (auto& name : mesh->bones) {
        // Adds an entry even for a bone that is unnamed or not found, because the index in `bones`
        // must equal the index of the part.
        bones.push_back(name.empty() ? nullptr : skeleton->First([&](auto& o) { return o.name == name; }));
        if (!bones.back() && !name.empty() && !std::ranges::count(missing, name)) missing.push_back(name);
    }
    return missing;
}

const Matrix& SkinnedMeshRenderer::WorldMatrixOf(size_t part) const {
    return (part < bones.size() && bones[part] ? bones[part] : object)->WorldMatrix();
}

Bounds SkinnedMeshRenderer::WorldBounds() const {
    Bounds all;
    // Computed anew on each call, since any bone can move without this object moving.
    for (size_t i = 0; mesh && i < mesh->triangles.size(); ++i) all.Include(WorldMatrixOf(i) * mesh->PartBounds(i));
    return all;
}

void SkinnedMeshRenderer::Collect(const Camera& camera, std::vector<DrawItem>& items) const {
    if (!mesh) return;
    const Mesh& form = MeshForScreenSize(camera, *mesh, *this);
    // The simpler form uses the same bone indices, so its parts must come in the same order as
    // those of the full mesh.
    for (size_t i = 0; i < form.triangles.size(); ++i) AddItem(form, i, *this, WorldMatrixOf(i), items);
}
