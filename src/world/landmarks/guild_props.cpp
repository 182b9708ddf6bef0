#include "world/landmarks/guild_props.h"
#include "core/events/world_event_manager.h"
#include "engine/object/component_type.h"
#include "state/data_manager.h"
#include "state/town/town_data.h"
#include "world/effects/level_lock.h"
#include "world/landmarks/field_props.h"

COMPONENT(GuildBuilding, WatchfulProp, (kind))
COMPONENT(GuildNotice, Component)

using Blueprint::PermitActionType;

void GuildBuilding::Start() {
    WatchfulProp::Start();
    IdentifyFixedProp(*object, kind);
}

void GuildBuilding::Watch() { RefreshOn(WorldEventManager::Instance().OnLevelUpAsObservable()); }

// The padlock promises nothing before the road is open.
void GuildBuilding::Refresh() {
    bool isWhole = DataManager::Instance().Town->IsNpcTown() || IsOpen(PermitActionType::Guild);
    broken->SetActive(!isWhole);
    unbroken->SetActive(isWhole);
    if (IsOpen(PermitActionType::RailroadCrossing))
        GetOrAdd<LevelLock>()->ShowUntil(PermitActionType::Guild, {.height = 5.5f, .big = true});
}

void GuildNotice::Start() {
    Component::Start();
    IdentifyFixedProp(*object, IdentifierType::GuildNotice);
}
