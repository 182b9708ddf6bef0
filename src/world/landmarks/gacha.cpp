/*
 * Shows the tip and bird on the capsule machine while a free ticket is due. Refresh runs on
 * changes to GachaUpdatedAt and at the time of the next free ticket, which it schedules itself.
 */
#include "world/landmarks/gacha.h"
#include "core/game/server_clock.h"
#include "engine/object/component_type.h"
#include "protocol/gacha.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "world/effects/level_lock.h"
#include "world/landmarks/field_props.h"

COMPONENT(Gacha, WatchfulProp)

void Gacha::Start() {
    WatchfulProp::Start();
    if (SetFixedPropIdentity(*object, IdentifierType::Gacha))
        GetOrAdd<LevelLock>()->ShowUntil(Blueprint::PermitActionType::Gacha, {.height = 3.5f, .big = true});
}

void Gacha::Watch() {
    if (!DataManager::Instance().IsInMyTown()) return;
    RefreshOn(DataManager::Instance().MyAvatar->GachaUpdatedAt);
}

void Gacha::Refresh() {
    auto& data = DataManager::Instance();
    const bool isOpenAtHome = data.IsInMyTown() && IsOwnerLevelHighEnough(Blueprint::PermitActionType::Gacha);
    // Null if the player is away from home, is below the level or has no gacha data. In these
    // cases there is no bird and nothing is scheduled.
    auto gacha = isOpenAtHome ? data.MyAvatar->Gacha : nullptr;
    const bool isDue = gacha && gacha->NextFreeTicketAt < ServerClock->Now();
    SetTipAndBirdVisible(Blueprint::TipIconType::LuckyWheel, isDue);
    // The ticket becomes due without any change to the data, so this refresh is needed for the
    // bird to appear on time.
    if (gacha) RefreshAt(gacha->NextFreeTicketAt);
}
