#pragma once
#include "engine/render/flat/canvas_painter.h"
#include "engine/render/gl/device.h"
#include "engine/render/gl/glow.h"
#include "engine/render/gl/scene_painter.h"
#include "engine/render/gl/smoother.h"
#include <optional>

namespace gfx {
// What the player sees, in a window or headless: the scene's cameras, and the widgets over them.
class Display {
public:
    explicit Display(bool headless, const std::string& title = ""); // throws where nothing can be drawn
    ~Display();
    void Draw();                                        // in the size of the Screen, which may change
    Ref<Image> Read() const { return screen_->Read(); } // the last picture

private:
    void Paint();
    void AddGlow();
    Device device_;
    std::optional<Target> world_, screen_;
    ScenePainter scene_;
    Smoother smoother_;
    std::optional<Glow> glow_; // made when a camera first asks for it
    CanvasPainter flat_;
    Canvas canvas_;
};
}
