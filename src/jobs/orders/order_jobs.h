// The changes of orders, applied at once. TODO all of them
#pragma once
#include "foundation/log/not_built.h"
#include "protocol/names.h"

namespace Jobs {
inline void ApplyTimeOrderChanges(List<Ref<Orvo::TimeOrderChangeBase>>) { NotBuilt("time orders"); }
inline void ApplyWillowOrderChanges(List<Ref<Orvo::WillowOrderChangeBase>>) { NotBuilt("willow orders"); }
}
