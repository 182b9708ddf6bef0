/*
 * Requests rewards for adverts, codes, notifications and market reviews, and applies what the
 * responses grant. Advert rewards are paid out directly from the centre of the screen, while
 * coupons, notification gifts and reward codes only change the mail list. Notification gifts and
 * reward codes use the same request type but differ after the response: the first updates the
 * local record of tried gifts, the second reports the result to the publisher's adapter.
 */
#include "requests/social/gift_requests.h"
#include "foundation/log/log_channels.h"
#include "platform/eventlog/change_events.h"
#include "platform/eventlog/reward_events.h"
#include "platform/publisher/zentro_adapter.h"
#include "protocol/chat.h"
#include "protocol/event.h"
#include "protocol/login.h"
#include "protocol/mail.h"
#include "requests/request_helper.h"
#include "state/data_manager.h"
#include "state/session/player_local_data.h"

namespace NetworkHelper {
using namespace Orvo;

// ---- adverts

template<class Req> static Ref<Req> NewAdvertRequest(int32_t advertRef) {
    auto req = New<Req>();
    req->AdvertRef = advertRef;
    return req;
}

// All three advert requests log the same event, and this flag is what differs in it. An abandoned
// advert and one that failed to show both count as NotWatched, so the event alone can't tell them
// apart.
static constexpr int Watched = 1, NotWatched = 0; // for analytics

void SendAdvertRewardCollect(int32_t advertRef) {
    Send<AdvertRewardCollectAck>(NewAdvertRequest<AdvertRewardCollectReq>(advertRef), [=](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromCentre(), ack->MoneyChangeList, ack->TicketChangeList);
        jobs.ApplyChanges(ack->AdvertChangeList);
        jobs.Log(Analytics::OnAdvertRewardCollect, advertRef, Watched);
    });
}

void SendAdvertAbandon(int32_t advertRef) {
    // No asset list is read here: abandoning an advert updates its state but pays nothing.
    Send<AdvertAbandonAck>(NewAdvertRequest<AdvertAbandonReq>(advertRef), [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->AdvertChangeList);
        jobs.Log(Analytics::OnAdvertRewardCollect, advertRef, NotWatched);
    });
}

void SendAdvertFailRewardCollect(int32_t advertRef) {
    auto req = NewAdvertRequest<AdvertFailRewardCollectReq>(advertRef);
    Send<AdvertFailRewardCollectAck>(req, [=](auto ack, auto& jobs) {
        // A failed advert still pays, but only from the money list; the tickets of
        // SendAdvertRewardCollect have no counterpart here.
        jobs.AcquireAssets(FromCentre(), ack->MoneyChangeList);
        jobs.ApplyChanges(ack->AdvertChangeList);
        jobs.Log(Analytics::OnAdvertRewardCollect, advertRef, NotWatched);
    });
}

// ---- gifts

Ref<NetMessageContext> SendCouponRewardCollect(std::string code) {
    auto req = New<CouponRewardCollectReq>();
    req->Code = code;
    auto onSuccess = [=](auto ack, auto& jobs) {
        // The start point is set on the object that ApplyNonAssets returns, so this has to stay
        // chained to that call.
        jobs.ApplyNonAssets(ack->MailChangeList)->MailFxStartAt = Vec2{0, 0};
        jobs.Log(Analytics::OnCouponRewardCollect, code);
    };
    return Send<CouponRewardCollectAck>(req, onSuccess)
        .AlertProhibition(CouponResult::BadCode, "Coupon_Alert_BadCode")
        .AlertProhibition(CouponResult::ExpiredCode, "Coupon_Alert_ExpiredCode")
        .AlertProhibition(CouponResult::AlreadyRewardedPack, "Coupon_Alert_AlreadyReward")
        .AlertProhibition(CouponResult::UnderflowRemainCount, "Coupon_Alert_Underflow");
}

// Both outcomes of SendNotificationReward call this, so a refused gift is recorded just like a
// collected one. The two writes share one Push to keep the pending ID and the last ID in step.
static void MarkPushGiftAsTried(const std::string& giftID) {
    Push([giftID] {
        auto local = DataManager::Instance().Local;
        local->Set(PlayerLocalData::Key::PushReward_ID, "");
        local->Set(PlayerLocalData::Key::PushReward_Last_ID, giftID);
    });
}

void SendNotificationReward(std::string giftID) {
    auto req = New<NotificationGiftCollectReq>();
    req->NotificationGiftId = giftID;
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyNonAssets(ack->MailChangeList)->MailFxStartAt = Vec2{0, 0};
        MarkPushGiftAsTried(giftID);
        jobs.Log(Analytics::OnNotificationGiftCollect, giftID, ResultName(*ack));
    };
    // The failure handler has no use for the jobs, so it pushes the analytics call itself and
    // passes nullptr as the last argument. PushWarning is called explicitly, since a handler given
    // to Otherwise decides alone what the player sees; compare the empty one in SendRewardCode.
    Send<NotificationGiftCollectAck>(req, onSuccess).Otherwise([=](auto ack, auto&) {
        MarkPushGiftAsTried(giftID);
        Push([=] { Analytics::OnNotificationGiftCollect(giftID, ResultName(*ack), nullptr); });
        PushWarning(ack);
    });
}

Ref<NetMessageContext> SendRewardCode(std::string code) {
    using enum NotificationGiftResult;
    LCon::Log("领取兑换码 : " + code);
    auto req = New<NotificationGiftCollectReq>();
    req->NotificationGiftId = code;
    auto onSuccess = [](auto ack, auto& jobs) { jobs.ApplyNonAssets(ack->MailChangeList)->MailFxStartAt = Vec2{0, 0}; };
    // Runs through Then, and so sees the result itself instead of relying on the success handler.
    // Success, AlreadyExpired and AlreadyRewarded are passed on to the adapter; other results,
    // such as a mistyped code might give, are only logged.
    auto trace = [=](Ref<NotificationGiftCollectAck> ack) {
        auto result = ack->Result;
        if (result == Success || result == AlreadyExpired || result == AlreadyRewarded)
            ZentroAdapter::TraceRewardCode(Name(result), code);
        LCon::Log("兑换码领取返回 RewardCode : {0}  Result : {1}", code, Name(result));
    };
    return Send<NotificationGiftCollectAck>(req, onSuccess).Otherwise([](auto, auto&) {})->Then(trace);
}

void SendMarketReviewRewardCollect(MarketType marketType) {
    auto req = New<MarketReviewRewardCollectReq>();
    req->Type = marketType;
    Send<MarketReviewRewardCollectAck>(req, [](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->MoneyChangeList);
        // The event needs the money list itself, so it is pushed with a copy of `ack` after the
        // change has been applied.
        Push([ack] { Analytics::OnMoneyChanged(EventSources::MarketReviewRewardCollect, ack->MoneyChangeList); });
    });
}
}
