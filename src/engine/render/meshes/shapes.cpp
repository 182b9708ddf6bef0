/*
 * Generates meshes of unit size from a few numbers, and a ground shadow from a set of points.
 * Flat-sided shapes collect faces with AddFace and get their normals from Finished. Column, Ball
 * and Shadow write their own normals and just call Apply, because Finished would overwrite them.
 * Patch bends a finished Plane onto the Ball's surface, and Dot and Card hand out meshes kept in
 * one shared object.
 */
#include "engine/render/meshes/shapes.h"
#include "engine/object/per_game.h"
#include <numbers>

// Adds a face, whose corners must be in clockwise order. It has its own vertices, so that it looks flat.
static void AddFace(Mesh& m, std::initializer_list<Vec3> corners) {
    // The face becomes a fan around its first corner: with first = 4, four corners give the
    // triangles 4, 5, 6 and 4, 6, 7. The uv table limits a face to four corners.
    uint32_t first = uint32_t(m.vertices.size()), i = 0;
    const Vec2 uv[] = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
    for (Vec3 c : corners) {
        m.vertices.push_back(c);
        m.uv.push_back(uv[i]);
        if (i >= 2) m.triangles[0].insert(m.triangles[0].end(), {first, first + i - 1, first + i});
        ++i;
    }
}

static Ref<Mesh> Finished(Ref<Mesh> m) {
    m->RecomputeNormals();
    m->Apply();
    return m;
}

static Vec3 OnCircle(int i, int sides, float radius, float height) {
    // Starts at +z and turns towards +x: of four sides, i = 1 is at x = radius, z = 0. A negative
    // i goes round the other way.
    float turn = float(i) / float(sides) * 2 * std::numbers::pi_v<float>;
    return {std::sin(turn) * radius, height, std::cos(turn) * radius};
}

Ref<Mesh> Shapes::Box(float top, bool closed) {
    auto m = New<Mesh>();
    const float a = 0.5f, b = top / 2;
    const Vec3 foot[] = {{-a, 0, -a}, {-a, 0, a}, {a, 0, a}, {a, 0, -a}};
    const Vec3 head[] = {{-b, 1, -b}, {-b, 1, b}, {b, 1, b}, {b, 1, -b}};
    for (int i = 0; i < 4; ++i) {
        // Seen from outside, the next corner is on the left, which makes the order below
        // clockwise. The remainder joins wall 3 to corner 0.
        int left = (i + 1) % 4;
        AddFace(*m, {foot[left], head[left], head[i], foot[i]});
    }
    AddFace(*m, {head[0], head[1], head[2], head[3]});
    // The corners run backwards, so that this face looks down.
    if (closed) AddFace(*m, {foot[3], foot[2], foot[1], foot[0]});
    return Finished(m);
}

Ref<Mesh> Shapes::Roof() {
    auto m = New<Mesh>();
    const Vec3 left{-0.5f, 1, 0}, right{0.5f, 1, 0};
    const Vec3 a{-0.5f, 0, -0.5f}, b{-0.5f, 0, 0.5f}, c{0.5f, 0, 0.5f}, d{0.5f, 0, -0.5f};
    AddFace(*m, {a, left, right, d});
    AddFace(*m, {c, right, left, b});
    AddFace(*m, {b, left, a});
    AddFace(*m, {d, right, c});
    return Finished(m);
}

static void AddLid(Mesh& m, int sides, float radius, bool above) {
    uint32_t first = uint32_t(m.vertices.size());
    for (int i = 0; i < sides; ++i) {
        // The lid has vertices of its own, because its normals differ from those of the wall.
        // Counting backwards turns the underside's triangles downwards.
        m.vertices.push_back(OnCircle(above ? i : -i, sides, radius, above ? 1 : 0));
        m.uv.push_back({0.5f, 0.5f});
        m.normals.push_back({0, above ? 1.f : -1.f, 0});
        if (i >= 2) m.triangles[0].insert(m.triangles[0].end(), {first, first + uint32_t(i) - 1, first + uint32_t(i)});
    }
}

