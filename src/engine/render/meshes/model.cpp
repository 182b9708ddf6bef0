#include "engine/render/meshes/model.h"
#include "engine/math/quat.h"
#include "engine/render/library.h"
#include "engine/render/meshes/mesh_trim.h"
#include "engine/render/meshes/shapes.h"
#include <stdexcept>
#include <xxhash.h>

static Color Mottled(Color c, size_t place) { // varies the brightness, because grass is never a uniform colour
    float light = 0.96f + 0.08f * float(XXH32(&place, sizeof place, 0) & 255) / 255;
    return {c.r * light, c.g * light, c.b * light, c.a};
}

namespace {
struct PartKey { // shapes with the same key form one part of the mesh
    std::string bone, material = "Model";
    friend bool operator==(const PartKey&, const PartKey&) = default;
};

struct Shape {
    std::string kind;
    PartKey part;
    Vec3 at, size{1, 1, 1}, angles;
    float top = 1, shade = 0.8f;
    int sides = 8, cells = 1;
    Color color;
    Vec4 span{-30, 30, -15, 15}, uv{0, 0, 1, 1}; // only used for a patch
    Vec2 planted{1, 1};
    float pitch = 1;
    bool skin = false, mirrored = false, turns = false;

    Shape(SettingsLine& line, const std::string& variant) : kind(line.name) {
        std::string varies;
        if (kind == "shadow") size = {}; // without a size, it is the shadow of the whole model
        line.Read("size", size);
        line.Read("angles", angles);
        Vec3 toMiddle = Quat::Of(angles) * Vec3{0, size.y / 2, 0}, center = toMiddle;
        line.Read("center", center);
        at = center - toMiddle;
        line.Read("at", at);
        line.Read("mirrored", mirrored);
        line.Read("planted", planted);
        line.Read("pitch", pitch);
        line.Read("turns", turns);
        line.Read("top", top);
        line.Read("shade", shade);
        line.Read("sides", sides);
        line.Read("cells", cells);
        line.Read("color", color);
        line.Read("span", span);
        line.Read("uv", uv);
        line.Read("varies", varies);
        line.Read("skin", skin);
        line.Read("bone", part.bone);
        if (!part.bone.empty()) part.material = "Bare"; // snow doesn't settle on moving parts
        if (kind == "shadow") part.material = "Shadow";
        line.Read("material", part.material);
        line.CheckAllRead();
        if (!varies.empty() && !variant.empty()) color = Color::For(variant + varies);
        if (skin) color = {1, 1, 1, 0};
    }

    // Adds a copy for each column and row. If the shape `turns`, the golden angle makes each copy face a different way.
    void PlantInto(std::vector<Shape>& shapes) const {
        constexpr float GoldenAngle = 137.5f;
        int columns = int(planted.x), rows = int(planted.y);
        for (int place = 0; place < columns * rows; ++place) {
            Vec3 cell{float(place % columns) - (planted.x - 1) / 2, 0, float(place / columns) - (planted.y - 1) / 2};
            Vec3 turn{0, turns ? GoldenAngle * float(place) : 0, 0};
            Shape& copy = shapes.emplace_back(*this);
            copy.at = Quat::Of(turn) * at + cell * pitch;
            copy.angles = angles + turn;
        }
    }

    Shape OnOtherSide() const {
        Shape other = *this;
        other.at.x = -at.x;
        other.angles = {angles.x, -angles.y, -angles.z};
        if (size_t side = part.bone.find(" R "); side != part.bone.npos) other.part.bone.replace(side, 3, " L ");
        return other;
    }

