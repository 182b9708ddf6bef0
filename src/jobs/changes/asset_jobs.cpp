#include "jobs/changes/asset_jobs.h"
#include "features/main_hud/main_hud_widget.h"
#include "features/rankings/fame_effect_widget.h"
#include "features/rewards/asset_changeset_manager.h"
#include "jobs/avatar/skill_jobs.h"
#include "jobs/changes/change_job.h"
#include "protocol/achievement.h"
#include "protocol/list_search.h"
#include "requests/avatar/level_reward_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

namespace Jobs {
Routine ApplyAssets(Ref<AssetArgs> assetArgs) {
    if (!assetArgs) co_return;
    auto& assets = *assetArgs;
    auto& queue = AssetChangesetManager::Instance();
    queue.CloseBasket(assets.AssetBasket);
    ApplyAvatarLevelChange(assets.Level, assets.ExpFxID);
    ApplyAvatarMoneyChange(assets.Money, assets.CoinFxID, assets.CrystalFxID, assets.HeartFxID);
    ApplyFameChange(assets.Fame);
    ApplyStorageChange(assets.Silos, nullptr, assets.SiloFxID);
    ApplyStorageChange(nullptr, assets.Barns, assets.BarnFxID);
    queue.ApplyFurniture(assets.Furnitures);
    queue.ApplyTicket(assets.Tickets);
    queue.EnqueueTicketFX(assets.Tickets, assets.TicketFxID);
    queue.ApplyArtifact(assets.Artifacts);
    queue.ApplySpecialty(assets.Specialties);
    queue.EnqueueSpecialtyFX(assets.Specialties, assets.SpecialtyFxID);
    queue.ApplyClothBag(assets.ClothBags);
    queue.ApplyClosetCabinet(assets.ClothCabinets);
    ApplySkillChange(assets.Skills);
    ApplyGuildChange(assets.Guilds, assets.GuildRace, assets.GuildExpFxID, assets.GuildRaceScoreFxID);
}

void ApplyAvatarLevelChange(List<Ref<Orvo::AvatarLevelChangeBase>> levelChanges, int64_t expFxID) {
    if (!levelChanges) return;
    auto me = DataManager::Instance().MyAvatar;
    auto& queue = AssetChangesetManager::Instance();
    int levelBefore = me->Level;
    queue.ApplyLevel(levelChanges);
    queue.EnqueueLevelFX(levelBefore, levelChanges, expFxID);
    if (DataManager::Instance().IsInMyTown()) NetworkHelper::SendLevelRewardCollect(me->RewardLevel, me->Level);
}

Routine ApplyAvatarMoneyChange(List<Ref<Orvo::AvatarMoneyChangeBase>> changes) {
    ApplyAvatarMoneyChange(changes, /*coinFxID=*/0, /*crystalFxID=*/0, /*heartFxID=*/0);
    co_return;
}
CHANGE_JOB(AvatarMoneyChangeBase, ApplyAvatarMoneyChange)

void ApplyAvatarMoneyChange(
    List<Ref<Orvo::AvatarMoneyChangeBase>> changes, int64_t coinFxID, int64_t crystalFxID, int64_t heartFxID) {
    auto& queue = AssetChangesetManager::Instance();
    queue.ApplyMoney(changes);
    queue.EnqueueMoneyFX(changes, coinFxID, crystalFxID, heartFxID);
}

static void ShowNewFameGrade(int32_t oldFameRef) {
    UIManager::Instance().OpenForAnswer([=] {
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
            if (grade->OldFameRef != grade->NewFameRef) ShowNewFameGrade(grade->OldFameRef);
        } else if (auto points = change->FameChangePoint)
            me->FamePoint = points->NewFamePoint;
    }
}

void ApplyStorageChange(
    List<Ref<Orvo::SiloChangeBase>> silos, List<Ref<Orvo::BarnChangeBase>> barns, int64_t storageFxID) {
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
