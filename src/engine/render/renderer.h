#pragma once
#include "engine/math/bounds.h"
#include "engine/object/component.h"
#include "engine/render/material.h"
#include "engine/render/meshes/mesh.h"
#include "engine/time/time.h"

class Camera;

// A part of a mesh to be drawn. Its mesh and material belong to the renderer that added this item.
struct DrawItem {
    const Mesh* mesh;
    uint32_t part; // the sub-mesh
    const Material* material;
    Matrix place;
    Color color = {}; // multiplies the material's colour
    int order = 0;    // among transparent items: higher ones cover lower ones
};

// Base class of the components that draw an object.
class Renderer : public Component {
public:
    // One material for each part of the mesh, with the shadow's last. If there are more parts than materials, the
    // remaining parts use the last material. Renderers can share materials. Unless the template sets them, there are
    // none until Awake or Materials() copies the mesh's materials.
    std::vector<Ref<Material>> materials;
    int sortingOrder = 0;
    // Until this point in game time, the renderer isn't drawn, even if it is enabled.
    double hiddenUntil = 0;

    std::vector<Ref<Material>>& Materials(); // returns `materials`; if it is empty, first copies the mesh's materials
    // Returns a copy of the material that belongs to this renderer alone. It is created on the first call, and all
    // parts that used the same material then use the copy. Throws if there is no such material.
    Ref<Material> OwnMaterial(size_t i = 0);
    // Returns the OwnMaterial of each part except the shadow, without duplicates. For tinting, fading or highlighting.
    std::vector<Ref<Material>> OwnMaterials();

    bool IsDrawn() const { return On() && hiddenUntil <= Time::now; } // true: drawn by the cameras that see it
    bool IsVisible() const { return visible_; }                       // true: a camera saw it in the last frame
    virtual Bounds WorldBounds() const = 0;
    virtual void Collect(const Camera& camera, std::vector<DrawItem>& items) const = 0;

    static const std::vector<Renderer*>& All() { return on_; } // only the active renderers
    static void UpdateVisibility();                            // called once per frame

protected:
    virtual const Mesh* ShownMesh() const { return nullptr; } // null: the renderer has no mesh of its own
    void Awake() override { Materials(); }
    void OnEnable() override;
    void OnDisable() override;

private:
    void NotifyVisibility(bool visible);
    std::vector<Ptr<Material>> own_;
    bool visible_ = false;
    size_t index_ = 0; // its position in `on_`
    static inline std::vector<Renderer*> on_;
};