    float Largest() const { return std::max({size.x, size.y, size.z}); }
    float Middle() const { return size.x + size.y + size.z - Largest() - std::min({size.x, size.y, size.z}); }
    bool IsRound() const { return kind == "column" || kind == "ball"; }
    bool IsStalk() const { return kind == "column" && std::max(size.x, size.z) < size.y / 2; }
    bool IsBlade() const { return kind == "column" && sides == 2; } // flat, like the stem of a small flower
    bool IsSolid() const { return IsRound() || kind == "box" || kind == "roof"; }
    // With another material, a shape of this kind is the glow of a light.
    bool IsShadow() const { return kind == "shadow" && part.material == "Shadow"; }
    Vec3 Up() const { return Normalized(Place().y); }

    Matrix Place() const {
        Quat turn = Quat::Of(angles);
        return {turn * Vec3{size.x, 0, 0}, turn * Vec3{0, size.y, 0}, turn * Vec3{0, 0, size.z}, at};
    }

    Ref<Mesh> Make(bool far) const {
        int corners = far ? std::max(IsStalk() ? 3 : 4, sides * 2 / 3) : sides;
        bool tilted = angles.x != 0 || angles.z != 0;
        if (kind == "box") return Shapes::Box(top, tilted);
        if (kind == "roof") return Shapes::Roof();
        if (kind == "column") return Shapes::Column(corners, top, tilted);
        if (kind == "ball") return Shapes::Ball(corners);
        if (kind == "disc" || kind == "shadow") return Shapes::Disc(corners);
        if (kind == "plane" || kind == "ground") return Shapes::Plane(cells);
        if (kind == "patch") return Shapes::Patch(span, uv, corners);
        if (kind == "card") return New<Mesh>(Shapes::Card());
        throw std::runtime_error("unknown shape " + kind);
    }

    Ref<Mesh> Placed(bool far) const {
        auto mesh = Make(far);
        for (Vec3 v : mesh->vertices) {
            float light = shade + (1 - shade) * std::clamp(v.y, 0.f, 1.f);
            mesh->colors.push_back({color.r * light, color.g * light, color.b * light, color.a});
            if (kind == "shadow" && mesh->colors.size() > 1) mesh->colors.back().a = 0; // fades towards its edge
            if (kind == "ground") mesh->colors.back() = Mottled(color, mesh->colors.size());
        }
        return Mesh::Combine({{mesh, 0, Place()}}, true);
    }
};

// The far mesh leaves out smaller shapes and narrower edges. Both limits are relative to the model's largest shape,
// which is smaller than 20 pixels when the far mesh is drawn, or 80 at the lowest quality.
constexpr float SmallestFarShape = 0.3f, NarrowestFarEdge = 1 / 12.f;
}

// Returns the shadow of all solid shapes in the model or, if `shadow` has a size, of a column of that size.
static Ref<Mesh> ShadowOf(const Shape& shadow, const std::vector<Shape>& model) {
    Shape column = shadow;
    column.kind = "column";
    column.at = column.angles = {};
    const std::vector<Shape> itself{column};
    std::vector<Vec3> corners;
    for (const Shape& solid : shadow.size == Vec3{} ? model : itself) {
        if (!solid.IsSolid()) continue;
        auto mesh = solid.Placed(false);
        corners.insert(corners.end(), mesh->vertices.begin(), mesh->vertices.end());
    }
    if (corners.empty()) throw std::runtime_error("no shape casts the shadow");
    auto mesh = Shapes::Shadow(corners);
    for (size_t i = 0; i < mesh->vertices.size(); ++i) {
        const bool isSoftEdge = i >= mesh->vertices.size() / 2;
        mesh->colors.push_back({shadow.color.r, shadow.color.g, shadow.color.b, isSoftEdge ? 0 : shadow.color.a});
    }
    const Quat turn = Quat::Of(shadow.angles);
    return Mesh::Combine(
        {{mesh, 0, {turn * Vec3{1, 0, 0}, turn * Vec3{0, 1, 0}, turn * Vec3{0, 0, 1}, shadow.at}}}, true);
}

static Ref<Material> MaterialOf(const PartKey& key) {
    auto material = Library::MaterialNamed(key.material);
    if (!material) throw std::runtime_error("no material " + key.material);
    return material;
}

