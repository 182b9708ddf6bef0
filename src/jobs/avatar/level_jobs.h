// Jobs for new levels: they show the rewards, and unlock what the level permits in the town.
#pragma once
#include "engine/routine/routine.h"
#include "state/avatar/my_avatar_data.h"

namespace Jobs {
using Acquired = std::vector<MyAvatarData::AssetAcquisition>;

// Pass this job to JobHelper::PushUI. It shows the new level with its rewards. When the player closes that screen, it
// unlocks what the level permits, and the character cheers.
Routine LevelUp(int level, int coin, int crystal, int heart, Acquired acquiredItems, Acquired acquiredArtifacts,
    Acquired acquiredTickets);

void UpdateRailroadCrossing(); // also updates the land behind it and the camera's limits

// Shows a guest what the new level of the town's owner has unlocked. Waits until the guest isn't busy.
void ApplyOwnerLevelUp(int levelBefore);
}
