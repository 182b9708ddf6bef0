// Finds TouchBoxes on the screen. Points are pixels from the lower left corner. `layers` has a bit per layer to search.
#pragma once
#include "engine/math/vec2.h"
#include "engine/object/scene_object.h"
#include <optional>

struct ScreenHit {
    Vec2 point;
    Ptr<SceneObject> object;
};

namespace ScreenCasts {
Ptr<SceneObject> At(Vec2 point, int layers); // the topmost object at `point`; null: none
// Returns the first box that a moving circle touches. Boxes that it touches from the start don't count.
std::optional<ScreenHit> CastCircle(Vec2 from, Vec2 direction, float radius, float length, int layers);
}
