#pragma once
#include "engine/routine/routine.h"
#include "state/avatar/my_avatar_data.h"

// Jobs for JobHelper::PushUI.
namespace UIJobs {
using Acquired = std::vector<MyAvatarData::AssetAcquisition>;

// Shows the level with its rewards. When the player has closed that, it opens what the level permits, and the
// character cheers.
Routine LevelUp(int level, int coin, int crystal, int heart, Acquired acquiredItems, Acquired acquiredArtifacts,
    Acquired acquiredTickets);
}
