#pragma once
#include "engine/render/renderer.h"

// Holds the mesh that a MeshRenderer on the same object shows.
class MeshFilter : public Component {
public:
    Ref<Mesh> mesh;
};

class MeshRenderer : public Renderer {
public:
    bool frontOnly = false;                        // not drawn from behind; for things that hang on a wall
    bool IsHiddenFrom(const Camera& camera) const; // true: not drawn, because the camera is behind it

    Bounds WorldBounds() const override;
    void Collect(const Camera& camera, std::vector<DrawItem>& items) const override;

protected:
    const Mesh* ShownMesh() const override;

private:
    mutable Ptr<MeshFilter> filter_;
    mutable Bounds bounds_; // cached until the mesh or the object's transform changes
    mutable const Mesh* boundsMesh_ = nullptr;
    mutable uint32_t boundsStamp_ = 0;
    mutable uint64_t boundsPlace_ = 0;
};

// Shows a mesh whose parts follow bones: part 0 follows the first one, and so on. Parts without a bone follow this
// object. If `bones` is empty, Awake finds them by name under `rootBone` or, if that is null, under the object's
// parent.
class SkinnedMeshRenderer : public Renderer {
public:
    Ref<Mesh> mesh;
    std::vector<Ptr<SceneObject>> bones;
    Ptr<SceneObject> rootBone;

    // Makes the parts follow other bones: the objects at or below `skeleton` that have the names of the mesh's bones.
    // Returns the names that weren't found.
    std::vector<std::string> BindTo(Ptr<SceneObject> skeleton);
    Bounds WorldBounds() const override;
    void Collect(const Camera& camera, std::vector<DrawItem>& items) const override;

protected:
    const Mesh* ShownMesh() const override { return mesh.get(); }
    void Awake() override;

private:
    const Matrix& WorldMatrixOf(size_t part) const;
};
