#pragma once
#include "engine/math/bounds.h"
#include "engine/math/vec2.h"
#include "engine/object/obj.h"
#include "engine/render/material.h"
#include "engine/render/serial.h"
#include <cstdint>
#include <string>
#include <vector>

// A surface of triangles, which a MeshRenderer shows. Triangles are seen from the side on which they run clockwise.
class Mesh final : public Obj {
public:
    const Serial serial;
    std::string name;
    std::vector<Vec3> vertices, normals;
    std::vector<Vec2> uv;                             // 0, 0 is the lower left corner of the picture
    std::vector<Color> colors;                        // normals, uv and colours may be missing
    std::vector<std::vector<uint32_t>> triangles{{}}; // of each sub-mesh, three vertices each

    std::vector<Ref<Material>> materials; // for renderers that have none of their own
    std::vector<std::string> bones;       // on which the parts hang, when it is the mesh of something that moves
    Ref<Mesh> far;                        // a simpler one with the same parts, for where it is small

    void Clear();
    void RecomputeNormals(); // from the triangles, smooth where they share vertices
    void Apply();            // after changes: the bounds are those of the vertices, and what is drawn follows
    const Bounds& LocalBounds() const { return bounds_; }
    Bounds PartBounds(size_t subMesh) const { return subMesh < partBounds_.size() ? partBounds_[subMesh] : Bounds{}; }
    uint32_t stamp = 0;                  // another one after each Apply
    bool IsShadow(size_t subMesh) const; // by its own materials. It is drawn elsewhere than its vertices are

    struct Part {
        Ref<Mesh> mesh;
        size_t subMesh = 0;
        Matrix place;
    };
    // One mesh of many, with one sub-mesh for all or one for each part.
    static Ref<Mesh> Combine(const std::vector<Part>& parts, bool intoOne);
    static const AssetKind Kind;

private:
    Bounds bounds_;
    std::vector<Bounds> partBounds_;
};
