// These immediately apply changes to time orders and Willow's orders. Orders that the player no longer has are ignored.
#pragma once
#include "protocol/names.h"

namespace Jobs {
void ApplyTimeOrderChanges(List<Ref<Orvo::TimeOrderChangeBase>> changes);
void ApplyWillowOrderChanges(List<Ref<Orvo::WillowOrderChangeBase>> changes);
}
