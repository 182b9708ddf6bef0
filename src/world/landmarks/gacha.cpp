#include "world/landmarks/gacha.h"
#include "core/events/world_event_manager.h"
#include "core/game/server_clock.h"
#include "engine/object/component_type.h"
#include "foundation/go_action.h"
#include "protocol/gacha.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "world/effects/level_lock.h"
#include "world/landmarks/field_props.h"
#include "world/traits/trait_time_trigger.h"

COMPONENT(Gacha, WatchfulProp)

void Gacha::Start() {
    WatchfulProp::Start();
    if (IdentifyFixedProp(*object, IdentifierType::Gacha))
        GetOrAdd<LevelLock>()->ShowUntil(Blueprint::PermitActionType::Gacha, {.height = 3.5f, .big = true});
}

void Gacha::OnDisable() {
    WatchfulProp::OnDisable();
    GetOrAdd<TraitTimeTrigger>()->StopAll();
}

void Gacha::Watch() {
    if (!DataManager::Instance().IsInMyTown()) return;
    RefreshOn(DataManager::Instance().MyAvatar->GachaUpdatedAt);
    RefreshOn(WorldEventManager::Instance().OnLevelUpAsObservable());
}

void Gacha::Refresh() {
    auto& data = DataManager::Instance();
    const bool isOpenAtHome = data.IsInMyTown() && IsOpenForOwner(Blueprint::PermitActionType::Gacha);
    auto gacha = isOpenAtHome ? data.MyAvatar->Gacha : nullptr;
    const bool isDue = gacha && gacha->NextFreeTicketAt < ServerClock->Now();
    ShowTipAndBird(Blueprint::TipIconType::LuckyWheel, isDue);
    auto trigger = GetOrAdd<TraitTimeTrigger>();
    trigger->StopAll();
    if (gacha && !isDue)
        trigger->Run(gacha->NextFreeTicketAt, GOAction<>::New(object)->OnLive([SELF] { ViewIsDirty = true; }));
}
