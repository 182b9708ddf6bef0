#pragma once
#include "engine/math/vec2.h"
#include "engine/object/component.h"
#include "engine/ui/pivot.h"

class Camera;
namespace gfx {
class Canvas;
}

// The top of a tree of widgets. Its object's place in the world is the centre of the screen; x points right, y up.
// The screen is `height` units high, and higher when `width` units would not find room side by side.
class UIRoot : public Component {
public:
    static const std::vector<UIRoot*>& All() { return on_; } // that are on

    int width = 1280, height = 720;
    int order = 0;                              // roots with a higher one cover the others
    bool takesTouches = true, takesKeys = true; // off: its widgets hear nothing of them

    int ActiveHeight() const;
    int ActiveWidth() const;
    float PixelSize() const;         // pixels of a unit
    Vec2 ToScreen(Vec3 world) const; // pixels from the lower left corner
    Vec3 ToWorld(Vec2 pixel) const;

    static void DrawAll(gfx::Canvas& canvas); // for the size of `Screen`

    void Awake() override { FitCamera(); }
    void OnEnable() override { on_.push_back(this); }
    void Update() override { FitCamera(); }
    void OnDisable() override { std::erase(on_, this); }

private:
    static inline std::vector<UIRoot*> on_;
    void FitCamera(); // a child with one sees its screen: it draws nothing, it is there for its conversions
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
