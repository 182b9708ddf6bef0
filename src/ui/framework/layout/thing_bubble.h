#pragma once
#include "engine/math/vec2.h"
#include "engine/object/component.h"

// For a widget that represents an object or a character in the town, such as a bubble, a sign, an arrow or a label.
// Touches that begin on the widget go to that object instead, even if they become a drag.
class ThingBubble final : public Component {
public:
    Ptr<SceneObject> thing; // null: the target of the nearest TFollowObject on this object or its parents

    static Ptr<SceneObject> ThingAt(Vec2 pixel); // the thing of the frontmost bubble there; null: no bubble

    void OnEnable() override;
    void OnDisable() override;

private:
    Ptr<SceneObject> Thing() const;
    bool Covers(Vec2 pixel) const;
};
