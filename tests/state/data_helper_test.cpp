/*
 * Checks the free helper functions behind prices, rewards, shop grades, notices, category tabs and
 * the word filter. Most of them work out their result from a table and the distance between a
 * given time and now, so the tests fill the table first and pass times relative to `noon`.
 */
#include "protocol/constant.h"
#include "protocol/factory.h"
#include "protocol/order.h"
#include "protocol/shop.h"
#include "state/data_helper.h"
#include "state/session/player_local_data.h"
#include "state/social/chat_filter.h"
#include "state/tables/category_tabs.h"
#include "state/tables/skip_prices.h"
#include "state/town_test.h"

namespace DataHelper {
class DataHelperTest : public TownTest {};

TEST_F(DataHelperTest, TheSkipPriceIsThatOfTheStepThatCoversTheRemainingTime) {
    // Times are in minutes. A step includes its own limit, so exactly 5 minutes cost 1 and a tick
    // more costs 5. Beyond the last step, at 241 minutes, there is no price and the result is 0.
    // For letters, 20 minutes fit both steps, and the earlier row with 60 is taken although 30 is
    // closer.
    SetRows<Blueprint::TimeCost>({"'Crystal':1,'BuildTime':5,'LetterTime':60",
                                     "'Crystal':5,'BuildTime':60,'LetterTime':30", "'Crystal':12,'BuildTime':240"},
        &Blueprint::TimeCost::Crystal);
    for (auto [rest, price] : {std::pair(Seconds(-1), 0), {Seconds(0), 0}, {Seconds(30), 1}, {Minutes(5), 1},
             {Minutes(5) + tick, 5}, {Minutes(240), 12}, {Minutes(241), 0}})
        EXPECT_EQ(CalcCrystalOnSkipBuildTime(noon + rest), price) << rest.Seconds();
    EXPECT_EQ(CalcCrystalOnSkipLetterWaiting(noon + Minutes(20)), 1) << "steps are checked in the order of the table";
}

TEST_F(DataHelperTest, APartlyUsedTicketCountsAsAWholeOne) {
    SetRows<Blueprint::Constant>({"'ID':'LightningTicketFactorySkipTimeMinute','Value':'15'"});
    // A ticket skips 15 minutes. 900 seconds need one and 901 need two, and a time that has passed
    // needs none.
    for (auto [rest, tickets] : {std::pair(Minutes(-20), 0), {Seconds(1), 1}, {Minutes(15), 1}, {Seconds(901), 2}})
        EXPECT_EQ(NeedLightningTicketCount(noon + rest), tickets);
}

TEST_F(DataHelperTest, MissingGoodsCostTheirPriceEach) {
    SetRows<Blueprint::Stuff>({"'ID':7,'CrystalCost':3"});
    EXPECT_EQ(CalcCrystalOnItemPrice(7, 4), 12);
    // A surplus must not turn into a negative price, and an item without a row costs nothing.
    EXPECT_EQ(CalcCrystalOnItemPrice(7, -1), 0);
    EXPECT_EQ(CalcCrystalOnItemPrice(8, 1), 0);
}

TEST_F(DataHelperTest, TheAquariumEarnsByWholeMinutesUpToItsLimit) {
    // Of the 90 seconds only one whole minute counts: 10 + 2.5 = 12.5, cut to 12. A default time
    // lies so far back that the limit applies, and a start in the future takes nothing off the 10.
    EXPECT_EQ(CalcAquariumReward(10, noon - Seconds(90), 2.5f, 100), 12);
    EXPECT_EQ(CalcAquariumReward(10, DateTime(), 2.5f, 100), 100);
    EXPECT_EQ(CalcAquariumReward(10, noon + Hours(1), 2.5f, 100), 10);
}

TEST_F(DataHelperTest, TheNextGradeIsOfTheSameKindOfShop) {
    // Both shops have grade 2, and only the second is of the requested kind. Finding shop 1 would
    // mean that the kind was ignored.
    SetRows<Blueprint::Shop>({"'ID':1,'Grade':2", "'ID':2,'Grade':2,'ShopType':'FurnitureShop'"});
    EXPECT_EQ(GetNextGradeShop(Blueprint::ShopType::FurnitureShop, 1)->ID, 2);
    EXPECT_FALSE(GetNextGradeShop(Blueprint::ShopType::FurnitureShop, 2));
}

TEST_F(DataHelperTest, ExpiredNoticesAreDeletedAtHome) {
    using EndTimes = std::map<int64_t, DateTime>;
    constexpr auto key = PlayerLocalData::Key::Notice_Mail_Data;
    // A notice that ends exactly now is kept, and one that ended a second ago is not. The visit to
    // the other town has to come first, because the check at home deletes the entry for good.
    data.Local->SetDictionary(key, EndTimes{{1, noon - Seconds(1)}, {2, noon}});
    auto keptIn = [&](int64_t town) {
        EnterTownOf(town);
        CheckNoticeData();
        return data.Local->GetDictionary<int64_t, DateTime>(key);
    };
    EXPECT_EQ(keptIn(otherID).size(), 2u);
    EXPECT_EQ(keptIn(myID), (EndTimes{{2, noon}}));
}

TEST_F(DataHelperTest, TabsAndCategoriesAreConvertedToEachOther) {
    // Going from tab to category and back must give the same tab. Numbers outside the range, tried
    // from -1 to 8, fall back to the category of tab 0.
    for (int tab = -1; tab <= 8; ++tab) {
        EXPECT_EQ(ConvertClothSocketToNum(ConvertNumToClothSocket(tab)), tab >= 1 && tab <= 3 ? tab : 0);
        EXPECT_EQ(ConvertFurnitureTypeToNum(ConvertNumToFurnitureType(tab)), tab >= 1 && tab <= 6 ? tab : 0);
        EXPECT_EQ(ConvertArtifactTypeToNum(ConvertNumToArtifactType(tab)), tab >= 1 && tab <= 7 ? tab : 0);
    }
    EXPECT_EQ(ConvertNumToClothIconName(4), "");
}

TEST_F(DataHelperTest, EachForbiddenWordBecomesOneStar) {
    struct {
        std::string text;
        List<std::string> words;
        // The text is trimmed, including the wide space, and case is ignored even for letters like
        // Ä. Matches don't overlap, so "aaa" without "aa" leaves one letter. The words are applied
        // one after another and taken literally: "b" turns "abc" into "a*c", which the second word
        // then matches.
        std::string filtered;
    } cases[] = {{"  Hello BAD bad world ", {"bad"}, "Hello * * world"}, {"aaa", {"aa"}, "*a"},
        {"abc", {"b", "a*c"}, "*"}, {"\u3000x ", nullptr, "x"}, {"a*b", {"", "*"}, "a*b"},
        {"😀Ärger, 笨蛋!", {"ärger", "笨蛋"}, "😀*, *!"}, {"", {"a"}, ""}};
    for (auto& c : cases) EXPECT_EQ(ApplyFilter(c.text, c.words), c.filtered);
    EXPECT_FALSE(CanUseName("SuperBadName", {"x", "bad"}));
    EXPECT_TRUE(CanUseName("Good", {"", "x"}));
}
}
