/*
 * Implements jobs, network requests and flight effects by adding a short text to Told instead of
 * doing the work. The jobs return the routine made by Tell, while the NetworkHelper and Fly
 * functions add their text directly. All share Told, which must be set before any of them runs,
 * and the order of its entries is the order in which the bodies ran.
 */
#include "stand_ins/stand_ins.h"
#include "characters/attachments/character_widget_holder.h"
#include "characters/dialogs/bubble_widget.h"
#include "core/game/game_manager.h"
#include "engine/object/component_type.h"
#include "engine/object/scene.h"
#include "features/main_hud/asset_changeset_manager.h"
#include "features/production/crop_seed_confirm_widget.h"
#include "features/shops/crystal_payment_widget.h"
#include "features/social/account_select_widget.h"
#include "features/social/social_info_widget.h"
#include "jobs/asset_jobs.h"
#include "jobs/login_jobs.h"
#include "jobs/pond_fishing_jobs.h"
#include "jobs/progress_jobs.h"
#include "jobs/warning_jobs.h"
#include "net/login_contexts.h"
#include "protocol/mail.h"
#include "requests/level_reward_requests.h"
#include "requests/pond_fishing_requests.h"
#include "ui/framework/tooltips.h"
#include "world/objects/physical_object.h"
#include "world/objects/ui_prop_profile.h"

COMPONENT(AccountSelectWidget, PopupBaseType1)
COMPONENT(BubbleWidget, WidgetBase)
COMPONENT(CharacterWidgetHolder, Component)
COMPONENT(CropSeedConfirmWidget, PopupBaseType1)
COMPONENT(CrystalPaymentWidget, PopupBaseType1)
COMPONENT(SocialInfoWidget, PopupBaseType1)
COMPONENT(TooltipPropAction, WidgetBase)
COMPONENT(TooltipStorageItem, WidgetBase)
COMPONENT(UIPropProfile, Component)

static Routine Tell(std::string s) {
    // `s` is taken by value because a coroutine keeps copies of its parameters. A reference to the
    // caller's temporary string could dangle if the routine ran or resumed later.
    Told->Add(s);
    co_return;
}

// Not a coroutine itself: the ID is turned into text at the call, while the entry is added when
// Tell's body runs.
Routine Jobs::VisitBuildingJob(InstanceID id, bool, Ref<WarpContext>) { return Tell("visit " + id.ToString()); }

Routine Jobs::VisitHouseJob(bool, Ref<WarpContext>) { return Tell("visit house"); }

Routine Jobs::LeaveBuildingJob(Ref<WarpContext>) { return Tell("leave building"); }

Routine Jobs::LeaveHouseJob(Ref<WarpContext>) { return Tell("leave house"); }

Routine Jobs::ApplyPondFishingActionCue() { return Tell("pond cue"); }

void NetworkHelper::SendPondFishingContestRewardInfo() { Told->Add("pond rewards"); }

void NetworkHelper::SendLevelRewardCollect(int oldLevel, int newLevel) {
    // Levels 3 and 5 give "level rewards 3 to 5".
    Told->Add("level rewards " + std::to_string(oldLevel) + " to " + std::to_string(newLevel));
}

// The arguments aren't looked at, so the entry is the same whatever they contain, even if the
// reference is null.
Routine Jobs::ApplyAssets(Ref<AssetArgs>) { return Tell("assets"); }

Routine Jobs::AcquireAssets(Vec3, Ref<AssetArgs>, bool) { return Tell("acquired assets"); }

Routine Jobs::AcquireAssetsInField(Vec3, float, Ref<AssetArgs>, bool rare) {
    // Of the parameters, only `rare` affects the entry.
    return Tell(rare ? "rare field assets" : "field assets");
}

Routine Jobs::ApplyNonAssets(Ref<NonAssetArgs>) { return Tell("non-assets"); }

// As in the other jobs that take a list of changes, the list isn't read: an empty one is told too,
// and several changes make one entry.
Routine Jobs::ApplyAvatarMoneyChange(List<Ref<Orvo::AvatarMoneyChangeBase>>) { return Tell("money"); }

Routine Jobs::ApplyAchievementChange(List<Ref<Orvo::AchievementChangeBase>>) { return Tell("achievement"); }

Routine Jobs::ApplyBingoChange(List<Ref<Orvo::BingoChangeBase>>) { return Tell("bingo"); }

Routine Jobs::ApplyGoalItemEventChange(List<Ref<Orvo::GoalItemEventChangeBase>>) { return Tell("goal item"); }

Routine Jobs::ApplyGoalAchieveEventChange(List<Ref<Orvo::GoalAchieveEventChangeBase>>) { return Tell("goal achieve"); }

Routine Jobs::ApplyGuildRaceOrderChanges(List<Ref<Orvo::GuildRaceOrderChangeBase>>, bool) { return Tell("guild race"); }

Routine Jobs::ApplyMoneyAchieveEventChanges(List<Ref<Orvo::MoneyAchieveEventChangeBase>>) {
    return Tell("money achieve");
}

Routine Jobs::ApplyPenaltyChange(List<Ref<Orvo::PenaltyChangeBase>>) { return Tell("penalty"); }

Routine Jobs::ApplyWorldActionEventChanges(List<Ref<Orvo::WorldActionEventChangeBase>>) { return Tell("world action"); }

int64_t AssetChangesetManager::Fly(const char* what, int count) {
    Told->Add(std::string("flight ") + what + " " + std::to_string(count));
    // Incremented before it is returned, so each call gets a new ID, one higher than the last.
    return ++lastFxID;
}

// Reads the count from the item, which must not be null. The ID is dropped, but lastFxID still
// advances.
void AssetChangesetManager::Fly(const char* what, Ref<Orvo::RewardItem> item) { Fly(what, item->Count); }
