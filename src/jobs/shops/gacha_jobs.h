// Jobs for the capsule machine: its prizes, and what players have drawn.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
Routine ApplyGachaChange(List<Ref<Orvo::GachaChangeBase>> changes);

// Stores what players have drawn. The prizes of other players are announced only once their capsules have opened.
Routine ApplyGachaChangeNoti(Ref<Orvo::GachaChangeNoti> changes);
}
