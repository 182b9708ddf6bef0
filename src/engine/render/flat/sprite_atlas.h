#pragma once
#include "engine/math/vec2.h"
#include "engine/object/per_game.h"
#include "engine/render/image.h"
#include "engine/render/rect.h"
#include <map>
#include <set>
#include <string_view>

namespace gfx {
struct Edges {
    float left = 0, bottom = 0, right = 0, top = 0;
};
struct Sprite {
    Ref<Image> image;
    Rect part;         // of the image, in pixels
    float density = 1; // pixels a unit
    Edges border;      // in units, as the rest: keeps its size when the rest is stretched
    Edges padding;     // empty space around what is seen
    Vec2 Size() const { return {part.w / density, part.h / density}; }
};

// The sprites of all subjects by name. The build paints sheets for each file in art/; one is read when the first of its
// sprites is asked for. sprites/index.txt has a line `density 2`, then one for each sprite:
//   name sheet x y width height [border=left,bottom,right,top] [padding=...]        one number serves all four sides
class SpriteAtlas final : public Obj {
public:
    SpriteAtlas();
    bool Has(std::string_view name) const { return sprites_.contains(name); } // without reading its sheet
    const Sprite* Find(std::string_view name) const;                          // null when there is none
    const Sprite& Get(std::string_view name);                     // or the one named Missing, with one line in the log
    std::vector<std::string> Names(std::string_view start) const; // sorted

private:
    struct Entry {
        std::string sheet;
        Sprite sprite; // without its image until it is asked for
    };
    mutable std::map<std::string, Entry, std::less<>> sprites_;
    mutable std::map<std::string, Ref<Image>> sheets_;
    std::set<std::string, std::less<>> missed_;
};
inline PerGame<SpriteAtlas> Sprites;
}
