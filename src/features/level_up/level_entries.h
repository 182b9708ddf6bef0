// What the screen of a level lists, from the game's tables.
#pragma once
#include "state/avatar/my_avatar_data.h"
#include "ui/framework/items/t_item.h"

namespace LevelEntries {
// What it opens: factories, ranches, plots, goods and decorations. The counts say how many more the player may have of what
// was open before.
TItems MakeNewItemSlots(int level);

// What it gives. What is none, and things that the tables lack, are left out.
TItems MakeRewardItemSlots(int crystal, int coin, int heart, const std::vector<MyAvatarData::AssetAcquisition>& items);
TItems RewardsOfLevel(int level); // by the tables
}
