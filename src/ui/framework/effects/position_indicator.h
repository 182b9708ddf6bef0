#pragma once
#include "engine/object/component.h"

// Marks where the player is asked to go, and disappears when the player's character arrives.
class PositionIndicator : public Component {
public:
    bool hasTouched = false, hasEntered = false;
    void Reset() { hasTouched = hasEntered = false; }
    void OnClick() { hasTouched = true; }
    void OnTriggerEnter(Ptr<Collider> other) override;
};
