// Jobs for offers with a time limit. The player gets one after hesitating to buy something, or with a new level.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
// A new offer opens its screen: immediately if the player has hesitated at the storage or at an upgrade, and is still
// there, otherwise when they are free.
Routine ApplyChanceShopChange(List<Ref<Orvo::ChanceShopChangeBase>> changes);
Routine ApplyLevelChanceShopChange(List<Ref<Orvo::LevelChanceShopChangeBase>> changes);
}
