#pragma once
#include "engine/object/component.h"

// Marks where the player's character is walking to, and disappears when the character arrives.
class PositionIndicator : public Component {
public:
    bool hasTouched = false, hasEntered = false;
    void Reset() { hasTouched = hasEntered = false; }
    void OnClick() { hasTouched = true; }
    void OnTriggerEnter(Ptr<Collider> other) override;
};
