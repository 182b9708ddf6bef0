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

// Converts the units of a widget, with y up, to pixels on the screen, with y down.
struct Place {
    float xx = 1, xy = 0, yx = 0, yy = -1, x = 0, y = 0;
    Vec2 operator*(Vec2 p) const { return {xx * p.x + yx * p.y + x, xy * p.x + yy * p.y + y}; }
    bool IsEdgeOn() const;          // true: the widget is seen edge-on, or has no size
    Vec2 ToUnits(Vec2 pixel) const; // the inverse of *; 0, 0 if IsEdgeOn()
    bool IsUpright() const { return xy == 0 && yx == 0; }
    Rect Box(Rect units) const; // the bounding box in pixels
};

NAMED_ENUM(SpriteKind, Sliced, Simple, Tiled, Filled, Rim) // Rim: Sliced without the middle, which is empty or covered
NAMED_ENUM(FillDirection, Horizontal, Vertical, Radial)    // from the left, from below, clockwise from the top
NAMED_ENUM(Flip, Nothing, Horizontally, Vertically, Both)
struct SpriteShape {
    SpriteKind kind = SpriteKind::Sliced;
    FillDirection direction = FillDirection::Horizontal;
    float amount = 1;      // the part of a Filled sprite that is drawn, from 0 to 1
    bool inverted = false; // filled from the other end
    Flip flip = Flip::Nothing;
};

NAMED_ENUM(TextEffect, None, Shadow, Outline, Outline8)
struct Ink {
    Color top, bottom; // the colours at the top and the bottom of each letter
    TextEffect effect = TextEffect::None;
    Color effectColor{0, 0, 0, 1};
    Vec2 effectDistance{1.5f, 1.5f}; // how far the shadow or outline extends sideways and downwards
    int characters = -1;             // how many are visible; -1: all
};

// Effects on an image in addition to its tint.
struct Finish {
    float blur = 0;              // the radius, relative to the image's size
    const Image* mask = nullptr; // the image is only visible where the mask is white
    // The colours that replace the image's red, green and blue:
    std::array<Color, 3> channels{Color{1, 0, 0}, Color{0, 1, 0}, Color{0, 0, 1}};
    friend bool operator==(const Finish&, const Finish&) = default;
};

// Collects sprites and text, in the order they are drawn, and groups them into panels. This doesn't require a display.
// A CanvasPainter draws them on the screen.
class Canvas {
public:
    struct Vertex {
        float x, y, u, v;
        Color color;
        float gray;
        bool isLetter; // part of the letter itself, not of its shadow or outline
    };
    struct Batch {
        int panel;
        const Image* image; // null: text, from the glyph atlas
        int first, count;
        Finish finish;
    };
    struct Corner {
        Vec2 at, uv; // at: in the widget's units; uv: 0 to 1, from the image's upper left corner
        Color color;
    };

    void BeginPanel(const PanelOptions& o) { panels.push_back(o); } // everything drawn after this belongs to the panel
    void Draw(const Sprite& s, Rect to, Color tint, const SpriteShape& shape = {});
    void Draw(const Image& image, Rect to, Rect uv, Color tint);         // uv: 0 to 1, from the lower left corner
    void Text(const Layout& text, Rect box, Vec2 align, const Ink& ink); // align: 0 left or bottom, 1 right or top
    // The corners are in order around the quad. Without an image, it shows a part of the glyph atlas.
    void Quad(const Image* image, const Corner (&corners)[4]);
    void Clear();

    Place place;             // applies to everything drawn next
    float pixelsPerUnit = 1; // for widgets with a scale of 1
    float gray = 0;
    Finish finish;
    const Fn<Vec2(Vec2)>* bend = nullptr; // moves every corner before `place` is applied
    std::vector<PanelOptions> panels;
    std::vector<Batch> batches;
    std::vector<Vertex> vertices;

private:
    void Patch(const Sprite& s, Rect to, Rect from, Color tint);
    void DrawSliced(const Sprite& s, Rect to, Color tint, bool withMiddle);
    void Tile(const Sprite& s, Rect to, Color tint);
    void Fan(const Sprite& s, Rect to, float amount, bool inverted, Color tint);
    struct Pass { // text is drawn in several passes, such as one for its shadow
        Vec2 shift;
        int outline = 0; // in 1/64 pixel
        Color top, bottom;
        bool marked = true; // uses the colours of marks in the text, such as [4D3100]
    };
    bool drawsLetters_ = false;
    void DrawGlyphs(const Layout& text, Rect box, Vec2 align, int characters, const Pass& pass);
    void Underline(const Fonts::Look& look, Vec2 pen, float width, Color color);
};
}
