// What a client and its servers must compute alike.
#pragma once
#include "protocol/list.h"
#include <algorithm>
#include <limits>

namespace Orvo::ExchangeCalc {
// What coins cost in crystals. A price above one crystal has one more than its full rates: 20 coins at 10 cost 3.
constexpr int32_t CoinToCrystal(int32_t coin, int32_t coinPerCrystal) {
    if (coin < 1 || coinPerCrystal < 1) return 0;
    if (coin <= coinPerCrystal) return 1;
    return std::min(coin / coinPerCrystal, std::numeric_limits<int32_t>::max() - 1) + 1;
}
}

namespace Orvo::FacebookFriendListChecksumCalc {
// Travels beside the list of a player's friends. Their order counts.
inline int64_t CalcChecksum(const List<int64_t>& friends) {
    uint64_t checksum = friends.size();
    for (int64_t id : friends) checksum = checksum * 31 + uint64_t(id);
    return int64_t(checksum);
}
}
