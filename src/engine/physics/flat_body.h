#pragma once
#include "engine/object/component.h"

// Flies and falls in the plane of a screen, for show: it meets nothing.
class FlatBody : public Component {
public:
    float mass = 1, gravity = 9.81f;
    Vec3 velocity; // units of its parent a second
    void AddImpulse(Vec3 impulse) { velocity += impulse / mass; }
    void FixedUpdate() override;
};
