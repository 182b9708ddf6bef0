#pragma once
#include "engine/render/flat/canvas_painter.h"
#include "engine/render/gl/device.h"
#include "engine/render/gl/glow.h"
#include "engine/render/gl/scene_painter.h"
#include "engine/render/gl/smoother.h"
#include <optional>

namespace gfx {
// Draws what the player sees, in a window or headless: the scene, and the widgets on top of it.
class Display {
public:
    explicit Display(bool headless, const std::string& title = ""); // throws if drawing is impossible
    ~Display();
    void Draw(); // draws at the size of the Screen, which may change between calls
    Ref<Image> Read() const { return screen_->Read(); } // the last frame

private:
    void PrepareTargets();
    void Paint();
    Ref<Image> PaintPhoto();
    void SmoothScene();
    void AddGlow();
    Device device_;
    std::optional<Target> world_, screen_; // world: the scene, smaller than the screen at low qualities
    std::optional<Target> smoothed_;       // the smaller scene with smooth edges, before it is enlarged
    ScenePainter scene_;
    Smoother smoother_;
    std::optional<Glow> glow_; // created when a camera first needs it
    CanvasPainter flat_;
    Canvas canvas_;
};
}
