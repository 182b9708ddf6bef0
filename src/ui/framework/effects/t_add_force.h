#pragma once
#include "engine/object/component.h"

// Gives the FlatBody beside it a push:  pusher->impluseNow = true;
class TAddForce : public Component {
public:
    Vec3 force;
    bool impluseNow = false; // at the next step
    void FixedUpdate() override;
};
