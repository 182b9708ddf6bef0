// Questions to all TouchBoxes that are on the screens. Points are pixels from the lower left corner; `layers` has a bit for
// each layer that counts.
#pragma once
#include "engine/math/vec2.h"
#include "engine/object/scene_object.h"
#include <optional>

struct ScreenHit {
    Vec2 point;
    Ptr<SceneObject> object;
};

namespace ScreenCasts {
Ptr<SceneObject> At(Vec2 point, int layers); // the topmost; null: none
// The first box that a circle touches on its way. It leaves those that it begins in.
std::optional<ScreenHit> Circle(Vec2 from, Vec2 direction, float radius, float length, int layers);
}
