/*
 * Switches the guild's buildings and the race's landing port between their closed and open models,
 * and shows the tip of the race. The models depend on the town and its owner's level and are set
 * in Refresh. The tip depends on the player's race, so Update compares it in each active frame
 * with shownTip, and calls the icon manager only if they differ.
 */
#include "world/landmarks/guild_props.h"
#include "core/game/game_manager.h"
#include "engine/object/component_type.h"
#include "protocol/constant.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/guild/avatar_guild_race_order_data.h"
#include "state/guild/guild_race_data.h"
#include "state/town/town_data.h"
#include "world/effects/level_lock.h"
#include "world/effects/tip_icon_manager.h"
#include "world/landmarks/field_props.h"

COMPONENT(GuildBuilding, WatchfulProp, (kind))
COMPONENT(GuildNotice, Component)
COMPONENT(GuildRaceLandingPort, WatchfulProp)

using Blueprint::PermitActionType;

void GuildBuilding::Start() {
    WatchfulProp::Start();
    SetFixedPropIdentity(*object, kind);
}

void GuildBuilding::Refresh() {
    // An NPC's town shows the whole building at any level. Exactly one of the two models is
    // active.
    bool isWhole = DataManager::Instance().Town->IsNpcTown() || IsOwnerLevelHighEnough(PermitActionType::Guild);
    broken->SetActive(!isWhole);
    unbroken->SetActive(isWhole);
    GetOrAdd<LevelLock>()->ShowUntilLevel(
        PadlockLevelBeyondCrossing(PermitActionType::Guild), {.height = 2.5f, .big = true, .everywhere = true});
}

void GuildNotice::Start() {
    Component::Start();
    SetFixedPropIdentity(*object, IdentifierType::GuildNotice);
}

// ---- the race

void GuildRaceLandingPort::Start() {
    WatchfulProp::Start();
    SetFixedPropIdentity(*object, IdentifierType::GuildRaceLandingPort);
}

void GuildRaceLandingPort::Watch() {
    // If the icon was removed elsewhere, shownTip must be forgotten. Otherwise Update would find
    // the tip unchanged and wouldn't show it again.
    if (shownTip && !TipIconManager::Instance().Tips.at(*shownTip).Active) shownTip.reset(); // removed with its town
}

void GuildRaceLandingPort::Refresh() {
    // Unlike the guild's buildings, the port stays locked in an NPC's town. It opens with the
    // permit for the guild's puzzle.
    const bool isOpen =
        !DataManager::Instance().Town->IsNpcTown() && IsOwnerLevelHighEnough(PermitActionType::GuildPuzzle);
    lockPort->SetActive(!isOpen);
    unlockPort->SetActive(isOpen);
}

static std::optional<Blueprint::TipIconType> TipOfRace() {
    auto& data = DataManager::Instance();
    if (!data.IsInMyTown()) return std::nullopt;
    // The reward comes first: a player with both a reward and an accepted order sees only the
    // reward's tip.
    if (data.MyAvatar->GuildRace->IsEnableRaceReward()) return Blueprint::TipIconType::GuildRaceReward;
    bool hasTask = data.MyAvatar->AvatarGuildRaceOrder->IsExistAcceptTaskOrder();
    if (hasTask && !data.MyAvatar->GuildRace->IsExpiredRace()) return Blueprint::TipIconType::GuildRace;
    return std::nullopt;
}

void GuildRaceLandingPort::Update() {
    WatchfulProp::Update();
    // While the town isn't active, shownTip stays as it is, and the next active frame makes up for
    // the difference.
    if (!GameManager->IsTownActive()) return;
    auto tip = TipOfRace();
    if (tip == shownTip) return;
    // When GuildRace gives way to GuildRaceReward, the old icon is hidden before the new one is
    // shown. Either side may be empty, so both are checked.
    if (shownTip) TipIconManager::Instance().Hide(*shownTip);
    if (tip) TipIconManager::Instance().Show(*tip, object);
    shownTip = tip;
}
