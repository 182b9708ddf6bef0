#pragma once
#include "engine/animation/sight_watch.h"
#include "engine/math/vec2.h"
#include "engine/object/component.h"

// A hanging part that swings about its x axis while it is visible.
class Pendulum final : public Component {
public:
    float l = 0.5f;              // length; longer pendulums are slower
    float maxAngle = 50;         // degrees to either side
    bool applyWindForce = false; // true: maxAngle depends on the wind along the part's z axis
    Vec2 angleRange;             // maxAngle without wind, and in the strongest wind

    static float Frequency(float length);            // radians per second
    static float SwingSign(const SceneObject& part); // -1 for a part that faces north or east: it swings the other way

    void Start() override;
    void Update() override;

private:
    void AdaptSwingToWind();

    float timePhase = 0; // random, so that two pendulums don't swing in sync
    float angleInc = 0;  // how fast maxAngle changes
    SightWatch sight;
};
