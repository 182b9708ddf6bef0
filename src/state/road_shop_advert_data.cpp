/*
 * Tells when the cached paper is out of date, counting a missing one as expired, and records each
 * visited ID once.
 */
#include "state/road_shop_advert_data.h"
#include "net/network_manager.h"
#include "protocol/road_shop.h"
#include <algorithm>

bool RoadShopAdvertData::IsCacheExpired() const {
    return !PaperItems || PaperItems->ExpireAt <= NetworkManager::Instance().Now();
}

void RoadShopAdvertVisitData::AddToHistory(int64_t avatarID) {
    if (!std::ranges::count(VisitedIDs, avatarID)) VisitedIDs.push_back(avatarID);
}
