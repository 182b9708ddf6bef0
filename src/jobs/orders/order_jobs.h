// The changes of time orders and of Willow's, applied at once. A change of an order that the player no longer has is skipped.
#pragma once
#include "protocol/names.h"

namespace Jobs {
void ApplyTimeOrderChanges(List<Ref<Orvo::TimeOrderChangeBase>> changes);
void ApplyWillowOrderChanges(List<Ref<Orvo::WillowOrderChangeBase>> changes);
}
