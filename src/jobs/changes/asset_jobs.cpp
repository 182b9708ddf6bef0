/*
 * Applies changes to the player's possessions in two steps: the models get the new values first,
 * then the HUD changes are queued under flight IDs. ApplyToModels is the first step for level,
 * money and items, and a flag in the arguments makes it skip gains that ApplyWithoutHUD has
 * already handled. Such gains pass through ApplyAssets or AcquireAssets later, which close the
 * basket and do the showing. Fame goes straight into the avatar data, while skills and guilds have
 * calls of their own.
 */
#include "jobs/changes/asset_jobs.h"
#include "core/jobs/change_job.h"
#include "features/main_hud/main_hud_widget.h"
#include "features/rankings/fame_effect_widget.h"
#include "features/rewards/asset_changeset_manager.h"
#include "jobs/avatar/skill_jobs.h"
#include "jobs/social/peer_jobs.h"
#include "protocol/achievement.h"
#include "protocol/avatar.h"
#include "protocol/change_list.h"
#include "protocol/list_search.h"
#include "protocol/lookup.h"
#include "requests/avatar/level_reward_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/changes/asset_basket_data.h"
#include "state/data_manager.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

namespace Jobs {
void ApplyToModels(const AssetArgs& assets) {
    // Without this check, gains applied earlier would be applied a second time when they are
    // finally shown, although the data may have moved on since. Fame, skills and guilds aren't
    // covered by the flag.
    if (assets.AreAppliedToModels) return;
    auto& queue = AssetChangesetManager::Instance();
    queue.ApplyLevel(assets.Level);
    queue.ApplyMoney(assets.Money);
    queue.ApplySilo(assets.Silos);
    queue.ApplyBarn(assets.Barns);
    queue.ApplyFurniture(assets.Furnitures);
    queue.ApplyTicket(assets.Tickets);
    queue.ApplyArtifact(assets.Artifacts);
    queue.ApplySpecialty(assets.Specialties);
    queue.ApplyClothBag(assets.ClothBags);
    queue.ApplyClosetCabinet(assets.ClothCabinets);
}

void ApplyWithoutHUD(Ref<AssetArgs> gains) {
    ApplyToModels(*gains);
    // Must follow the call above, which would otherwise return without applying anything.
    gains->AreAppliedToModels = true;
    gains->AssetBasket = OrNew(gains->AssetBasket); // while a basket is open, the HUD isn't set to the real values
    // The basket stays in the arguments, so the job that later shows these gains can close the
    // same one.
    AssetChangesetManager::Instance().OpenBasket(gains->AssetBasket);
}

Routine ApplyAssets(Ref<AssetArgs> assetArgs) {
    if (!assetArgs) co_return;
    auto& assets = *assetArgs;
    auto& queue = AssetChangesetManager::Instance();
    queue.CloseBasket(assets.AssetBasket);
    ApplyToModels(assets);
    ShowAvatarLevelChange(assets.Level, assets.ExpFxID);
    queue.EnqueueMoneyFX(assets.Money, assets.CoinFxID, assets.CrystalFxID, assets.HeartFxID);
    ApplyFameChange(assets.Fame);
    queue.EnqueueSiloFX(assets.Silos, assets.SiloFxID);
    queue.EnqueueBarnFX(assets.Barns, assets.BarnFxID);
    queue.EnqueueTicketFX(assets.Tickets, assets.TicketFxID);
    queue.EnqueueSpecialtyFX(assets.Specialties, assets.SpecialtyFxID);
    ApplySkillChange(assets.Skills);
    ApplyGuildChange(assets.Guilds, assets.GuildRace, assets.GuildExpFxID, assets.GuildRaceScoreFxID);
}

// Ignores AvatarLevelChangeReward, because the code that collects a level's reward already knows about it.
void ApplyAvatarLevelChange(List<Ref<Orvo::AvatarLevelChangeBase>> levelChanges, int64_t expFxID) {
    // The model must have the new level first, because ShowAvatarLevelChange works back from it to
    // the old one.
    AssetChangesetManager::Instance().ApplyLevel(levelChanges);
    ShowAvatarLevelChange(levelChanges, expFxID);
}

void ShowAvatarLevelChange(List<Ref<Orvo::AvatarLevelChangeBase>> levelChanges, int64_t expFxID) {
    if (!levelChanges) return;
    auto me = DataManager::Instance().MyAvatar;
    int levelBefore = me->Level;
    // The model already holds the new level, so the rises are subtracted again. At level 12, a
    // rise of 2 gives a starting level of 10. Without a rise the two stay equal, and no details
    // are sent.
    for (auto& rise : ChangesOfKind(levelChanges, &Orvo::AvatarLevelChangeBase::AvatarLevelChangeLevel))
        levelBefore -= rise->DeltaLevel;
    AssetChangesetManager::Instance().EnqueueLevelFX(levelBefore, levelChanges, expFxID);
    if (levelBefore != me->Level) SendOwnDetails();
    // The range starts at RewardLevel, not at levelBefore, and the call doesn't depend on a rise
    // in this list. Experience alone is enough to trigger it.
    if (DataManager::Instance().IsInMyTown()) NetworkHelper::SendLevelRewardCollect(me->RewardLevel, me->Level);
}

Routine ApplyAvatarMoneyChange(List<Ref<Orvo::AvatarMoneyChangeBase>> changes) {
    ApplyAvatarMoneyChange(changes, /*coinFxID=*/0, /*crystalFxID=*/0, /*heartFxID=*/0);
    co_return;
}
// ApplyAvatarMoneyChange is overloaded. The macro's static_cast to ChangeJob picks the version
// that takes just the list and returns a Routine.
CHANGE_JOB(AvatarMoneyChangeBase, ApplyAvatarMoneyChange)

void ApplyAvatarMoneyChange(
    List<Ref<Orvo::AvatarMoneyChangeBase>> changes, int64_t coinFxID, int64_t crystalFxID, int64_t heartFxID) {
    auto& queue = AssetChangesetManager::Instance();
    queue.ApplyMoney(changes);
    queue.EnqueueMoneyFX(changes, coinFxID, crystalFxID, heartFxID);
}

static void ShowNewFameGrade(int32_t oldFameRef) {
    // The screen may open later, so the old grade is captured by value. By then the avatar data
    // has the new grade.
    UIManager::Instance().OpenNowOrWhenFree([=] {
        WidgetManager::Instance().Show<FameEffectWidget>([=](auto screen) { screen->oldFameRef = oldFameRef; });
    });
    DataManager::Instance().MyAvatar->IsShowRankingNewIcon = true;
    MainHUDWidget::SetDirtyNewIcon();
}

void ApplyFameChange(List<Ref<Orvo::FameChangeBase>> fameChangeList) {
    auto me = DataManager::Instance().MyAvatar;
    for (auto& change : OrEmpty(fameChangeList)) {
        if (auto grade = change->FameChangeFame) {
            me->FamePoint = grade->NewFamePoint;
            me->FameRefID = grade->NewFameRef;
            // The data is updated before this, so the screen finds the new grade there. Going from
            // grade 3 to 4 opens the screen with 3 as the old grade, while 3 to 3 only updates the
            // points.
            if (grade->OldFameRef != grade->NewFameRef) ShowNewFameGrade(grade->OldFameRef);
        } else if (auto points = change->FameChangePoint)
            me->FamePoint = points->NewFamePoint;
    }
}

void ApplyStorageChange(
    List<Ref<Orvo::SiloChangeBase>> silos, List<Ref<Orvo::BarnChangeBase>> barns, int64_t storageFxID) {
    // Both lists wait for the same flight. For each, the data is updated before the HUD change is
    // queued.
    auto& queue = AssetChangesetManager::Instance();
    queue.ApplySilo(silos);
    queue.EnqueueSiloFX(silos, storageFxID);
    queue.ApplyBarn(barns);
    queue.EnqueueBarnFX(barns, storageFxID);
}

void ApplyGuildChange(List<Ref<Orvo::GuildChangeBase>> guild, List<Ref<Orvo::GuildRaceChangeBase>> guildRace,
    int64_t guildFxID, int64_t guildRaceFxID) {
    auto& queue = AssetChangesetManager::Instance();
    queue.EnqueueGuildFX(guild, guildFxID);
    queue.EnqueueGuildRaceFX(guildRace, guildRaceFxID);
}
}
