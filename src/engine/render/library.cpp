#include "engine/render/library.h"
#include "engine/assets/assets.h"
#include "engine/assets/kept_between_games.h"
#include "engine/assets/settings_file.h"
#include "engine/render/meshes/model.h"
#include "engine/render/meshes/shapes.h"
#include <filesystem>
#include <map>

namespace {
struct Shelves final : Obj {
    std::map<std::string, Ref<gfx::Image>> textures, standInTextures;
    std::map<std::string, Ref<Mesh>> models, standInModels;
    std::map<std::string, Ref<Material>> materials, standInMaterials;
    std::map<std::string, std::string> picturesToRead; // keyed by material: the texture to load on first request
};

PerGame<Shelves> shelves;

// `load` may return null.
template<class T, class F> Ref<T> Load(std::map<std::string, Ref<T>>& shelf, const std::string& name, F load) {
    // The null entry is in place before `load` runs, so a name for which it returns null isn't
    // tried again. The iterator stays valid even if `load` adds other names, since a map doesn't
    // move its entries.
    auto [known, isNew] = shelf.try_emplace(name);
    if (isNew)
        Guard(name.c_str(), [&] {
            known->second = load();
            if (known->second) known->second->name = name;
        });
    return known->second;
}

template<class T, class F>
Ref<T> StandIn(std::map<std::string, Ref<T>>& shelf, std::string_view name, const char* kind, F make) {
    auto [known, isNew] = shelf.try_emplace(std::string(name));
    if (!isNew) return known->second;
    LogException(kind, ("there is none named " + known->first).c_str());
    known->second = make();
    known->second->name = name;
    return known->second;
}

void ReadMaterials(std::map<std::string, Ref<Material>>& all) {
    for (auto& line : ReadAllSettings("materials")) {
        if (all.contains(line.name)) line.Fail("it is defined twice");
        std::string shader = "Custom/Prop", texture;
        Vec2 tiles{1, 1}, speed;
        Color color;
        bool bare = false;
        line.Read("shader", shader);
        line.Read("texture", texture);
        line.Read("tiles", tiles);
        line.Read("speed", speed);
        line.Read("color", color);
        line.Read("bare", bare);
        line.CheckAllRead();
        auto m = all[line.name] = New<Material>(shader);
        m->name = line.name;
        m->SetColor(Material::MainColor, color);
        // Without this value, CurrentLook reports -1 and the weather decides; 0 keeps snow off.
        if (bare) m->SetFloat("_Snow", 0);
        if (speed != Vec2{}) {
            m->SetFloat("_SpeedX", speed.x);
            m->SetFloat("_SpeedY", speed.y);
        }
        if (texture.empty()) continue;
        m->SetTextureScale(Material::MainTexture, tiles);
        // Only the name is noted here. MaterialNamed reads the picture, so materials that nobody
        // requests cost no texture memory.
        shelves->picturesToRead[line.name] = texture;
    }
}

Ref<gfx::Image> Squares(Color color) {
    auto image = New<gfx::Image>(16, 16);
    image->tiled = true;
    for (int y = 0; y < 16; ++y)
        for (int x = 0; x < 16; ++x) {
            // Makes a chequered pattern of four 8 by 8 squares: pixel 0, 0 gets the full colour,
            // while pixel 8, 0 gets 215/255 of it.
            float light = (x < 8) == (y < 8) ? 255.f : 215.f;
            const uint8_t pixel[] = {uint8_t(color.r * light), uint8_t(color.g * light), uint8_t(color.b * light), 255};
            std::ranges::copy(pixel, image->At(x, y));
        }
    return image;
}

// Gives transparent pixels the mean colour of the others, because their colour shows through at soft edges.
void ColorTransparentPixels(gfx::Image& image) {
    // Starting at 1 avoids a division by zero if the whole image is transparent. Colours are
    // weighted by alpha: a single opaque pixel with red 255 gives (255 * 255 + 1) / 256 = 254.
    uint64_t sum[3] = {1, 1, 1}, seen = 1;
    uint8_t *begin = image.pixels.data(), *end = begin + image.pixels.size();
    for (auto* pixel = begin; pixel != end; pixel += 4) {
        for (size_t c = 0; c < 3; ++c) sum[c] += uint64_t(pixel[c]) * pixel[3];
        seen += pixel[3];
    }
    const uint8_t mean[] = {uint8_t(sum[0] / seen), uint8_t(sum[1] / seen), uint8_t(sum[2] / seen)};
    // Copies three bytes only, so the alpha stays 0.
    for (auto* pixel = begin; pixel != end; pixel += 4)
        if (pixel[3] == 0) std::ranges::copy(mean, pixel);
}

Ref<Mesh> Parcel(Color color) { // a box with a ribbon around it
    Matrix box, ribbon;
    // The ribbon is a narrower box that is 2% larger in y and z, so that it stands out from the
    // parcel's surface instead of coinciding with it.
    ribbon.x.x = 0.2f;
    ribbon.y.y = 1.02f;
    ribbon.z.z = 1.02f;
    auto parcel = Mesh::Combine({{Shapes::Box(), 0, box}, {Shapes::Box(), 0, ribbon}}, true);
    parcel->colors.assign(parcel->vertices.size(), {0.98f, 0.95f, 0.88f});
    // The first half of the vertices belongs to the box. This relies on both parts having the same
    // shape and on the box coming first in the list above.
    std::fill_n(parcel->colors.begin(), parcel->vertices.size() / 2, color);
    parcel->materials = {Library::MaterialNamed("Model")};
    return parcel;
}
}

