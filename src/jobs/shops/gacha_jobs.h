// Jobs for the capsule machine: what stands in it, and what players have drawn.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
Routine ApplyGachaChange(List<Ref<Orvo::GachaChangeBase>> changes);

// Notes the draws. Those of others are told when the capsule has had time to open.
Routine ApplyGachaChangeNoti(Ref<Orvo::GachaChangeNoti> changes);
}
