// Requests for the gifts that the player gets for an advert, a code, a review or a notification.
#pragma once
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
// ---- adverts with a reward
void SendAdvertRewardCollect(int32_t advertRef);     // call this if the player has watched the advert
void SendAdvertAbandon(int32_t advertRef);           // call this if the player doesn't watch the advert
void SendAdvertFailRewardCollect(int32_t advertRef); // call this if the advert couldn't be shown

// ---- other gifts
// These three arrive by mail.
Ref<NetMessageContext> SendCouponRewardCollect(std::string code);
void SendNotificationReward(std::string giftID);         // requests the gift only once, whatever the response is
Ref<NetMessageContext> SendRewardCode(std::string code); // `code`: typed by the player; a failure shows no warning

void SendMarketReviewRewardCollect(Orvo::MarketType marketType);
}
