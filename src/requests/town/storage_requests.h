// Requests about the barn and the silo.
#pragma once
#include "engine/object/obj.h"

class NetMessageContext;

namespace NetworkHelper {
// `wareHouseRef`: the row of the new grade, which costs that row's materials.
Ref<NetMessageContext> SendSiloCapacityIncrease(int wareHouseRef);
Ref<NetMessageContext> SendBarnCapacityIncrease(int wareHouseRef);
}
