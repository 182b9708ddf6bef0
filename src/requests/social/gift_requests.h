// Requests for what is given away: for an advert, a code, a review or a notification.
#pragma once
#include "foundation/go_action.h"
#include "protocol/names.h"

namespace NetworkHelper {
// ---- adverts with a reward, by their row
void SendAdvertRewardCollect(int32_t advertRef);     // the player has watched it
void SendAdvertAbandon(int32_t advertRef);           // he has not
void SendAdvertFailRewardCollect(int32_t advertRef); // it could not be shown

// ---- gifts, which come by mail
void SendCouponRewardCollect(std::string code, Action<> next); // next: whatever the result; may be absent
void SendNotificationReward(std::string giftID);               // asked for only once, whatever the answer
// A code that the player has typed. The handler hears every result; a failure shows no warning.
void SendRewardCode(std::string code, Ref<GOAction<Orvo::NotificationGiftResult>> ackHandler);

void SendMarketReviewRewardCollect(Orvo::MarketType marketType);
}
