#pragma once
#include "engine/object/component.h"

// Where the dragons land that carry the boats' goods.
class DeliveryPot final : public Component { // TODO the dragons
public:
    void SetDragonAdded() {}
    void SetDragonLeave(int32_t /*boatRef*/) {}
    void SetDragonCall(int32_t /*boatRef*/) {}
};
