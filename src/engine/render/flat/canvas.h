#pragma once
#include "engine/object/enum_type.h"
#include "engine/object/fn.h"
#include "engine/render/flat/layout.h"
#include "engine/render/flat/sprite_atlas.h"
#include <array>

namespace gfx {
struct PanelOptions {
    Rect clip = Everywhere;
    Vec2 soft; // width of the clip's soft edges
};

// How the units of a widget, with y up, become the pixels of the picture, with y down.
struct Place {
    float xx = 1, xy = 0, yx = 0, yy = -1, x = 0, y = 0;
    Vec2 operator*(Vec2 p) const { return {xx * p.x + yx * p.y + x, xy * p.x + yy * p.y + y}; }
    bool Flat() const;           // the widget is seen from its edge, or has shrunk to nothing
    Vec2 Back(Vec2 pixel) const; // 0, 0 when it is flat
    bool Upright() const { return xy == 0 && yx == 0; }
    Rect Box(Rect units) const; // around what the units cover
};

NAMED_ENUM(SpriteKind, Sliced, Simple, Tiled, Filled, Rim) // Rim: sliced, without the middle, which is empty or covered
NAMED_ENUM(FillDirection, Horizontal, Vertical, Radial)    // from the left, from below, clockwise from the top
NAMED_ENUM(Flip, Nothing, Horizontally, Vertically, Both)
struct SpriteShape {
    SpriteKind kind = SpriteKind::Sliced;
    FillDirection direction = FillDirection::Horizontal;
    float amount = 1;      // of a filled one
    bool inverted = false; // filled from the other end
    Flip flip = Flip::Nothing;
};

NAMED_ENUM(TextEffect, None, Shadow, Outline, Outline8)
struct Ink {
    Color top, bottom; // of each line
    TextEffect effect = TextEffect::None;
    Color effectColor{0, 0, 0, 1};
    Vec2 effectDistance{1.5f, 1.5f}; // of an outline: how far it reaches sideways, and downwards
    int characters = -1;             // that are seen; -1: all
};

// What is done to a picture besides its tint.
struct Finish {
    float blur = 0;              // how far each point is smeared, as a part of the picture's size
    const Image* mask = nullptr; // only what lies on its white is seen
    // What its red, green and blue become:
    std::array<Color, 3> channels{Color{1, 0, 0}, Color{0, 1, 0}, Color{0, 0, 1}};
    friend bool operator==(const Finish&, const Finish&) = default;
};

// A flat picture to be drawn, from the lowest to the topmost: panels of sprites and text. Needs no display; a
// CanvasPainter puts it on the screen.
class Canvas {
public:
    struct Vertex {
        float x, y, u, v;
        Color color;
        float gray;
        bool isLetter; // itself, not its shadow or outline
    };
    struct Batch {
        int panel;
        const Image* image; // null: text, from the glyphs' atlas
        int first, count;
        Finish finish;
    };
    struct Corner {
        Vec2 at, uv; // units of the widget; 0..1 of the picture, from its upper left
        Color color;
    };

    void Panel(const PanelOptions& o) { panels.push_back(o); } // what follows belongs to it
    void Draw(const Sprite& s, Rect to, Color tint, const SpriteShape& shape = {});
    void Draw(const Image& image, Rect to, Rect uv, Color tint);         // uv: 0..1, from the lower left
    void Text(const Layout& text, Rect box, Vec2 align, const Ink& ink); // align: 0 left or below, 1 right or above
    void Quad(const Image* image, const Corner (&corners)[4]); // in order around it; no image: from the glyphs' atlas
    void Clear();

    Place place;    // of what is drawn now
    float unit = 1; // pixels of a unit when nothing is scaled
    float gray = 0;
    Finish finish;
    const Fn<Vec2(Vec2)>* bend = nullptr; // moves every corner before it is placed
    std::vector<PanelOptions> panels;
    std::vector<Batch> batches;
    std::vector<Vertex> vertices;

private:
    void Patch(const Sprite& s, Rect to, Rect from, Color tint);
    void Slice(const Sprite& s, Rect to, Color tint, bool withMiddle);
    void Tile(const Sprite& s, Rect to, Color tint);
    void Fan(const Sprite& s, Rect to, float amount, bool inverted, Color tint);
    struct Pass { // of a text that is drawn several times
        Vec2 shift;
        int outline = 0; // 1/64 pixel
        Color top, bottom;
        bool marked = true; // in the colours of its marks
    };
    bool drawsLetters_ = false;
    void Glyphs(const Layout& text, Rect box, Vec2 align, int characters, const Pass& pass);
    void Underline(const Fonts::Look& look, Vec2 pen, float width, Color color);
};
}
