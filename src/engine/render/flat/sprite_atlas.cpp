/*
 * Reads the sprite index at construction and hands out sprites by name. Find attaches the sheet's
 * image when a sprite is first requested and keeps it by sheet name, so that sprites on the same
 * sheet share one image. Get relies on Find and needs an entry called Missing in the index.
 */
#include "engine/render/flat/sprite_atlas.h"
#include "engine/assets/assets.h"
#include "engine/object/guard.h"
#include <iomanip>
#include <sstream>
#include <stdexcept>

namespace gfx {
static Edges ReadEdges(std::string numbers) {
    std::ranges::replace(numbers, ',', ' ');
    std::istringstream in(numbers);
    Edges e;
    in >> e.left;
    // A single number makes this read fail: "4" gives 4 on all four sides, as do two or three
    // numbers that begin with 4.
    if (!(in >> e.bottom >> e.right >> e.top)) e = {e.left, e.left, e.left, e.left};
    return e;
}

SpriteAtlas::SpriteAtlas() {
    std::istringstream lines(Assets::Read("sprites/index.txt").value_or(""));
    std::string word;
    float density = 1;
    if (!(lines >> word >> density) || word != "density") throw std::runtime_error("sprites/index.txt: no density");
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line);
        // The first line read here is the empty rest of the density line, because >> stops before
        // the line break.
        if (!(words >> std::quoted(word))) continue;
        auto& [sheet, s] = sprites_[word];
        s.density = density;
        if (!(words >> sheet >> s.part.x >> s.part.y >> s.part.w >> s.part.h))
            throw std::runtime_error("sprites/index.txt: " + line);
        while (words >> word) {
            size_t equals = word.find('=');
            auto& edges = word.starts_with("border") ? s.border : s.padding;
            edges = ReadEdges(word.substr(equals + 1));
        }
    }
}

const Sprite* SpriteAtlas::Find(std::string_view name) const {
    auto it = sprites_.find(name);
    if (it == sprites_.end()) return nullptr;
    auto& [sheet, sprite] = it->second;
    if (!sprite.image) {
        auto& image = sheets_[sheet];
        if (!image) image = LoadImage(Assets::Path("sprites/" + sheet + ".png"));
        sprite.image = image;
    }
    return &sprite;
}

std::vector<std::string> SpriteAtlas::Names(std::string_view start) const {
    std::vector<std::string> names;
    // The map is sorted, so names with the same start are neighbours, and the first other name
    // ends the search.
    for (auto it = sprites_.lower_bound(start); it != sprites_.end() && it->first.starts_with(start); ++it)
        names.push_back(it->first);
    return names;
}

const Sprite& SpriteAtlas::Get(std::string_view name) {
    if (auto* s = Find(name)) return *s;
    if (missed_.emplace(name).second) LogException("missing picture", std::string(name).c_str());
    return *Find("Missing");
}
}
