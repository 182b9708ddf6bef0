/*
 * Blocks an action once the player's points reach a limit that the table sets for it; an action
 * without a row is never blocked.
 */
#include "state/avatar/penalties.h"
#include "protocol/login.h"
#include "protocol/lookup.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"

bool Penalties::IsPenaltyBlock(Blueprint::PenaltyLimitActionType action) {
    int32_t points = DataManager::Instance().MyAvatar->PenaltyPoint;
    return bool(
        FindRow<Blueprint::PenaltyLimit>([=](auto& limit) { return limit.Action == action && points >= limit.Limit; }));
}
