/*
 * Collects the rewards of achievements and of events with several steps, and buys the item that a
 * goal item event needs. The success handlers queue the assets, the mail, the new progress and a
 * log entry. For a purchase and for money events, the progress follows the assets, and for the
 * others it comes first. Results which mean that the request has already been fulfilled are
 * ignored, so a second tap causes no warning.
 */
#include "requests/events/goal_requests.h"
#include "core/locale/string_util.h"
#include "platform/eventlog/reward_events.h"
#include "platform/eventlog/shop_events.h"
#include "platform/publisher/zentro_adapter.h"
#include "protocol/achievement.h"
#include "protocol/event.h"
#include "protocol/goal_event.h"
#include "requests/events/event_rewards.h"

namespace NetworkHelper {
using namespace Orvo;

// `store` isn't sent. It tells the handler for a full storage which one the reward would go to.
Ref<NetMessageContext> SendAchievementRewardCollect(
    int achievementRef, int groupRef, Blueprint::StuffType store, Vec2 from) {
    auto req = New<AchievementRewardCollectReq>();
    req->AchievementRef = achievementRef;
    req->GroupRef = groupRef;
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->AchievementChangeList);
        // The assets are listed here because AcquireEventRewards doesn't pass on a
        // LevelChangeList, and an achievement can change the level.
        jobs.AcquireAssets(FromScreen(from), ack->LevelChangeList, ack->MoneyChangeList, ack->SiloChangeList,
            ack->BarnChangeList, ack->ClothBagChangeList, ack->FurnitureChangeList, ack->TicketChangeList,
            ack->ArtifactChangeList);
        jobs.ApplyNonAssets(ack->MailChangeList)->MailFxStartAt = Vec2{0, 0};
        Push([=] { ZentroAdapter::TraceAchievement(achievementRef); });
        jobs.Log(Analytics::OnAchievementRewardCollect, achievementRef);
    };
    // A full storage and a full clothes bag are separate results: the first gets the handler made
    // for `store`, the second a plain alert.
    return Send<AchievementRewardCollectAck>(req, onSuccess)
        .OnResult(AchievementResult::OverflowStuff, StorageFullHandler(store))
        .AlertProhibition(AchievementResult::OverflowClothBag, "Alert_OverflowClothBag")
        .Ignore(AchievementResult::BadAchievementRefMatch) // the reward has just been collected
        .Ignore(AchievementResult::BadState);              // the same, and it was the last step
}

// ---- events with several steps

Ref<NetMessageContext> SendMoneyAchieveEventRewardCollect(int eventId, int16_t step, Vec2 from) {
    // `step` names the reward to collect. After a success the server no longer accepts the same
    // step, which is why BadStep can be ignored below.
    auto req = New<MoneyAchieveEventRewardCollectReq>();
    req->MoneyAchieveEventRef = eventId;
    req->Step = step;
    return Send<MoneyAchieveEventRewardCollectAck>(req, [=](auto ack, auto& jobs) {
        AcquireEventRewards(ack, jobs, from);
        jobs.ApplyNonAssets(ack->MailChangeList)->MailFxStartAt = from;
        jobs.ApplyChanges(ack->MoneyAchieveEventChangeList);
        jobs.Log(Analytics::OnMoneyAchieveEventRewardCollect, eventId, step);
    }).Ignore(MoneyAchieveEventResult::BadStep); // the reward has just been collected
}

Ref<NetMessageContext> SendGoalAchieveEventRewardCollect(int eventId, int16_t step, Vec2 from) {
    auto req = New<GoalAchieveEventRewardCollectReq>();
    req->GoalAchieveEventRef = eventId;
    req->Step = step;
    return Send<GoalAchieveEventRewardCollectAck>(req, [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->GoalAchieveEventChangeList);
        AcquireEventRewards(ack, jobs, from);
        // The daily missions go along in the same call. The starting point concerns the mail
        // alone.
        jobs.ApplyNonAssets(ack->MailChangeList, ack->DailyMissionChangeList)->MailFxStartAt = from;
        jobs.Log(Analytics::OnGoalAchieveEventRewardCollect, eventId, step);
    }).Ignore(GoalAchieveEventResult::BadStep); // the reward has just been collected
}

// `retry` isn't sent either. It only decides whether the player gets a message at the end.
Ref<NetMessageContext> SendGoalItemEventBuy(int saleItemRef, bool retry) {
    auto req = New<GoalItemEventBuyReq>();
    req->SaleItemRef = saleItemRef;
    auto onSuccess = [=](auto ack, auto& jobs) {
        // A purchase has no starting point from the caller, so the items fly from the centre.
        jobs.AcquireAssets(FromCentre(), ack->MoneyChangeList, ack->SiloChangeList, ack->BarnChangeList,
            ack->ClothBagChangeList, ack->FurnitureChangeList, ack->TicketChangeList, ack->ArtifactChangeList);
        jobs.ApplyNonAssets(ack->MailChangeList)->MailFxStartAt = Vec2{0, 0};
        jobs.ApplyChanges(ack->GoalItemEventChangeList, ack->MoneyAchieveEventChangeList);
        jobs.Log(Analytics::OnGoalItemEventBuy, saleItemRef);
        // Queued last, so the message that the repeated payment has succeeded comes after the jobs
        // that hand over the items.
        if (retry) Push(Jobs::ErrorMessage(StringUtil::GetUIString("Alert_PaymentRetrySuccess"), nullptr));
    };
    return Send<GoalItemEventBuyAck>(req, onSuccess)
        .Ignore(GoalItemEventResult::AlreadyBuyGoalItemEvent); // it has just been bought
}

// Identified by the item that was bought, as in SendGoalItemEventBuy, and not by the number of an
// event.
Ref<NetMessageContext> SendGoalItemEventRewardCollect(int saleItemRef, int16_t step, Vec2 from) {
    auto req = New<GoalItemEventRewardCollectReq>();
    req->SaleItemRef = saleItemRef;
    req->Step = step;
    return Send<GoalItemEventRewardCollectAck>(req, [=](auto ack, auto& jobs) {
        // Queued before the rewards, so the step already counts as collected when they start to
        // fly.
        jobs.ApplyChanges(ack->GoalItemEventChangeList);
        AcquireEventRewards(ack, jobs, from);
        jobs.ApplyNonAssets(ack->MailChangeList)->MailFxStartAt = from;
        jobs.Log(Analytics::OnGoalItemEventRewardCollect, saleItemRef, step);
    }).Ignore(GoalItemEventResult::BadStep); // the reward has just been collected
}
}
