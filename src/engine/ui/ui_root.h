#pragma once
#include "engine/math/vec2.h"
#include "engine/object/component.h"
#include "engine/ui/pivot.h"

class Camera;
namespace gfx {
class Canvas;
}

// The root of a tree of widgets. Its object's world position is the centre of the screen; x points right, y up.
// The screen is `height` units high, or higher if it would otherwise be less than `width` units wide.
class UIRoot : public Component {
public:
    static const std::vector<UIRoot*>& All() { return on_; } // all enabled roots

    int width = 1280, height = 720;
    int order = 0;                              // roots with a higher order cover the others
    bool takesTouches = true, takesKeys = true; // false: its widgets don't receive any

    int HeightInUnits() const;
    int WidthInUnits() const;
    float PixelsPerUnit() const;
    Vec2 ToScreen(Vec3 world) const; // pixels from the lower left corner
    Vec3 ToWorld(Vec2 pixel) const;

    static void DrawAll(gfx::Canvas& canvas); // draws at the size of `Screen`

    void Awake() override { FitCamera(); }
    void OnEnable() override { on_.push_back(this); }
    void Update() override { FitCamera(); }
    void OnDisable() override { std::erase(on_, this); }

private:
    static inline std::vector<UIRoot*> on_;
    // If a child has a camera, makes it see exactly this screen. That camera draws nothing: it only converts positions.
    void FitCamera();
    Ptr<Camera> camera_;
};

// Keeps its object at an edge or a corner of the screen.
class ScreenAnchor : public Component {
public:
    Pivot side = Pivot::Center;
    void Start() override { Place(); }
    void Update() override { Place(); }

private:
    void Place();
};
