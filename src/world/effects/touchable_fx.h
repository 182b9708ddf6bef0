#pragma once
#include "engine/object/component.h"

// A picture in the town that answers a tap itself, in place of a menu of actions.
class TouchableFX : public Component {
public:
    virtual void OnClick() = 0;
};
