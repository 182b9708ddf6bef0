#pragma once
#include "engine/object/component.h"
#include "engine/object/vec2.h"

// A thing or character that stands on the ground.
class PhysicalObject : public Component { // TODO gravity, smooth movement
public:
    Vec2 currentPosition;
    float currentHeight = 0, currentAngle = 0;
    void SetPosition(Vec2 p) { currentPosition = p; }
    void SetHeight(float h) { currentHeight = h; }
    void SetAngle(float a) { currentAngle = a; }
    void ForceUpdatePhysics() {
        object->SetWorldPosition({currentPosition.x, currentHeight, currentPosition.y});
        object->SetWorldAngles({0, currentAngle, 0});
    }
};
