#pragma once
#include "engine/object/component.h"

// Pushes the FlatBody on its object:  pusher->impluseNow = true;
class TAddForce : public Component {
public:
    Vec3 force;
    bool impluseNow = false; // true: pushes in the next physics step
    void FixedUpdate() override;
};
