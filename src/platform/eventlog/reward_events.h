// Analytics events for rewards: achievements, attendance, missions, offers and mail.
#pragma once
#include "platform/eventlog/action_log.h"

namespace Analytics {
// The reference is tagged before the changes in args are handed over. Functions with a body in
// this header must stay inline, because several sources can include it and would otherwise define
// them twice at link time.
inline void OnAchievementRewardCollect(int32_t achievementRef, Ref<EventLogArgs> args) {
    ActionLog(Source::AchievementRewardCollect).Tag(Key::AchievementRef, achievementRef).OnEventLogArgs(args);
}
// The result is recorded as passed and none is filtered out, so the caller decides which outcomes
// reach the log.
inline void OnAdvertRewardCollect(int32_t advertRef, int32_t result, Ref<AssetArgs> assets) {
    ActionLog(Source::AdvertRewardCollect)
        .Record({{Key::AdvertRef, advertRef}, {Key::Result, result}})
        .OnAssetChanged(assets);
}
inline void OnAnimalCollect(Ref<EventLogArgs> args) { ActionLog(Source::AnimalCollect).OnEventLogArgs(args); }
// The code is tagged exactly as passed, without trimming or a change of case.
inline void OnCouponRewardCollect(std::string code, Ref<NonAssetArgs> nonAssets) {
    ActionLog(Source::CouponRewardCollect).Tag(Key::Code, code).OnNonAssetChanged(nonAssets);
}
// The tickets may be null; the bonus and the fame reference are recorded all the same.
void OnFameReward(int32_t fameRef, float diaBonusForPayment, List<Ref<Orvo::RewardItem>> tickets);

// ---- attendance
inline void OnAttendanceBasicAttend(Ref<EventLogArgs> args) {
    // No key is added to the attendance events. Source alone tells them apart here, so further
    // details have to arrive in args.
    ActionLog(Source::AttendanceBasicAttend).OnEventLogArgs(args);
}
inline void OnAttendanceBasicExtraAttend(Ref<EventLogArgs> args) {
    ActionLog(Source::AttendanceBasicExtraAttend).OnEventLogArgs(args);
}
inline void OnAttendanceComebackEventAttend(Ref<EventLogArgs> args) {
    ActionLog(Source::AttendanceComebackEventAttend).OnEventLogArgs(args);
}
// Attending and collecting the reward are separate events with separate Sources, so a caller that
// does both has two calls to make.
inline void OnAttendanceComebackEventReward(Ref<EventLogArgs> args) {
    ActionLog(Source::AttendanceComebackEventReward).OnEventLogArgs(args);
}
inline void OnAttendanceEventAttend(Ref<EventLogArgs> args) {
    ActionLog(Source::AttendanceEventAttend).OnEventLogArgs(args);
}
inline void OnAttendanceEventReward(Ref<EventLogArgs> args) {
    ActionLog(Source::AttendanceEventReward).OnEventLogArgs(args);
}
inline void OnAttendanceStarterAttend(Ref<EventLogArgs> args) {
    ActionLog(Source::AttendanceStarterAttend).OnEventLogArgs(args);
}
inline void OnAttendanceStarterReward(Ref<EventLogArgs> args) {
    ActionLog(Source::AttendanceStarterReward).OnEventLogArgs(args);
}

// ---- bingo and daily missions
inline void OnBingoBoxCompleted(int32_t boxNo, Blueprint::BingoAction action, int32_t goal) {
    // The goal goes under the general key Count: box 4 with a goal of 10 gives BoxNo 4 and Count
    // 10. No change arguments are taken, so Record ends the chain.
    ActionLog(Source::BingoBoxCompleted).Record({{Key::BoxNo, boxNo}, {Key::BingoAction, action}, {Key::Count, goal}});
}
inline void OnBingoBoxCollect(int32_t boxNo, Blueprint::BingoAction action, int32_t goal, Ref<AssetArgs> assets) {
    // These are the same three keys as in OnBingoBoxCompleted, so a completed box and its
    // collection can be matched; here they are tags that accompany the asset change.
    ActionLog(Source::BingoBoxCollect)
        .Tag(Key::BoxNo, boxNo)
        .Tag(Key::BingoAction, action)
        .Tag(Key::Count, goal)
        .OnAssetChanged(assets);
}
inline void OnBingoLineCollect(int32_t lineNo, Ref<AssetArgs> assets) {
    ActionLog(Source::BingoLineCollect).Tag(Key::LineNo, lineNo).OnAssetChanged(assets);
}
// The mission points are not a parameter but are read inside, so the moment of the call decides
// which number is logged.
void OnDailyMissionLineRewardCollect(int32_t lineRef, Ref<AssetArgs> assets);
inline void OnDailyMissionStepRewardCollect(int32_t stepRef, Ref<AssetArgs> assets) {
    ActionLog(Source::DailyMissionStepRewardCollect).Tag(Key::DailyMissionStepRef, stepRef).OnAssetChanged(assets);
}
inline void OnDailyMissionAction(Blueprint::DailyMissionAction action, Ref<NonAssetArgs> nonAssets) {
    ActionLog(Source::DailyMissionAction).Tag(Key::Action, action).OnNonAssetChanged(nonAssets);
}

// ---- offers
inline void OnChanceShopOpen(int32_t chanceShopRef) {
    // The chance shop's reference goes under SaleItemRef, the key that OnChanceShopBuy uses too.
    ActionLog(Source::ChanceShopOpen).Record({{Key::SaleItemRef, chanceShopRef}});
}
inline void OnChanceShopBuy(int32_t saleItemRef, Ref<EventLogArgs> args) {
    ActionLog(Source::ChanceShopBuy).Tag(Key::SaleItemRef, saleItemRef).OnEventLogArgs(args);
}

// ---- mail
inline void OnMailRead(Ref<EventLogArgs> args) { ActionLog(Source::MailRead).OnEventLogArgs(args); }
// Source keeps this apart from OnMailRead. Neither adds a key to say which mail was read, so that
// must come from args.
inline void OnSocialMailRead(Ref<EventLogArgs> args) { ActionLog(Source::SocialMailRead).OnEventLogArgs(args); }

// ---- events with goals
inline void OnGoalAchieveEventRewardCollect(int32_t goalAchieveEventRef, int32_t step, Ref<EventLogArgs> args) {
    ActionLog(Source::GoalAchieveEventRewardCollect)
        .Tag(Key::GoalAchieveEventRef, goalAchieveEventRef)
        .Tag(Key::Step, step)
        .OnEventLogArgs(args);
}
// eventID is logged as MoneyAchieveEventRef and stepNo as Step. Both go through Record, not
// through Tag as in OnGoalAchieveEventRewardCollect.
inline void OnMoneyAchieveEventRewardCollect(int32_t eventID, int32_t stepNo, Ref<EventLogArgs> args) {
    ActionLog(Source::MoneyAchieveEventRewardCollect)
        .Record({{Key::MoneyAchieveEventRef, eventID}, {Key::Step, stepNo}})
        .OnEventLogArgs(args);
}
// The world action events share the key EventRef; goal, ranking, step and supply are told apart by
// Source.
inline void OnWorldActionEventGoalRewardCollect(int32_t eventRef, Ref<EventLogArgs> args) {
    ActionLog(Source::WorldActionEventGoalRewardCollect).Tag(Key::EventRef, eventRef).OnEventLogArgs(args);
}
// The rank is logged as passed, with no check of its range.
inline void OnWorldActionEventRankingRewardCollect(int32_t eventRef, int32_t rank, Ref<EventLogArgs> args) {
    ActionLog(Source::WorldActionEventRankingRewardCollect)
        .Tag(Key::EventRef, eventRef)
        .Tag(Key::Rank, rank)
        .OnEventLogArgs(args);
}
inline void OnWorldActionEventStepRewardCollect(int32_t eventRef, int32_t step, Ref<EventLogArgs> args) {
    ActionLog(Source::WorldActionEventStepRewardCollect)
        .Tag(Key::EventRef, eventRef)
        .Tag(Key::Step, step)
        .OnEventLogArgs(args);
}
// This takes AssetArgs where the world action rewards above take EventLogArgs, so the chain ends
// in OnAssetChanged.
inline void OnWorldActionEventStuffSupply(int32_t eventRef, Ref<AssetArgs> assets) {
    ActionLog(Source::WorldActionEventStuffSupply).Tag(Key::EventRef, eventRef).OnAssetChanged(assets);
}

// ---- draws and boxes
inline void OnGachaFreeTicketCollect(Ref<AssetArgs> assets) {
    ActionLog(Source::GachaFreeTicketCollect).OnAssetChanged(assets);
}
inline void OnGachaPick(Ref<EventLogArgs> args) { ActionLog(Source::GachaPick).OnEventLogArgs(args); }
// The ticket is named here but not in OnRandomBoxRewardCollect, which leaves such details to args.
inline void OnRandomBoxOpen(int32_t ticketRef, Ref<AssetArgs> assets) {
    ActionLog(Source::RandomBoxOpen).Tag(Key::TicketRef, ticketRef).OnAssetChanged(assets);
}
inline void OnRandomBoxRewardCollect(Ref<EventLogArgs> args) {
    ActionLog(Source::RandomBoxRewardCollect).OnEventLogArgs(args);
}
inline void OnTreasureBoxCollect(int32_t treasureBoxRef, Ref<AssetArgs> assets) {
    ActionLog(Source::TreasureBoxCollect).Tag(Key::TreasureBoxRef, treasureBoxRef).OnAssetChanged(assets);
}
// Opening takes no change arguments, so the reference is recorded alone. OnTreasureBoxCollect
// hands over the assets under the same key.
inline void OnTreasureBoxOpen(int32_t treasureBoxRef) {
    ActionLog(Source::TreasureBoxOpen).Record({{Key::TreasureBoxRef, treasureBoxRef}});
}

// ---- rankings, collections and gifts
inline void OnFurnitureCollectionReward(int32_t collectionRef, Ref<AssetArgs> assets) {
    // Clothes use CollectionRef as well, in OnClothCollectionRewardCollect, so the number has a
    // meaning only together with Source.
    ActionLog(Source::FurnitureCollectionRewardCollect).Tag(Key::CollectionRef, collectionRef).OnAssetChanged(assets);
}
inline void OnNotificationGiftCollect(std::string rewardID, std::string result, Ref<NonAssetArgs> nonAssets) {
    // RewardID goes both into the record and into a tag, while Result is in the record alone. Keep
    // the two RewardID values equal.
    ActionLog(Source::NotificationGiftCollect)
        .Record({{Key::RewardID, rewardID}, {Key::Result, result}})
        .Tag(Key::RewardID, rewardID)
        .OnNonAssetChanged(nonAssets);
}
inline void OnRankingGuildRewardCollect(
    int64_t guildID, int64_t turnID, Blueprint::GuildRankingCategory category, Ref<EventLogArgs> args) {
    ActionLog(Source::RankingGuildRewardCollect)
        .Tag(Key::GuildID, guildID)
        .Tag(Key::TurnID, turnID)
        .Tag(Key::Category, category)
        .OnEventLogArgs(args);
}
// Category holds a RankingCategory here but a GuildRankingCategory in OnRankingGuildRewardCollect,
// so it must be read together with Source.
inline void OnRankingRewardCollect(Blueprint::RankingCategory category, Ref<EventLogArgs> args) {
    ActionLog(Source::RankingRewardCollect).Tag(Key::Category, category).OnEventLogArgs(args);
}
}
