#include "engine/render/model.h"
#include "engine/assets/settings_file.h"
#include "engine/object/quat.h"
#include "engine/render/library.h"
#include "engine/render/shapes.h"
#include <stdexcept>

static Color Mottled(Color c, size_t place) { // lighter here, darker there: grass is never even
    float light = 0.94f + 0.12f * float((uint32_t(place) * 2654435761u >> 16) & 255) / 255;
    return {c.r * light, c.g * light, c.b * light, c.a};
}

namespace {
struct Shape {
    std::string kind, material = "Model";
    Vec3 at, size{1, 1, 1}, angles;
    float top = 1, shade = 0.8f;
    int sides = 8, cells = 1;
    Color color;

    explicit Shape(SettingsLine& line) : kind(line.name) {
        line.Read("at", at);
        line.Read("size", size);
        line.Read("angles", angles);
        line.Read("top", top);
        line.Read("shade", shade);
        line.Read("sides", sides);
        line.Read("cells", cells);
        line.Read("color", color);
        if (kind == "shadow") material = "Shadow";
        line.Read("material", material);
        line.Finish();
    }

    float Largest() const { return std::max({size.x, size.y, size.z}); }

    Ref<Mesh> Make(bool far) const {
        int corners = far ? std::max(4, sides * 2 / 3) : sides;
        if (kind == "box") return Shapes::Box(top);
        if (kind == "roof") return Shapes::Roof();
        if (kind == "column") return Shapes::Column(corners, top);
        if (kind == "ball") return Shapes::Ball(corners);
        if (kind == "disc" || kind == "shadow") return Shapes::Disc(corners);
        if (kind == "plane" || kind == "ground") return Shapes::Plane(cells);
        if (kind == "card") return New<Mesh>(Shapes::Card());
        throw std::runtime_error("no shape " + kind);
    }

    Mesh::Part Place(bool far) const {
        auto mesh = Make(far);
        for (Vec3 v : mesh->vertices) {
            float light = shade + (1 - shade) * std::clamp(v.y, 0.f, 1.f);
            mesh->colors.push_back({color.r * light, color.g * light, color.b * light, color.a});
            if (kind == "shadow" && mesh->colors.size() > 1) mesh->colors.back().a = 0; // soft towards its edge
            if (kind == "ground") mesh->colors.back() = Mottled(color, mesh->colors.size());
        }
        Quat turn = Quat::Of(angles);
        return {mesh, 0, {turn * Vec3{size.x, 0, 0}, turn * Vec3{0, size.y, 0}, turn * Vec3{0, 0, size.z}, at}};
    }
};
}

// With a part for each material. From afar shadows and small shapes are not seen, and round ones have fewer corners.
static Ref<Mesh> Build(const std::vector<Shape>& shapes, const std::vector<std::string>& materials, bool far) {
    float largest = 0;
    for (auto& s : shapes)
        if (s.kind != "shadow") largest = std::max(largest, s.Largest());
    auto counts = [&](const Shape& s) { return !far || (s.kind != "shadow" && s.Largest() > largest * 0.4f); };
    std::vector<Mesh::Part> parts;
    for (auto& material : materials) {
        std::vector<Mesh::Part> one;
        for (auto& s : shapes)
            if (s.material == material && counts(s)) one.push_back(s.Place(far));
        parts.push_back({Mesh::Combine(one, true), 0, {}});
    }
    return Mesh::Combine(parts, false);
}

Ref<Mesh> ReadModel(const std::string& file) {
    std::vector<Shape> shapes;
    std::vector<std::string> materials;
    for (auto& line : ReadSettings(file)) {
        auto& s = shapes.emplace_back(line);
        if (std::ranges::find(materials, s.material) == materials.end()) materials.push_back(s.material);
    }
    auto model = Build(shapes, materials, false);
    model->far = Build(shapes, materials, true);
    for (auto& name : materials) {
        model->materials.push_back(Library::MaterialNamed(name));
        if (!model->materials.back()) throw std::runtime_error("no material " + name);
    }
    return model;
}
