#pragma once
#include "engine/math/vec2.h"
#include "engine/object/component.h"

// Passes touches that begin on its widget to the object or character in the town that the widget represents, even if
// they become a drag. The widget can be a bubble, a sign, an arrow or a label, for example.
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
