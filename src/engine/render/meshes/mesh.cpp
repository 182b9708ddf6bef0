/*
 * Keeps a mesh's bounds in step with its public vertex and index lists, derives normals from
 * triangles, and copies sub-meshes of several meshes into a new one. Clear and Combine end with
 * Apply, whereas RecomputeNormals leaves that call to its caller.
 */
#include "engine/render/meshes/mesh.h"
#include <algorithm>
#include <stdexcept>
#include <unordered_map>

void Mesh::Clear() {
    vertices.clear();
    normals.clear();
    uv.clear();
    colors.clear();
    // One empty sub-mesh stays, so that code that appends to triangles[0] still finds it.
    triangles.assign(1, {});
    Apply();
}

void Mesh::Apply() {
    ++stamp;
    bounds_ = {};
    for (Vec3 v : vertices) bounds_.Include(v);
    // Unlike bounds_, which covers unused vertices too, these cover just what the triangles of a
    // part refer to.
    partBounds_.assign(triangles.size(), {});
    for (size_t part = 0; part < triangles.size(); ++part)
        for (uint32_t i : triangles[part]) {
            if (i >= vertices.size()) throw std::runtime_error(name + ": a triangle refers to a missing vertex");
            partBounds_[part].Include(vertices[i]);
        }
}

bool Mesh::IsShadow(size_t subMesh) const {
    auto material = materials.empty() ? nullptr : materials[std::min(subMesh, materials.size() - 1)];
    return material && material->GetShader().shadow;
}

void Mesh::RecomputeNormals() {
    normals.assign(vertices.size(), {});
    for (auto& part : triangles)
        for (size_t i = 0; i + 2 < part.size(); i += 3) {
            // at() checks the indices before they are used unchecked on `normals`, which has the
            // same length.
            Vec3 a = vertices.at(part[i]);
            Vec3 normal = Cross(vertices.at(part[i + 1]) - a, vertices.at(part[i + 2]) - a);
            for (size_t k = 0; k < 3; ++k) normals[part[i + k]] += normal; // larger triangles count for more
        }
    for (Vec3& n : normals) n = Normalized(n);
}

// Transforms a normal. Stretching tilts normals the opposite way to surfaces, so they can't be treated like vertices.
static Vec3 TransformNormal(const Matrix& m, Vec3 n, bool mirrored) {
    // These cross products undo the tilt: with x stretched to 2, the normal 1,1,0 becomes 1,2,0
    // before it is normalized.
    Vec3 turned = Normalized(Cross(m.y, m.z) * n.x + Cross(m.z, m.x) * n.y + Cross(m.x, m.y) * n.z);
    return mirrored ? -turned : turned;
}

Ref<Mesh> Mesh::Combine(const std::vector<Part>& parts, bool intoOne) {
    auto all = New<Mesh>();
    all->triangles.clear();
    if (intoOne) all->triangles.emplace_back();
    // One part with such a list is enough for the result to have it. Parts without it add zeros,
    // so that the list stays parallel to `vertices`.
    bool normals = false, uv = false, colors = false;
    for (auto& p : parts) {
        normals |= !p.mesh->normals.empty();
        uv |= !p.mesh->uv.empty();
        colors |= !p.mesh->colors.empty();
    }
    for (auto& p : parts) {
        const Mesh& m = *p.mesh;
        if (!intoOne) all->triangles.emplace_back();
        std::unordered_map<uint32_t, uint32_t> taken; // the vertices that this sub-mesh uses, with their new indices
        bool mirrored = Dot(p.place.x, Cross(p.place.y, p.place.z)) < 0;
        auto& out = all->triangles.back();
        for (uint32_t from : m.triangles.at(p.subMesh)) {
            // Indices are renumbered in order of first use: 5, 6, 5 become 0, 1, 0 in an empty
            // result.
            auto [known, isNew] = taken.try_emplace(from, uint32_t(all->vertices.size()));
            out.push_back(known->second);
            if (!isNew) continue;
            all->vertices.push_back(p.place * m.vertices.at(from));
            if (normals)
                all->normals.push_back(
                    m.normals.empty() ? Vec3{} : TransformNormal(p.place, m.normals.at(from), mirrored));
            if (uv) all->uv.push_back(m.uv.empty() ? Vec2{} : m.uv.at(from));
            if (colors) all->colors.push_back(m.colors.empty() ? Color{} : m.colors.at(from));
        }
        // Mirroring reverses the clockwise order, so two corners are swapped. Earlier parts may
        // share `out`, hence the start at this part's first index.
        if (mirrored)
            for (size_t i = out.size() - m.triangles[p.subMesh].size(); i + 2 < out.size(); i += 3)
                std::swap(out[i], out[i + 1]);
    }
    all->Apply();
    return all;
}
