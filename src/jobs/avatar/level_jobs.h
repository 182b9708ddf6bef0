// What a new level shows, and opens in the town.
#pragma once
#include "engine/routine/routine.h"
#include "state/avatar/my_avatar_data.h"

namespace Jobs {
using Acquired = std::vector<MyAvatarData::AssetAcquisition>;

// For JobHelper::PushUI: shows the level with its rewards. When the player has closed that, it opens what the level
// permits, and the character cheers.
Routine LevelUp(int level, int coin, int crystal, int heart, Acquired acquiredItems, Acquired acquiredArtifacts,
    Acquired acquiredTickets);

void UpdateRailroadCrossing(); // with the land behind it, and how far the camera may go

// For a guest, once he is free: what the level of the town's owner permits opens for him, too.
void ShowRiseOfHost(int levelBefore);
}
