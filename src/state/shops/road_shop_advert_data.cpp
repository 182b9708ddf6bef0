/*
 * Tells when the paper must be fetched again, by server time, and records each visited seller
 * once.
 */
#include "state/shops/road_shop_advert_data.h"
#include "core/game/server_clock.h"
#include "protocol/road_shop.h"
#include <algorithm>

bool RoadShopAdvertData::IsCacheExpired() const { return !PaperItems || PaperItems->ExpireAt <= ServerClock->Now(); }

void RoadShopAdvertVisitData::AddToHistory(int64_t avatarID) {
    if (!std::ranges::count(VisitedIDs, avatarID)) VisitedIDs.push_back(avatarID);
}
