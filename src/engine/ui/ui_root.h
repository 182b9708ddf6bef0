#pragma once
#include "engine/object/component.h"

class PushButton;
namespace gfx {
class Canvas;
}

// The top of a tree of widgets. Its object's place is the centre of the screen; y points up.
class UIRoot : public Component {
public:
    static constexpr float Height = 720;                             // of every screen, in units
    static void DrawAll(gfx::Canvas& canvas, int width, int height); // pixels, as below
    static Ptr<PushButton> ButtonAt(
        float x, float y, int width, int height); // the topmost; y down. TODO colliders, drags, the wheel
};
