#pragma once
#include "engine/object/component.h"

// What the player can touch; its colliders may lie on objects below.
class TraitTouchable : public Component {
public:
    bool touchable = true;
    bool IsTouchable() const { return touchable; }
    void SetTouchable(bool enable) { touchable = enable; }
};
