#pragma once
#include "engine/object/component.h"

// Marks where the player's character is walking to, and goes when it is there.
class PositionIndicator : public Component {
public:
    bool hasTouched = false, hasEntered = false;
    void Reset() { hasTouched = hasEntered = false; }
    void OnClick() { hasTouched = true; }
    void OnTriggerEnter(Ptr<Collider> other) override;
};
