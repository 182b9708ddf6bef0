/*
 * Shortens or redirects the index list of a mesh's first sub-mesh. Vertices stay in place even if
 * no triangle uses them any more, and nothing here calls Apply, so the bounds remain as they were.
 */
#include "engine/render/meshes/mesh_trim.h"
#include <algorithm>

namespace MeshTrim {
namespace {
constexpr float Rounding = 1e-4f;

struct Triangle {
    Triangle(const Mesh& mesh, size_t first)
        : a(mesh.vertices[mesh.triangles[0][first]]), b(mesh.vertices[mesh.triangles[0][first + 1]]),
          c(mesh.vertices[mesh.triangles[0][first + 2]]) {}
    Vec3 Normal() const { return Normalized(Cross(b - a, c - a)); }
    // Twice the area divided by the longest side is the height above that side: sides of 3, 4 and
    // 5 give 12 / 5 = 2.4.
    float Width() const {
        return Length(Cross(b - a, c - a)) / std::max({Length(b - a), Length(c - b), Length(a - c)});
    }
    Vec3 a, b, c;
};

void DropIf(Mesh& mesh, auto needless) {
    auto& all = mesh.triangles[0];
    std::vector<uint32_t> kept;
    for (size_t i = 0; i < all.size(); i += 3)
        if (!needless(Triangle(mesh, i))) kept.insert(kept.end(), {all[i], all[i + 1], all[i + 2]});
    all = std::move(kept);
}
}

void DropTrianglesInside(Mesh& mesh, const Mesh& solid, Vec3 foot, Vec3 up) {
    // A point is inside if it lies in front of none of the solid's triangles. The plane through
    // `foot` closes the open underside.
    auto within = [&](Vec3 point) {
        if (Dot(point - foot, up) < -Rounding) return false;
        for (size_t i = 0; i < solid.triangles[0].size(); i += 3)
            if (Triangle side(solid, i); Dot(point - side.a, side.Normal()) > Rounding) return false;
        return true;
    };
    DropIf(mesh, [&](const Triangle& t) {
        // Checks slightly in front of the triangle: one that is on the solid's surface and faces outwards is visible.
        Vec3 before = t.Normal() * (10 * Rounding);
        // Since the solid is convex, three corners inside mean that the whole triangle is inside.
        return within(t.a + before) && within(t.b + before) && within(t.c + before);
    });
}

void DropNarrowTriangles(Mesh& mesh, float width) {
    DropIf(mesh, [&](const Triangle& t) { return t.Width() < width; });
}

void MergeVertices(Mesh& mesh) {
    auto alike = [&](uint32_t a, uint32_t b) {
        return Length(mesh.vertices[a] - mesh.vertices[b]) < Rounding &&
               Length(mesh.normals[a] - mesh.normals[b]) < Rounding;
    };
    // Each index moves to the first vertex like it. In Shapes::Column(8), vertex 16 repeats vertex
    // 0 at the seam, so 16 becomes 0. The search ends at the vertex itself at the latest.
    for (uint32_t& vertex : mesh.triangles[0]) {
        uint32_t first = 0;
        while (first < vertex && !alike(first, vertex)) ++first;
        vertex = first;
    }
}
}
