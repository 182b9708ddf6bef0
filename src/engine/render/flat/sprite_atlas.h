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
    Rect part;         // the sprite's part of the image, in pixels
    float density = 1; // pixels per unit
    Edges border;      // in units, like `padding`; keeps its size when the rest is stretched
    Edges padding;     // empty space around the drawing
    Vec2 Size() const { return {part.w / density, part.h / density}; }
};

// Finds sprites by name. The build paints them on sheets, from the drawings in art/. A sheet is loaded when one of its
// sprites is first requested. sprites/index.txt begins with a line `density 2`, followed by one line for each sprite:
//   name sheet x y width height [border=left,bottom,right,top] [padding=...]    one number applies to all four sides
class SpriteAtlas final : public Obj {
public:
    SpriteAtlas();
    bool Has(std::string_view name) const { return sprites_.contains(name); } // doesn't load the sprite's sheet
    const Sprite* Find(std::string_view name) const;                          // null: not found
    const Sprite& Get(std::string_view name); // if not found: logs this once, and returns the Missing sprite
    std::vector<std::string> Names(std::string_view start) const; // sorted

private:
    struct Entry {
        std::string sheet;
        Sprite sprite; // has no image until it is first requested
    };
    mutable std::map<std::string, Entry, std::less<>> sprites_;
    mutable std::map<std::string, Ref<Image>> sheets_;
    std::set<std::string, std::less<>> missed_;
};
inline PerGame<SpriteAtlas> Sprites;
}
