// Calculations whose results must be the same in the client and its servers.
#pragma once
#include "protocol/list.h"
#include <algorithm>
#include <limits>

namespace Orvo::ExchangeCalc {
// Returns the price of coins in crystals: 1 up to `coinPerCrystal` coins, then the quotient + 1. At 10 coins per
// crystal, 20 coins cost 3 crystals.
constexpr int32_t CoinToCrystal(int32_t coin, int32_t coinPerCrystal) {
    if (coin < 1 || coinPerCrystal < 1) return 0;
    if (coin <= coinPerCrystal) return 1;
    return std::min(coin / coinPerCrystal, std::numeric_limits<int32_t>::max() - 1) + 1;
}
}

namespace Orvo::FacebookFriendListChecksumCalc {
// Returns the checksum sent with the list of a player's friends. It depends on their order.
inline int64_t CalcChecksum(const List<int64_t>& friends) {
    uint64_t checksum = friends.size();
    for (int64_t id : friends) checksum = checksum * 31 + uint64_t(id);
    return int64_t(checksum);
}
}
