// Requests about the barn and the silo.
#pragma once
#include "engine/object/obj.h"

class NetMessageContext;

namespace NetworkHelper {
// `wareHouseRef`: the table row of the new grade, which also defines the necessary materials.
Ref<NetMessageContext> SendSiloCapacityIncrease(int wareHouseRef);
Ref<NetMessageContext> SendBarnCapacityIncrease(int wareHouseRef);
}
