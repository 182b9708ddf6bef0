#pragma once
#include "engine/animation/sight_watch.h"
#include "engine/math/vec2.h"
#include "engine/object/component.h"

// A hanging part that swings about its x axis, while it is seen.
class Pendulum final : public Component {
public:
    float l = 0.5f;              // its length: longer ones are slower
    float maxAngle = 50;         // degrees to either side
    bool applyWindForce = false; // maxAngle then follows the wind that blows along its z
    Vec2 angleRange;             // without wind, and in the strongest

    static float Frequency(float length);         // radians a second
    static float SideOf(const SceneObject& part); // -1 for one that faces north or east, which swings the other way

    void Start() override;
    void Update() override;

private:
    void FollowWind();

    float timePhase = 0; // so that two don't swing in step
    float angleInc = 0;  // how fast maxAngle changes
    SightWatch sight;
};
