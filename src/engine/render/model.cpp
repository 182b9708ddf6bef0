#include "engine/render/model.h"
#include "engine/assets/settings_file.h"
#include "engine/object/quat.h"
#include "engine/render/library.h"
#include "engine/render/shapes.h"
#include <stdexcept>

static Ref<Mesh> ShapeOf(SettingsLine& line) {
    float top = 1;
    int sides = 8, cells = 1;
    line.Read("top", top);
    line.Read("sides", sides);
    line.Read("cells", cells);
    if (line.name == "box") return Shapes::Box(top);
    if (line.name == "roof") return Shapes::Roof();
    if (line.name == "column") return Shapes::Column(sides, top);
    if (line.name == "ball") return Shapes::Ball(sides);
    if (line.name == "plane") return Shapes::Plane(cells);
    if (line.name == "card") return New<Mesh>(Shapes::Card());
    throw std::runtime_error("no shape " + line.name);
}

static void Paint(Mesh& shape, Color color, float shade) {
    for (Vec3 v : shape.vertices) {
        float light = shade + (1 - shade) * std::clamp(v.y, 0.f, 1.f);
        shape.colors.push_back({color.r * light, color.g * light, color.b * light, color.a});
    }
}

Ref<Mesh> ReadModel(const std::string& file) {
    std::vector<Ref<Material>> materials;
    std::vector<std::vector<Mesh::Part>> shapes; // of each material
    for (auto& line : ReadSettings(file)) {
        Vec3 at, size{1, 1, 1}, angles;
        Color color;
        float shade = 0.8f;
        std::string material = "Model";
        auto shape = ShapeOf(line);
        line.Read("at", at);
        line.Read("size", size);
        line.Read("angles", angles);
        line.Read("color", color);
        line.Read("shade", shade);
        line.Read("material", material);
        line.Finish();
        Paint(*shape, color, shade);
        Quat turn = Quat::Of(angles);
        Matrix place{turn * Vec3{size.x, 0, 0}, turn * Vec3{0, size.y, 0}, turn * Vec3{0, 0, size.z}, at};
        auto look = Library::MaterialNamed(material);
        if (!look) throw std::runtime_error(file + ": no material " + material);
        size_t i = size_t(std::ranges::find(materials, look) - materials.begin());
        if (i == materials.size()) {
            materials.push_back(look);
            shapes.emplace_back();
        }
        shapes[i].push_back({shape, 0, place});
    }
    std::vector<Mesh::Part> parts;
    for (auto& one : shapes) parts.push_back({Mesh::Combine(one, true), 0, {}});
    auto model = Mesh::Combine(parts, false);
    model->materials = std::move(materials);
    return model;
}
