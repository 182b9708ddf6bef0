/*
 * Checks when a road shop's adverts have to be fetched: at once while there is no paper, and later
 * depending on the paper's ExpireAt.
 */
#include "protocol/road_shop.h"
#include "state/player_test.h"
#include "state/shops/road_shop_advert_data.h"

using RoadShopAdvertTest = PlayerTest;

TEST_F(RoadShopAdvertTest, ThePaperIsFetchedAgainWhenItExpires) {
    RoadShopAdvertData advert;
    EXPECT_TRUE(advert.IsCacheExpired()) << "no paper yet";
    advert.PaperItems = New<Orvo::RoadShopAdvertPaper>();
    advert.PaperItems->ExpireAt = noon;
    // The last valid moment is one tick before ExpireAt, so at noon itself the paper is already
    // out of date.
    EXPECT_TRUE(HoldsUntil(noon - tick, [&] { return !advert.IsCacheExpired(); }));
}
