#pragma once
#include "engine/math/bounds.h"
#include "engine/math/vec2.h"
#include "engine/object/obj.h"
#include "engine/render/material.h"
#include "engine/render/serial.h"
#include <cstdint>
#include <string>
#include <vector>

// Triangles that a MeshRenderer shows. They are visible from the side where their vertices are in clockwise order.
class Mesh final : public Obj {
public:
    const Serial serial;
    std::string name;
    std::vector<Vec3> vertices, normals;
    std::vector<Vec2> uv;                             // 0, 0 is the lower left corner of the texture
    std::vector<Color> colors;                        // `normals`, `uv` and `colors` may be empty
    std::vector<std::vector<uint32_t>> triangles{{}}; // for each sub-mesh, three vertices per triangle

    std::vector<Ref<Material>> materials; // for renderers that have none of their own
    std::vector<std::string> bones;       // the bone that each part follows; empty: none
    Ref<Mesh> far;                        // a simpler mesh with the same parts, for when this one looks small

    void Clear();
    void RecomputeNormals(); // makes the surface smooth where triangles share vertices
    void Apply();            // must be called after changes; updates the bounds and what is drawn
    const Bounds& LocalBounds() const { return bounds_; }
    Bounds PartBounds(size_t subMesh) const { return subMesh < partBounds_.size() ? partBounds_[subMesh] : Bounds{}; }
    uint32_t stamp = 0; // increases with each Apply
    // Returns whether a sub-mesh is a shadow, judging by the mesh's own materials. Shadows aren't drawn at the
    // positions of their vertices, but move with the sun.
    bool IsShadow(size_t subMesh) const;

    struct Part {
        Ref<Mesh> mesh;
        size_t subMesh = 0;
        Matrix place;
    };
    // Combines parts into one mesh, with a single sub-mesh (`intoOne`) or one for each part.
    static Ref<Mesh> Combine(const std::vector<Part>& parts, bool intoOne);
    static const AssetKind Kind;

private:
    Bounds bounds_;
    std::vector<Bounds> partBounds_;
};
