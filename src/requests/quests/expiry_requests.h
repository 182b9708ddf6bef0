// What is sent when an order has run out of time. TODO each goes to the other requests of its kind
#pragma once
#include "engine/object/fn.h"
#include "foundation/log/not_built.h"
#include "foundation/text/format.h"

namespace NetworkHelper {
inline void SendTimeOrderAdd(Action<> /*beforeAddLog*/) { NotBuilt("SendTimeOrderAdd"); }
inline void SendWillowOrderDrop(int32_t willowOrderRef) { NotBuilt(Format("SendWillowOrderDrop {0}", willowOrderRef)); }
}
