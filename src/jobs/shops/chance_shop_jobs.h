// Jobs for offers with a time limit. The player gets one after hesitating to buy something, or on reaching a new level.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
// Opens the screen of a new offer. If the player has hesitated at the storage or at an upgrade, and is still there, it
// opens immediately. Otherwise, it opens as soon as they aren't busy.
Routine ApplyChanceShopChange(List<Ref<Orvo::ChanceShopChangeBase>> changes);
Routine ApplyLevelChanceShopChange(List<Ref<Orvo::LevelChanceShopChangeBase>> changes);
}
