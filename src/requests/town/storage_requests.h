// Requests about the barn and the silo.
#pragma once
#include "engine/object/obj.h"

class NetMessageContext;

namespace NetworkHelper {
// To the grade of that row, for its materials.
Ref<NetMessageContext> SendSiloCapacityIncrease(int wareHouseRef);
Ref<NetMessageContext> SendBarnCapacityIncrease(int wareHouseRef);
}