static float LargestOf(const std::vector<Shape>& shapes) {
    float largest = 0;
    for (auto& s : shapes)
        if (s.kind != "shadow") largest = std::max(largest, s.Largest());
    return largest;
}

static void DropHiddenTriangles(const std::vector<Shape>& shapes, const std::vector<Mesh::Part>& meshes, bool far) {
    for (size_t i = 0; i < shapes.size(); ++i) {
        if (!shapes[i].IsSolid()) continue;
        auto solid = shapes[i].Placed(far);
        for (size_t other = 0; other < shapes.size(); ++other)
            if (other != i) MeshTrim::DropTrianglesInside(*meshes[other].mesh, *solid, shapes[i].at, shapes[i].Up());
    }
}

// Builds the part of the model that has this key. The far mesh has no shadows, blades, small shapes or edges of
// boards, because they aren't visible from afar. Its round shapes have fewer corners.
static Ref<Mesh> BuildPart(const std::vector<Shape>& model, const PartKey& key, bool far) {
    std::vector<Shape> shapes = model;
    float largest = LargestOf(shapes), narrow = largest * NarrowestFarEdge;
    std::erase_if(shapes, [&](const Shape& s) {
        bool isUnseen = s.kind == "shadow" || s.IsBlade() || s.Largest() <= largest * SmallestFarShape;
        return s.part != key || (far && isUnseen);
    });
    std::vector<Mesh::Part> meshes;
    for (auto& s : shapes) {
        auto mesh = s.IsShadow() ? ShadowOf(s, model) : s.Placed(far);
        if (far && s.IsRound()) MeshTrim::MergeVertices(*mesh);
        if (far && s.kind == "box" && s.Middle() > 2 * narrow) MeshTrim::DropNarrowTriangles(*mesh, narrow);
        meshes.push_back({mesh, 0, {}});
    }
    if (MaterialOf(key)->GetShader().blend == Shader::Blend::None) DropHiddenTriangles(shapes, meshes, far);
    return Mesh::Combine(meshes, true);
}

static Ref<Mesh> Build(const std::vector<Shape>& shapes, const std::vector<PartKey>& keys, bool far) {
    std::vector<Mesh::Part> parts;
    for (auto& key : keys) parts.push_back({BuildPart(shapes, key, far), 0, {}});
    return Mesh::Combine(parts, false);
}

static std::vector<Shape> ReadShapes(std::vector<SettingsLine>& lines, const std::string& variant) {
    std::vector<Shape> shapes;
    const SettingsLine *forAll = nullptr, *forGroup = nullptr;
    for (auto& line : lines) {
        if (line.name == "all")
            forAll = &line;
        else if (line.name == "group")
            forGroup = &line;
        else {
            for (auto* common : {forGroup, forAll})
                if (common) line.Inherit(*common);
            Shape shape(line, variant);
            shape.PlantInto(shapes);
            if (shape.mirrored) shape.OnOtherSide().PlantInto(shapes);
        }
    }
    return shapes;
}

Ref<Mesh> ParseModel(std::vector<SettingsLine> lines, const std::string& variant) {
    auto shapes = ReadShapes(lines, variant);
    std::vector<PartKey> keys;
    for (auto& s : shapes)
        if (std::ranges::find(keys, s.part) == keys.end()) keys.push_back(s.part);
    std::ranges::stable_partition(keys, [](auto& key) { return !MaterialOf(key)->GetShader().shadow; });
    auto model = Build(shapes, keys, false);
    model->far = Build(shapes, keys, true);
    for (auto& key : keys) {
        model->bones.push_back(key.bone);
        model->materials.push_back(MaterialOf(key));
    }
    bool alike = std::ranges::count(model->materials, model->materials[0]) == long(keys.size());
    if (alike) model->materials.resize(1); // the last material is also used for all remaining parts
    return model;
}
