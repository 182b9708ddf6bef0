#pragma once
#include "engine/object/per_game.h"
#include "engine/render/image.h"
#include "engine/render/rect.h"
#include <string_view>
#include <unordered_map>

namespace gfx {
struct Sprite {
    Ref<Image> image;
    Rect part;        // of the image, in pixels
    float border = 0; // that keeps its size when the rest is stretched; 0: all is stretched
};

// The sprites of assets/sprites/ui.png by name. ui.txt has one line for each: name x y width height [border]
class SpriteAtlas final : public Obj {
public:
    SpriteAtlas();
    const Sprite* Find(std::string_view name) const; // null when there is none
    const Sprite& Get(std::string_view name) const;  // or the one named Missing
private:
    std::unordered_map<std::string, Sprite> sprites_;
};
inline PerGame<SpriteAtlas> Sprites;
}