Ref<Mesh> Shapes::Column(int sides, float top, bool closed) {
    auto m = New<Mesh>();
    // The first edge is repeated at i = sides with u = 1. Without it, the last side would squeeze
    // the texture back from 7/8 to 0 when there are eight sides.
    for (int i = 0; i <= sides; ++i)
        for (float height : {0.f, 1.f}) {
            m->vertices.push_back(OnCircle(i, sides, height ? top / 2 : 0.5f, height));
            m->uv.push_back({float(i) / float(sides), height});
            // The radius shrinks by (1 - top) / 2 over a height of 1, so the normal rises by that
            // much per unit outwards: 0.5 for a cone, 0 for a straight column.
            m->normals.push_back(Normalized(OnCircle(i, sides, 1, (1 - top) / 2)));
        }
    // Even indices are at the foot and odd ones at the top, so the first side consists of 0, 2, 3
    // and 0, 3, 1.
    for (uint32_t i = 0; i < uint32_t(sides) * 2; i += 2)
        m->triangles[0].insert(m->triangles[0].end(), {i, i + 2, i + 3, i, i + 3, i + 1});
    if (top > 0) AddLid(*m, sides, top / 2, true);
    if (closed) AddLid(*m, sides, 0.5f, false);
    m->Apply();
    return m;
}

Ref<Mesh> Shapes::Ball(int sides) {
    auto m = New<Mesh>();
    // Ring 0 is the lowest point and the last ring the highest. Seven sides give 3 rings; with
    // fewer than two, there would be nothing between the poles.
    const int rings = std::max(2, sides / 2);
    for (int ring = 0; ring <= rings; ++ring)
        for (int i = 0; i <= sides; ++i) {
            float height = float(ring) / float(rings), tilt = height * std::numbers::pi_v<float>;
            Vec3 normal = OnCircle(i, sides, std::sin(tilt), -std::cos(tilt));
            m->normals.push_back(normal);
            m->vertices.push_back(normal * 0.5f + Vec3{0, 0.5f, 0});
            m->uv.push_back({float(i) / float(sides), height});
        }
    for (int ring = 0; ring < rings; ++ring)
        for (int i = 0; i < sides; ++i) {
            uint32_t a = uint32_t(ring * (sides + 1) + i), b = a + 1, above = a + uint32_t(sides) + 1;
            // At the poles a whole ring falls on one point, so one triangle of each pair would
            // have no area and is left out. Seven sides and 3 rings give 28 triangles.
            if (ring > 0) m->triangles[0].insert(m->triangles[0].end(), {a, b, above + 1});
            if (ring < rings - 1) m->triangles[0].insert(m->triangles[0].end(), {a, above + 1, above});
        }
    m->Apply();
    return m;
}

Ref<Mesh> Shapes::Disc(int sides) {
    auto m = New<Mesh>();
    m->vertices.push_back({});
    // The last outer vertex repeats the first, so that i + 1 exists for the last triangle.
    for (int i = 0; i <= sides; ++i) m->vertices.push_back(OnCircle(i, sides, 0.5f, 0));
    for (uint32_t i = 1; i <= uint32_t(sides); ++i) m->triangles[0].insert(m->triangles[0].end(), {0, i, i + 1});
    return Finished(m);
}

