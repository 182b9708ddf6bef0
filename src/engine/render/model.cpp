/*
 * Turns the lines of a settings file into a mesh with one sub-mesh for each pair of bone and
 * material. A line becomes a Shape, which makes a mesh of unit size, colours it and says where it
 * goes. Build first merges the shapes that share a key, then joins the results in the order of the
 * keys. ReadModel calls it twice with the same keys, so sub-meshes, bones and materials match by
 * index in the near and the far mesh.
 */
#include "engine/render/model.h"
#include "engine/assets/settings_file.h"
#include "engine/object/quat.h"
#include "engine/render/library.h"
#include "engine/render/shapes.h"
#include <stdexcept>
#include <xxhash.h>

static Color Mottled(Color c, size_t place) { // lighter here, darker there: grass is never even
    // The lowest byte of the hash gives a factor from 0.96 to 1.04, which depends on nothing but
    // `place`.
    float light = 0.96f + 0.08f * float(XXH32(&place, sizeof place, 0) & 255) / 255;
    return {c.r * light, c.g * light, c.b * light, c.a};
}

namespace {
struct Shape {
    std::string kind, material = "Model", bone;
    Vec3 at, size{1, 1, 1}, angles;
    float top = 1, shade = 0.8f;
    int sides = 8, cells = 1;
    Color color;
    bool skin = false;

    Shape(SettingsLine& line, const std::string& variant) : kind(line.name) {
        std::string varies;
        line.Read("at", at);
        line.Read("size", size);
        line.Read("angles", angles);
        line.Read("top", top);
        line.Read("shade", shade);
        line.Read("sides", sides);
        line.Read("cells", cells);
        line.Read("color", color);
        line.Read("varies", varies);
        line.Read("skin", skin);
        line.Read("bone", bone);
        // Set before the material is read, so that the line can still choose another one.
        if (kind == "shadow") material = "Shadow";
        line.Read("material", material);
        line.Finish();
        // A variant's colour replaces the one from the line, and `skin` in turn overrides both.
        if (!varies.empty() && !variant.empty()) color = Color::For(variant + varies);
        if (skin) color = {1, 1, 1, 0};
    }

    float Largest() const { return std::max({size.x, size.y, size.z}); }

    Ref<Mesh> Make(bool far) const {
        // From afar, 8 sides become 5 and 5 become 4.
        int corners = far ? std::max(4, sides * 2 / 3) : sides;
        bool tilted = angles.x != 0 || angles.z != 0;
        if (kind == "box") return Shapes::Box(top, tilted);
        if (kind == "roof") return Shapes::Roof();
        if (kind == "column") return Shapes::Column(corners, top, tilted);
        if (kind == "ball") return Shapes::Ball(corners);
        if (kind == "disc" || kind == "shadow") return Shapes::Disc(corners);
        if (kind == "plane" || kind == "ground") return Shapes::Plane(cells);
        // Copies the shared card, because Place adds colours to the mesh it gets.
        if (kind == "card") return New<Mesh>(Shapes::Card());
        throw std::runtime_error("no shape " + kind);
    }

    Mesh::Part Place(bool far) const {
        auto mesh = Make(far);
        for (Vec3 v : mesh->vertices) {
            // Uses the height before scaling, so the brightness runs from `shade` at the base to 1
            // at the top, whatever the size: 0.9 halfway up for a shade of 0.8.
            float light = shade + (1 - shade) * std::clamp(v.y, 0.f, 1.f);
            mesh->colors.push_back({color.r * light, color.g * light, color.b * light, color.a});
            // The disc's first vertex is its middle and keeps its alpha.
            if (kind == "shadow" && mesh->colors.size() > 1) mesh->colors.back().a = 0; // soft towards its edge
            if (kind == "ground") mesh->colors.back() = Mottled(color, mesh->colors.size());
        }
        Quat turn = Quat::Of(angles);
        // The size stretches the shape along its own axes, before it is turned.
        return {mesh, 0, {turn * Vec3{size.x, 0, 0}, turn * Vec3{0, size.y, 0}, turn * Vec3{0, 0, size.z}, at}};
    }
};
}

namespace {
struct PartKey { // each has a part of the mesh
    std::string bone, material;
    friend bool operator==(const PartKey&, const PartKey&) = default;
};
}

static PartKey KeyOf(const Shape& s) { return {s.bone, s.material}; }

// From afar shadows and small shapes are not seen, and round ones have fewer corners.
static Ref<Mesh> Build(const std::vector<Shape>& shapes, const std::vector<PartKey>& keys, bool far) {
    float largest = 0;
    for (auto& s : shapes)
        if (s.kind != "shadow") largest = std::max(largest, s.Largest());
    // The limit is relative to the largest shape other than a shadow: if that measures 4, a shape
    // of 1 is left out and one of 2 stays.
    auto counts = [&](const Shape& s) { return !far || (s.kind != "shadow" && s.Largest() > largest * 0.3f); };
    std::vector<Mesh::Part> parts;
    for (auto& key : keys) {
        std::vector<Mesh::Part> one;
        for (auto& s : shapes)
            if (KeyOf(s) == key && counts(s)) one.push_back(s.Place(far));
        // A key whose shapes were all left out still adds an empty sub-mesh. Otherwise later parts
        // would get the wrong bone and material.
        parts.push_back({Mesh::Combine(one, true), 0, {}});
    }
    return Mesh::Combine(parts, false);
}

Ref<Mesh> ReadModel(const std::string& file, const std::string& variant) {
    std::vector<Shape> shapes;
    std::vector<PartKey> keys;
    for (auto& line : ReadSettings(file)) {
        auto& s = shapes.emplace_back(line, variant);
        // Keys keep the order in which they first appear, which becomes the order of the
        // sub-meshes.
        if (std::ranges::find(keys, KeyOf(s)) == keys.end()) keys.push_back(KeyOf(s));
    }
    auto model = Build(shapes, keys, false);
    model->far = Build(shapes, keys, true);
    for (auto& key : keys) {
        model->bones.push_back(key.bone);
        model->materials.push_back(Library::MaterialNamed(key.material));
        if (!model->materials.back()) throw std::runtime_error("no material " + key.material);
    }
    // This happens, for instance, when the keys differ just in their bones.
    bool alike = std::ranges::count(model->materials, model->materials[0]) == long(keys.size());
    if (alike) model->materials.resize(1); // the last one serves all further parts
    return model;
}
