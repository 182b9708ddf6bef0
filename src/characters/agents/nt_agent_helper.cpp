#include "characters/agents/nt_agent_helper.h"
#include "characters/base/character_base.h"
#include "characters/movement/spawn_points.h"
#include "characters/presence/avatar_manager.h"

Vec3 NTAgentHelper::GetPosNearPlayer(float distance) {
    auto player = AvatarManager::Instance().GetPlayerCharacter();
    auto spot = SceneHelper::FindEmptyPositionAroundActor(player, distance, /*searchRadius=*/4);
    return {spot.position.x, spot.height, spot.position.y};
}
