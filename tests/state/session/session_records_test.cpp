/*
 * Feeds made-up values into three session records and compares what they derive from them: the
 * parts of an account's number, town visits counted over two lengths of session, and the price of
 * a store product, which is tied to its payment row by product code.
 */
#include "core/game/game_manager.h"
#include "game_test.h"
#include "protocol/money.h"
#include "protocol/table.h"
#include "state/session/account_info.h"
#include "state/session/app_statistics.h"
#include "state/session/iap_data.h"

using SessionRecordsTest = GameTest;

TEST_F(SessionRecordsTest, AnAccountsNumberContainsItsShard) {
    struct {
        int64_t given, user, noShard;
        int32_t shard;
    } cases[] = {{123, 1'000'000'000'001'230'000, 10'000'000'000, 123},
        {1'234'567'890'123'450'042, 1'234'567'890'123'450'042, 123'456'789'012'345, 42},
        {5'000'000'000'000'007, 5'000'000'000'000'007, 500'000'000'000, 7}, // too long to append four digits
        {-5, 1'000'000'000'000'050'000, 10'000'000'000, 5}};
    AccountInfo account;
    // One account takes all cases in turn, so each call has to replace every part. For 123 the
    // expected number is 100'000'000'000'123 with four zeros appended, while shard 123 and the
    // rest, 10'000'000'000, come from dividing that shorter number by 10'000.
    for (auto& c : cases) {
        account.SetUserID(c.given);
        EXPECT_EQ(account.UserID(), c.user);
        EXPECT_EQ(account.NoShardUserID(), c.noShard);
        EXPECT_EQ(account.ShardID(), c.shard);
    }
}

TEST_F(SessionRecordsTest, VisitedTownsAreCountedPerSessionAndPerStartOfTheProgram) {
    auto& stats = *GameManager->AppStats;
    // StartGameSession clears the game session's count but not the program's, so 2 + 1 visits give
    // 3 there and 1 here.
    for (int towns : {2, 1}) {
        stats.StartGameSession();
        while (towns-- > 0) stats.VisitTown();
    }
    EXPECT_EQ(stats.NumOfEnterTownPerAppSession, 3);
    EXPECT_EQ(stats.NumOfEnterTownPerGameSession, 1);
}

TEST_F(SessionRecordsTest, APriceComesFromTheStoresProduct) {
    for (int id : {1, 2, 3}) {
        auto payment = New<Blueprint::Payment>();
        payment->ID = id;
        payment->GoogleProductCode = id == 3 ? "other" : "crystals";
        Table<Blueprint::Payment>().insert_or_assign(id, payment);
    }
    IAPData store;
    // An empty price doesn't replace a known one, so "2 €" stays.
    for (auto* price : {"1 €", "2 €", ""}) store.SetProductInfo("crystals", "Crystals", price, "DE", "EUR", "2");
    store.SetProductInfo("unknown", "?", "9 €", "DE", "EUR", "9");
    // Payment 1 finds the price through the shared code, although the product itself refers to
    // payment 2.
    EXPECT_EQ(store.GetPriceString(1), "2 €");
    EXPECT_EQ(store.GetProduct("crystals")->PaymentRef->ID, 2) << "the last row with this code";
    EXPECT_EQ(store.GetPriceString(3), "");
    EXPECT_FALSE(store.GetProduct("unknown"));
}
