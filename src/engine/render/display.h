#pragma once
#include "engine/render/canvas_painter.h"
#include "engine/render/device.h"
#include "engine/render/scene_painter.h"
#include "engine/render/smoother.h"

namespace gfx {
// What the player sees, in a window or headless: the scene's cameras, and the widgets over them.
class Display {
public:
    explicit Display(bool headless); // of the size of the Screen; throws where nothing can be drawn
    ~Display();
    void Draw();
    Ref<Image> Read() const { return screen_.Read(); } // the last picture

private:
    void Paint();
    Device device_;
    Target world_, screen_;
    ScenePainter scene_;
    Smoother smoother_;
    CanvasPainter flat_;
    Canvas canvas_;
};
}
