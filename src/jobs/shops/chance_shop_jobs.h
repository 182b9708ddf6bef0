// Jobs that apply the player's offers for a limited time: those for who hesitates, and that of a new level.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
// A new offer opens its screen: at once over the one that he has hesitated at, else when the player is free.
Routine ApplyChanceShopChange(List<Ref<Orvo::ChanceShopChangeBase>> changes);
Routine ApplyLevelChanceShopChange(List<Ref<Orvo::LevelChanceShopChangeBase>> changes);
}
