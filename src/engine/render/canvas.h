#pragma once
#include "engine/render/color.h"
#include "engine/render/fonts.h"
#include "engine/render/sprite_atlas.h"

namespace gfx {
struct PanelOptions {
    int depth = 0; // panels with a higher one cover the others
    float alpha = 1;
    Rect clip = Everywhere;
    float soft = 0; // width of the clip's soft edge
};
struct LabelOptions {
    int size = 20;  // pixels
    float zoom = 1; // of a text on something that grows: its glyphs keep their size in the atlas
    Color color;
    bool left = false; // else centred
};

// A flat picture to be drawn: panels of sprites and text. Needs no display; a CanvasPainter puts it on the screen.
class Canvas {
public:
    struct Vertex {
        float x, y, u, v;
        Color color;
        float text;
    }; // text 1: from the glyphs' atlas, so that it does not break a batch
    struct Batch {
        int panel;
        const Image* image;
        int first, count;
    };

    void Panel(const PanelOptions& o) { panels.push_back(o); } // what follows belongs to it
    void Draw(const Sprite& s, Rect to, Color tint = {});
    void Label(std::string_view text, Rect box, const LabelOptions& o); // wrapped, and shrunk until it fits
    void Clear();

    float unit = 1; // pixels for a unit of the widgets
    std::vector<PanelOptions> panels;
    std::vector<Batch> batches;
    std::vector<Vertex> vertices;

private:
    void Quad(const Image* image, Rect to, Rect from, float width, float height, Color tint);
};
}
