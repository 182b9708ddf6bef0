// Jobs for the capsule machine: its prizes, and what players have drawn.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
Routine ApplyGachaChange(List<Ref<Orvo::GachaChangeBase>> changes);

// Stores the draws. Those of other players are announced only after the capsule has had time to open.
Routine ApplyGachaChangeNoti(Ref<Orvo::GachaChangeNoti> changes);
}
