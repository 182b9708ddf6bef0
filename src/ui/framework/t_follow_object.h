#pragma once
#include "engine/object/component.h"

// Keeps its object over a thing of the town.
class TFollowObject : public Component { // TODO following it
public:
    Ptr<SceneObject> target;
    float height = 2;             // above the target
    bool isPositionFixed = false; // else it stays on the screen when the target leaves it
};
