#pragma once
#include "engine/object/component.h"

// Makes an object react to the player's touch. Its colliders may be on child objects.
class TraitTouchable : public Component {
public:
    bool touchable = true;
    bool IsTouchable() const { return touchable; }
    void SetTouchable(bool enable) { touchable = enable; }
};
