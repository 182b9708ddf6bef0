#pragma once
#include "engine/object/component.h"

// Lets an object fly and fall on a screen, as a visual effect. It doesn't collide with anything.
class FlatBody : public Component {
public:
    float mass = 1, gravity = 9.81f;
    Vec3 velocity; // in the parent's coordinates, per second
    void AddImpulse(Vec3 impulse) { velocity += impulse / mass; }
    void FixedUpdate() override;
};
