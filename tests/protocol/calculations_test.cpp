/*
 * Checks two pure calculations against fixed results, including their limits.
 */
#include "game_test.h"
#include "protocol/calculations.h"

namespace {
class CalculationsTest : public GameTest {};
}

TEST_F(CalculationsTest, CoinsCostCrystals) {
    constexpr int most = INT32_MAX;
    // A coin or rate of 0 or less costs nothing, and up to one full rate costs 1. Above that, the
    // results fit coin / rate + 1, so 20 at 10 costs 3. The last case stays at the maximum instead
    // of overflowing.
    constexpr int cases[][3] = {{0, 10, 0}, {-5, 10, 0}, {5, 0, 0}, {5, -3, 0}, {5, 10, 1}, {10, 10, 1}, {11, 10, 2},
        {19, 10, 2}, {20, 10, 3}, {21, 10, 3}, {30, 10, 4}, {most, 1, most}};
    for (auto& [coin, rate, crystals] : cases)
        EXPECT_EQ(Orvo::ExchangeCalc::CoinToCrystal(coin, rate), crystals) << coin << " at " << rate;
}

TEST_F(CalculationsTest, AChecksumDependsOnEachIdAndItsPosition) {
    auto checksum = [](List<int64_t> ids) { return Orvo::FacebookFriendListChecksumCalc::CalcChecksum(ids); };
    // The results fit a sum that starts with the number of ids, then is multiplied by 31 before
    // adding each id: {5, 7} gives 2 * 31 + 5 = 67, then 67 * 31 + 7 = 2084.
    EXPECT_EQ(checksum(New<List<int64_t>>()), 0);
    EXPECT_EQ(checksum({5}), 36);
    EXPECT_EQ(checksum({5, 7}), 2084);
    EXPECT_EQ(checksum({7, 5}), 2144);
    EXPECT_EQ(checksum({INT64_MAX}), -9223372036854775778) << "wraps around";
}
