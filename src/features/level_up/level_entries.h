// The lists on the level-up screen.
#pragma once
#include "state/avatar/my_avatar_data.h"
#include "ui/framework/items/t_item.h"

namespace LevelEntries {
// Returns what the level unlocks: factories, ranches, plots, goods and decorations. If the player could already have
// some, the count says how many more they can have now.
TItems MakeNewItemSlots(int level);

// Returns the given rewards, without amounts of 0 and items that aren't in the tables.
TItems MakeRewardItemSlots(int crystal, int coin, int heart, const std::vector<MyAvatarData::AssetAcquisition>& items);
TItems RewardsOfLevel(int level); // the level's rewards in the tables
}
