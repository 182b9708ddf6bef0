// Requests about Willow's order. TODO all of them, with their rules
#pragma once
#include "foundation/log/not_built.h"
#include "foundation/text/format.h"
#include "protocol/names.h"

namespace NetworkHelper {
inline void SendWillowOrderClose(Ref<Orvo::WillowOrder>) { NotBuilt("SendWillowOrderClose"); }
inline void SendWillowOrderDrop(int32_t willowOrderRef) { NotBuilt(Format("SendWillowOrderDrop {0}", willowOrderRef)); }
}
