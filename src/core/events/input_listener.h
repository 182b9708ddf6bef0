#pragma once
#include "engine/math/ray.h"
#include "engine/object/scene_object.h"

enum class InputResult {
    Fallback = 1,         // the next listener sees it too
    Override = 2,         // no later one does
    OverrideAndReturn = 4 // and the rest of the touch goes to nobody
};

// Hears what the player does to the world, in its turn in the InputManager's chain. Positions are pixels from the lower
// left corner; the ray is the main camera's through that point.
struct InputListener {
    virtual ~InputListener() = default;
    virtual InputResult OnTouchBegin(Ptr<SceneObject> /*hitObject*/, Ray, Vec3 /*screenPos*/) {
        return InputResult::Fallback;
    }
    virtual InputResult OnTouchMove(Ray, Vec3 /*screenPos*/) { return InputResult::Fallback; }
    virtual InputResult OnTouchEnd(Ray, Vec3 /*screenPos*/) { return InputResult::Fallback; }
    virtual InputResult OnZoom(float /*zoomRate*/) { return InputResult::Fallback; } // a factor; below 1: nearer
    virtual InputResult OnRotate(float /*deltaAngle*/) { return InputResult::Fallback; }
};
