#pragma once
#include "foundation/states/state_base.h"

class LivestockObject;
enum class E_LIVESTOCK_STATE : int32_t;

// Base of what an animal of a ranch does. Its LivestockSpecies tells how.
class LivestockState : public StateBase {
public:
    static Ref<LivestockState> Of(E_LIVESTOCK_STATE id, Ptr<LivestockObject> livestock); // throws for NONE

protected:
    Ptr<LivestockObject> livestock;
};
