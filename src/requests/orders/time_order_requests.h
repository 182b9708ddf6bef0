// Requests about the time order. TODO all of them, with their rules
#pragma once
#include "engine/object/fn.h"
#include "foundation/log/not_built.h"
#include "protocol/names.h"

namespace NetworkHelper {
inline void SendTimeOrderAdd(Action<> /*beforeAddLog*/) { NotBuilt("SendTimeOrderAdd"); }
inline void SendTimeOrderClose(Ref<Orvo::TimeOrder>) { NotBuilt("SendTimeOrderClose"); }
}
