// Two surfaces of different colours in the same plane flicker, because each pixel sometimes shows one and sometimes the
// other.
#include "engine/assets/assets.h"
#include "engine/render/library.h"
#include "game_test.h"
#include <algorithm>
#include <cmath>

namespace {
struct Face {
    Vec3 corners[3], normal = {};
    float distance = 0; // of its plane from the origin
    Color color = {};
};

float Turn(Vec2 a, Vec2 b) { return a.x * b.y - a.y * b.x; }

// Returns the part of the shape to the left of the line through `from` in the direction of `way`.
std::vector<Vec2> CutAlong(const std::vector<Vec2>& shape, Vec2 from, Vec2 way) {
    std::vector<Vec2> left;
    for (size_t i = 0; i < shape.size(); ++i) {
        Vec2 a = shape[i], b = shape[(i + 1) % shape.size()];
        float sideOfA = Turn(way, a - from), sideOfB = Turn(way, b - from);
        if (sideOfA >= 0) left.push_back(a);
        if ((sideOfA >= 0) != (sideOfB >= 0)) left.push_back(a + (b - a) * (sideOfA / (sideOfA - sideOfB)));
    }
    return left;
}

// Returns the area that both faces cover. They must be in the same plane and face the same way.
float SharedArea(const Face& one, const Face& other) {
    Vec3 right = Normalized(one.corners[1] - one.corners[0]), up = Cross(one.normal, right);
    auto flat = [&](const Face& face) {
        std::vector<Vec2> shape;
        for (auto& corner : face.corners) shape.push_back({Dot(corner, right), Dot(corner, up)});
        if (Turn(shape[1] - shape[0], shape[2] - shape[0]) < 0) std::swap(shape[1], shape[2]);
        return shape;
    };
    auto shared = flat(one), edge = flat(other);
    for (size_t i = 0; i < 3; ++i) shared = CutAlong(shared, edge[i], edge[(i + 1) % 3] - edge[i]);
    float area = 0;
    for (size_t i = 0; i < shared.size(); ++i) area += Turn(shared[i], shared[(i + 1) % shared.size()]) / 2;
    return area;
}

std::vector<Face> FacesOf(const Mesh& model, const std::vector<uint32_t>& part) {
    std::vector<Face> faces;
    for (size_t i = 0; i + 2 < part.size(); i += 3) {
        Face face{.corners = {model.vertices[part[i]], model.vertices[part[i + 1]], model.vertices[part[i + 2]]}};
        Vec3 normal = Cross(face.corners[1] - face.corners[0], face.corners[2] - face.corners[0]);
        if (Length(normal) < 1e-5f) continue;
        face.normal = Normalized(normal);
        face.distance = Dot(face.normal, face.corners[0]);
        face.color = model.colors[part[i]];
        faces.push_back(face);
    }
    std::ranges::sort(faces, {}, &Face::distance);
    return faces;
}

bool LookAlike(Color a, Color b) { return std::abs(a.r - b.r) + std::abs(a.g - b.g) + std::abs(a.b - b.b) < 0.06f; }

bool Flickers(const std::vector<Face>& faces) {
    constexpr float sameDirection = 0.9999f, samePlane = 0.003f, largeEnoughToSee = 0.007f;
    for (size_t i = 0; i < faces.size(); ++i)
        for (size_t k = i + 1; k < faces.size() && faces[k].distance - faces[i].distance < samePlane; ++k)
            if (Dot(faces[i].normal, faces[k].normal) > sameDirection && !LookAlike(faces[i].color, faces[k].color))
                if (SharedArea(faces[i], faces[k]) > largeEnoughToSee) return true;
    return false;
}
}

TEST_F(GameTest, NoSurfacesOfAModelFlicker) {
    for (auto& name : Assets::Names("models")) {
        auto model = Library::Model(name);
        for (auto& part : model->triangles)
            EXPECT_FALSE(Flickers(FacesOf(*model, part))) << name << " has two surfaces in one plane";
    }
}
