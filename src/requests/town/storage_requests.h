// Requests about the barn and the silo.
#pragma once
#include "foundation/go_action.h"

namespace NetworkHelper {
// To the grade of that row, for its materials. `ackHandler` runs last, whatever the result.
void SendSiloCapacityIncrease(int wareHouseRef, Ref<GOAction<>> ackHandler, Ref<GOAction<>> successHandler);
void SendBarnCapacityIncrease(int wareHouseRef, Ref<GOAction<>> ackHandler, Ref<GOAction<>> successHandler);
}
