#pragma once
#include "engine/math/bounds.h"
#include "engine/object/component.h"
#include "engine/render/material.h"
#include "engine/render/meshes/mesh.h"
#include "engine/time/time.h"

class Camera;

// A part of a mesh at its place. Mesh and material belong to the renderer that gave it.
struct DrawItem {
    const Mesh* mesh;
    uint32_t part; // the sub-mesh
    const Material* material;
    Matrix place;
    Color color = {}; // of this one, on top of the material's
    int order = 0;    // among transparent ones: higher ones cover the others
};

// What can be seen of an object.
class Renderer : public Component {
public:
    // One for each part of the mesh, the last also for all further parts; others may show the same ones. Empty until the
    // renderer wakes or Materials is called: then it takes those of its mesh, of which a shadow's is the last.
    std::vector<Ref<Material>> materials;
    int sortingOrder = 0;
    double hiddenUntil = 0; // in the game's time. Before that it isn't drawn, however it is switched meanwhile

    std::vector<Ref<Material>>& Materials(); // `materials`, also of a renderer that has never been on
    // A copy for this renderer alone, made when first asked for; all its parts that showed the same one show the copy.
    // Throws when there is none.
    Ref<Material> OwnMaterial(size_t i = 0);
    std::vector<Ref<Material>> OwnMaterials(); // each once, without a shadow's: what is to be tinted, faded or lit up

    bool IsDrawn() const { return On() && hiddenUntil <= Time::now; } // by a camera that sees it
    bool IsVisible() const { return visible_; }                       // to a camera, in the last frame
    virtual Bounds WorldBounds() const = 0;
    virtual void Collect(const Camera& camera, std::vector<DrawItem>& items) const = 0;

    static const std::vector<Renderer*>& All() { return on_; } // that are on
    static void UpdateVisibility();                            // once a frame

protected:
    virtual const Mesh* Shown() const { return nullptr; } // null: it has no mesh of its own
    void Awake() override { Materials(); }
    void OnEnable() override;
    void OnDisable() override;

private:
    void SetVisible(bool visible);
    std::vector<Ptr<Material>> own_;
    bool visible_ = false;
    size_t index_ = 0; // of those that are on
    static inline std::vector<Renderer*> on_;
};