Ref<gfx::Image> Library::Texture(const std::string& name) {
    return Load(shelves->textures, name, [&]() -> Ref<gfx::Image> {
        std::string file = Assets::Path("textures/" + name + ".png");
        if (!std::filesystem::exists(file)) return nullptr;
        auto image = gfx::LoadImage(file);
        image->tiled = true;
        ColorTransparentPixels(*image);
        return image;
    });
}

namespace {
// The geometry of a mesh as plain values, without references to materials or to the mesh itself.
struct BuiltSurface {
    std::vector<Vec3> vertices, normals;
    std::vector<Vec2> uv;
    std::vector<Color> colors;
    std::vector<std::vector<uint32_t>> triangles;

    explicit BuiltSurface(const Mesh& m)
        : vertices(m.vertices), normals(m.normals), uv(m.uv), colors(m.colors), triangles(m.triangles) {}
    Ref<Mesh> Again() const {
        auto mesh = New<Mesh>();
        mesh->vertices = vertices;
        mesh->normals = normals;
        mesh->uv = uv;
        mesh->colors = colors;
        mesh->triangles = triangles;
        mesh->Apply();
        return mesh;
    }
};

// Both forms of a model, with its materials as names, because Again has to look them up on the
// current shelves. The constructor needs a model that has a `far` mesh and no null material.
struct BuiltModel {
    BuiltSurface near, far;
    std::vector<std::string> bones, materials;

    explicit BuiltModel(const Mesh& model) : near(model), far(*model.far), bones(model.bones) {
        for (auto& material : model.materials) materials.push_back(material->name);
    }
    Ref<Mesh> Again() const {
        auto model = near.Again();
        model->far = far.Again();
        model->bones = bones;
        for (auto& material : materials) model->materials.push_back(Library::MaterialNamed(material));
        return model;
    }
};
KeptBetweenGames<BuiltModel> builtModels;
}

Ref<Mesh> Library::Model(const std::string& name) {
    // For House@Bakery, `at` is 5 and the variant starts at 6. For House, `at` is the length 5,
    // and the second min keeps the start at 5, which gives an empty variant.
    size_t at = std::min(name.find('@'), name.size());
    std::string variant = name.substr(std::min(at + 1, name.size()));
    return Load(shelves->models, name, [&]() -> Ref<Mesh> {
        // The key is the full name with its variant, because variants of one file differ in
        // colours.
        if (auto* known = builtModels.Find(name)) return known->Again();
        auto file = Assets::Find("models", name.substr(0, at));
        if (!file) return nullptr;
        auto model = ParseModel(ReadSettings(*file), variant);
        builtModels.Keep(name, *model);
        return model;
    });
}

Ref<Material> Library::MaterialNamed(const std::string& name) {
    auto& all = shelves->materials;
    if (all.empty()) ReadMaterials(all);
    auto material = At(all, name);
    if (auto unread = shelves->picturesToRead.extract(name)) {
        Loader none;
        Ref<gfx::Image> picture;
        ReadField(picture, unread.mapped(), none);
        material->SetTexture(Material::MainTexture, picture);
    }
    return material;
}

void Library::UnloadUnusedTextures() {
    // One reference means that only the shelf still holds the texture. Null entries stay, so
    // unknown names remain known as such.
    std::erase_if(shelves->textures, [](auto& texture) { return texture.second && texture.second->Refs() == 1; });
}

const AssetKind Mesh::Kind{{}, nullptr, [](const std::string& name) -> Ref<Obj> { return Library::Model(name); }};
const AssetKind Material::Kind{
    {}, nullptr, [](const std::string& name) -> Ref<Obj> { return Library::MaterialNamed(name); }};

void ReadField(Ref<gfx::Image>& v, std::string_view s, Loader&) {
    v = Library::Texture(std::string(s));
    if (!v) v = StandIn(shelves->standInTextures, s, "texture", [&] { return Squares(Color::For(s)); });
}

void ReadField(Ref<Mesh>& v, std::string_view s, Loader&) {
    v = Library::Model(std::string(s));
    if (!v) v = StandIn(shelves->standInModels, s, "model", [&] { return Parcel(Color::For(s)); });
}

void ReadField(Ref<Material>& v, std::string_view s, Loader&) {
    v = Library::MaterialNamed(std::string(s));
    if (v) return;
    v = StandIn(shelves->standInMaterials, s, "material", [&] {
        auto m = New<Material>();
        m->SetColor(Material::MainColor, Color::For(s));
        return m;
    });
}
