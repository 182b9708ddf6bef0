#pragma once
#include "engine/ui/ui_walk.h"

gfx::Canvas Drawn(const UIWalk::Widget& widget, const UIWalk::Layer& layer); // by itself
gfx::Rect Around(const gfx::Canvas& canvas);                                 // that isn't empty, in pixels
Color ColorAt(const gfx::Canvas& canvas, Vec2 pixel);                        // of its pictures; clear beside them

// The pictures that have been drawn so far, and with them the colour that a text drawn next stands on. Tinting and fading
// count, but not what a material does to a picture besides.
class PaintedGround {
public:
    void Add(gfx::Canvas canvas);              // one widget
    std::optional<Color> At(Vec2 pixel) const; // none where something shines through that is no widget, as the town

private:
    struct Picture {
        gfx::Rect covered;
        gfx::Canvas canvas;
    };
    std::vector<Picture> pictures_;
};
