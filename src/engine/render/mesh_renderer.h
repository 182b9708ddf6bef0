#pragma once
#include "engine/render/renderer.h"

// Holds the mesh that a MeshRenderer on the same object shows.
class MeshFilter : public Component {
public:
    Ref<Mesh> mesh;
};

class MeshRenderer : public Renderer {
public:
    bool frontOnly = false;                        // from behind it isn't drawn, as the wall on which it hangs isn't
    bool IsTurnedFrom(const Camera& camera) const; // true: the camera is behind it, and sees nothing of it

    Bounds WorldBounds() const override;
    void Collect(const Camera& camera, std::vector<DrawItem>& items) const override;

protected:
    const Mesh* Shown() const override;

private:
    mutable Ptr<MeshFilter> filter_;
    mutable Bounds bounds_; // kept until mesh or place change
    mutable const Mesh* boundsMesh_ = nullptr;
    mutable uint32_t boundsStamp_ = 0;
    mutable uint64_t boundsPlace_ = 0;
};

// A mesh whose parts each hang on a bone: part 0 on the first, and so on. Those without one stay with the object. Bones that
// nobody has given are found by the names that the mesh knows, below `rootBone` or beside this object.
class SkinnedMeshRenderer : public Renderer {
public:
    Ref<Mesh> mesh;
    std::vector<Ptr<SceneObject>> bones;
    Ptr<SceneObject> rootBone;

    // Hangs the parts on the objects at or below `skeleton` that have the names of the mesh's bones, whatever they hung on
    // before. Returns the names that it lacks.
    std::vector<std::string> BindTo(Ptr<SceneObject> skeleton);
    Bounds WorldBounds() const override;
    void Collect(const Camera& camera, std::vector<DrawItem>& items) const override;

protected:
    const Mesh* Shown() const override { return mesh.get(); }
    void Awake() override;

private:
    const Matrix& PlaceOf(size_t part) const;
};
