#pragma once
#include "foundation/states/state_base.h"

class LivestockObject;
enum class E_LIVESTOCK_STATE : int32_t;

// Base of the states of a ranch animal. Their details are in its LivestockSpecies.
class LivestockState : public StateBase {
public:
    static Ref<LivestockState> Create(E_LIVESTOCK_STATE id, Ptr<LivestockObject> livestock); // throws for NONE

protected:
    Ptr<LivestockObject> livestock;
};
