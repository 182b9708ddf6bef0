#pragma once
#include "engine/math/vec2.h"
#include "engine/object/component.h"

// Beside the picture that stands for a thing of the town or for somebody there: a bubble, a sign, an arrow, or words. It is
// no widget for touches: one that begins there is meant for the thing, also when it becomes a drag.
class ThingBubble final : public Component {
public:
    Ptr<SceneObject> thing; // none: that which the TFollowObject above it follows

    static Ptr<SceneObject> ThingAt(Vec2 pixel); // whose picture is there, the topmost; null: nobody's

    void OnEnable() override;
    void OnDisable() override;

private:
    Ptr<SceneObject> Thing() const;
    bool Covers(Vec2 pixel) const;
};
