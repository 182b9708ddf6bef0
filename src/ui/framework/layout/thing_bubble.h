#pragma once
#include "engine/math/vec2.h"
#include "engine/object/component.h"

// Beside the background of a bubble that a TFollowObject keeps over a thing of the town. It is no widget for touches: one
// that begins there is meant for the thing, also when it becomes a drag.
class ThingBubble final : public Component {
public:
    static Ptr<SceneObject> ThingAt(Vec2 pixel); // whose bubble is there; null: none

    void OnEnable() override;
    void OnDisable() override;

private:
    bool Covers(Vec2 pixel) const;
};
