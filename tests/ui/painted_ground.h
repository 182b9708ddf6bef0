#pragma once
#include "engine/ui/ui_walk.h"

gfx::Canvas Drawn(const UIWalk::Widget& widget, const UIWalk::Layer& layer); // only this widget
gfx::Rect Around(const gfx::Canvas& canvas);                                 // in pixels; the canvas mustn't be empty
Color ColorAt(const gfx::Canvas& canvas, Vec2 pixel); // the colour of its pictures; transparent outside them

// The pictures drawn so far, to find the colour behind the text drawn next. Tint and transparency are included, other
// effects of a material aren't.
class PaintedGround {
public:
    void Add(gfx::Canvas canvas);              // one widget
    std::optional<Color> At(Vec2 pixel) const; // nullopt: something behind the UI shows through

private:
    struct Picture {
        gfx::Rect covered;
        gfx::Canvas canvas;
    };
    std::vector<Picture> pictures_;
};