// Determines in a few directions where the object ends, and how much farther its shadow reaches. No direction is
// perpendicular to a wall, so that each corner gets the same number of them, and all corners are equally round.
Ref<Mesh> Shapes::Shadow(const std::vector<Vec3>& corners) {
    constexpr float usualFall = 0.5f, softerFarAway = 1.12f, large = 4;
    Bounds box;
    for (Vec3 corner : corners) box.Include(corner);
    // The soft edge widens with the diagonal of the bounds: 0.37 for a diagonal of 5, and 0.42
    // from 6 on.
    const float size = Length(box.Size()), softEdge = 0.12f + 0.05f * std::min(size, 6.f);
    const int sides = size > large ? 12 : 8;

    auto m = New<Mesh>();
    float reach = 0;
    for (float edge : {0.f, softEdge})
        for (int i = 0; i < sides; ++i) {
            // Odd multiples of half a step: 22.5, 67.5, 112.5 degrees and so on for 8 sides.
            const Vec3 outwards = OnCircle(2 * i + 1, 2 * sides, 1, 0);
            // Finds the corner whose shadow reaches farthest if each unit of height shifts it
            // outwards by `fall`. `corners` must not be empty.
            auto farthest = [&](float fall) {
                return std::ranges::max(corners, {}, [&](Vec3 c) { return Dot(c, outwards) + fall * c.y; });
            };
            const Vec3 foot = farthest(0), head = farthest(usualFall);
            // Averages the extra reach per unit of fall over all directions; the sum is divided by
            // 2 * sides because the outer loop runs twice. A top corner 2 above its foot adds 2,
            // but a cone's tip at that height, 0.5 farther in, adds -0.5 / 0.5 + 2 = 1.
            reach += (Dot(head - foot, outwards) / usualFall + head.y) / float(2 * sides);
            m->vertices.push_back(Vec3{foot.x, 0, foot.z} + outwards * edge);
            m->normals.push_back(outwards);
        }
    for (uint32_t i = 0, n = uint32_t(sides); i < n; ++i) {
        const uint32_t next = (i + 1) % n;
        // The outline is filled by a fan around vertex 0, and the next line joins it to the outer
        // edge, whose vertices come n later.
        if (i >= 2) m->triangles[0].insert(m->triangles[0].end(), {0, i - 1, i});
        m->triangles[0].insert(m->triangles[0].end(), {i, i + n, next + n, i, next + n, next});
    }
    // Has to wait until the loop has summed up `reach`. The outer half moves 12% farther, so the
    // edge gets softer as the shadow lengthens.
    m->uv.assign(size_t(sides), {reach, 0});
    m->uv.resize(2 * size_t(sides), {reach * softerFarAway, 0});
    m->Apply();
    return m;
}

Ref<Mesh> Shapes::Plane(int cells) {
    auto m = New<Mesh>();
    for (int row = 0; row <= cells; ++row)
        for (int column = 0; column <= cells; ++column) {
            float x = float(column) / float(cells), z = float(row) / float(cells);
            m->vertices.push_back({x - 0.5f, 0, z - 0.5f});
            m->uv.push_back({float(column), float(row)});
        }
    for (int row = 0; row < cells; ++row)
        for (int column = 0; column < cells; ++column) {
            // A row has cells + 1 vertices, so `above` is the same column in the next row: with
            // two cells, 0 is below 3.
            uint32_t a = uint32_t(row * (cells + 1) + column), above = a + uint32_t(cells) + 1;
            m->triangles[0].insert(m->triangles[0].end(), {a, above, a + 1, above, above + 1, a + 1});
        }
    return Finished(m);
}

Ref<Mesh> Shapes::Patch(Vec4 span, Vec4 uv, int cells) {
    constexpr float radians = std::numbers::pi_v<float> / 180;
    auto m = Plane(cells);
    for (size_t i = 0; i < m->vertices.size(); ++i) {
        // Plane's uv count cells, so dividing them gives 0 to 1 across the patch. They must be
        // read before the end of this loop overwrites them.
        Vec2 at = m->uv[i] / float(cells);
        float around = std::lerp(span.x, span.y, at.x) * radians, up = std::lerp(span.z, span.w, at.y) * radians;
        // x is negated because a viewer who faces the +z side has -x on the right.
        m->normals[i] = {-std::sin(around) * std::cos(up), std::sin(up), std::cos(around) * std::cos(up)};
        m->vertices[i] = m->normals[i] * 0.5f + Vec3{0, 0.5f, 0};
        m->uv[i] = {std::lerp(uv.x, uv.z, at.x), std::lerp(uv.y, uv.w, at.y)};
    }
    // Plane has already applied its flat vertices, so the bounds need updating.
    m->Apply();
    return m;
}

namespace {
struct CommonMeshes final : Obj {
    Ref<Mesh> card = New<Mesh>(), dot = Shapes::Disc(8);

    CommonMeshes() {
        AddFace(*card, {{-0.5f, 0, 0}, {-0.5f, 1, 0}, {0.5f, 1, 0}, {0.5f, 0, 0}});
        Finished(card);
        // Stands the disc upright with its lowest point at y = 0. Finished then replaces the
        // normals of the flat disc.
        for (Vec3& v : dot->vertices) v = {v.x, v.z + 0.5f, 0};
        dot->colors.assign(dot->vertices.size(), {1, 1, 1, 0});
        dot->colors[0].a = 1;
        Finished(dot);
    }
};

PerGame<CommonMeshes> common;
}

const Mesh& Shapes::Dot() { return *common->dot; }

const Mesh& Shapes::Card() { return *common->card; }
