#pragma once
#include "engine/math/ray.h"
#include "engine/object/scene_object.h"

enum class InputResult {
    Fallback = 1,         // the next listener is also notified
    Override = 2,         // later listeners aren't notified
    OverrideAndReturn = 4 // like Override, and the rest of the touch is ignored
};

// The InputManager notifies its listeners of the player's input in the world, one after another. Positions are in
// pixels from the lower left corner. Each ray goes from the main camera through the touched position.
struct InputListener {
    virtual ~InputListener() = default;
    virtual InputResult OnTouchBegin(Ptr<SceneObject> /*hitObject*/, Ray, Vec3 /*screenPos*/) {
        return InputResult::Fallback;
    }
    virtual InputResult OnTouchMove(Ray, Vec3 /*screenPos*/) { return InputResult::Fallback; }
    virtual InputResult OnTouchEnd(Ray, Vec3 /*screenPos*/) { return InputResult::Fallback; }
    virtual InputResult OnZoom(float /*zoomRate*/) { return InputResult::Fallback; } // a factor; below 1: zooms in
    virtual InputResult OnRotate(float /*deltaAngle*/) { return InputResult::Fallback; }
};
