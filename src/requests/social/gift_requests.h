// Requests for what is given away: for an advert, a code, a review or a notification.
#pragma once
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
// ---- adverts with a reward, by their row
void SendAdvertRewardCollect(int32_t advertRef);     // the player has watched it
void SendAdvertAbandon(int32_t advertRef);           // he has not
void SendAdvertFailRewardCollect(int32_t advertRef); // it could not be shown

// ---- gifts, which come by mail
Ref<NetMessageContext> SendCouponRewardCollect(std::string code);
void SendNotificationReward(std::string giftID);         // asked for only once, whatever the answer
Ref<NetMessageContext> SendRewardCode(std::string code); // one that the player has typed. A failure shows no warning

void SendMarketReviewRewardCollect(Orvo::MarketType marketType);
}
