/*
 * Loads one image and a text file that divides it into named sprites, which all share that image.
 * A line without a name and four numbers stops the loading with an exception.
 */
#include "engine/render/sprite_atlas.h"
#include "engine/assets/assets.h"
#include <sstream>
#include <stdexcept>

namespace gfx {
SpriteAtlas::SpriteAtlas() {
    auto image = LoadImage(Assets::Path("sprites/ui.png"));
    std::istringstream lines(Assets::Read("sprites/ui.txt").value());
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line);
        std::string name;
        Sprite s{image, {}};
        if (!(words >> name >> s.part.x >> s.part.y >> s.part.w >> s.part.h))
            throw std::runtime_error("sprites/ui.txt: " + line);
        // The border is optional: without it, this read fails and leaves 0.
        words >> s.border;
        sprites_[name] = s;
    }
}

const Sprite* SpriteAtlas::Find(std::string_view name) const {
    auto it = sprites_.find(std::string(name));
    return it == sprites_.end() ? nullptr : &it->second;
}

const Sprite& SpriteAtlas::Get(std::string_view name) const {
    auto* s = Find(name);
    // Throws if there is no sprite named Missing either.
    return s ? *s : sprites_.at("Missing");
}
}
