// What the screen of a level lists, from the game's tables.
#pragma once
#include "features/level_up/level_up_slot.h"
#include "state/avatar/my_avatar_data.h"

namespace LevelEntries {
using Entries = std::vector<RewardOpenSlot>;

// What it opens: factories, ranches, plots, goods and decorations. One more of a known factory or ranch counts 1.
Entries MakeNewItemSlots(int level);
// Money that is 0, and things that the tables lack, are left out.
Entries MakeRewardItemSlots(int crystal, int coin, int heart, const std::vector<MyAvatarData::AssetAcquisition>& items);
}
