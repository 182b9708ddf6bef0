// What the rules of ranches, sites and further towns refuse, and what they charge.
#include "protocol/achievement.h"
#include "protocol/avatar.h"
#include "protocol/ranch.h"
#include "protocol/town.h"
#include "services/rule_test.h"

namespace ranch_rules_test {
using namespace Rules;
// The values continue by one, so CowPasture is row 1008 and Cow is row 5955. A name inserted
// between them would shift the ones after it.
enum Rows { HenYard = 1007, CowPasture, Hen = 5954, Cow };

static Ref<Record> BuyRanch(Rows row, int townRef = MainTownRef) {
    return Make<RanchAddReq>(row, townRef, Make<GrPos>(-23, 15), Blueprint::Direction::South);
}

template<class Request> static Ref<Record> ForFirstAnimal() {
    auto request = Make<Request>();
    Add(request->RanchLiveStockList, Make<RanchLiveStock>(/*animal=*/1, /*ranch=*/1));
    return request;
}

TEST_F(RuleTest, RequestsForRanchesSitesAndTownsAreRejectedWithAReason) {
    // The first pasture becomes ranch 1 and is usable at once. The cases below depend on it: a
    // second pasture is refused for the level, and completing ranch 1 is refused for its state.
    Ask(BuyRanch(CowPasture));
    Ask(Make<LivestockBuyReq>(Cow, 1));
    ExpectRefusals({
        {BuyRanch(CowPasture), "BadLevLimit"},
        {Make<RanchMoveReq>(1, /*townRef=*/2, Make<GrPos>(0, 0)), "NotAddedTownRef"},
        {Make<RanchCompleteReq>(1), "BadRanchState"},
        {Make<LivestockBuyReq>(Hen, 1), "BadAvatarLevel"},
        {ForFirstAnimal<LivestockFeedPutReq>(), "UnderflowStorage"},
        {ForFirstAnimal<LivestockProductCollectReq>(), "NotProduced"},
        {Make<LivestockProductFinishNowReq>(1, 1), "NotProducing"},
        {Make<AnimalCollectReq>(/*the fox=*/2), "BadAvatarLevel"},
        {Make<SiteOpenReq>(1013), "BadSlotId"},
        {Make<SiteOpenReq>(/*of a flower=*/2001), "BadSlotType"},
        {Make<TownAddReq>(1), "AlreadyAdded"},
        {Make<TownAddReq>(2), "BadAvatarLevel"},
    });
}

TEST_F(RuleTest, TheSecondRanchAndItsAnimalsCostMore) {
    auto coins = [&] { return Enter()->AvatarBag->AvatarMoney->Coin; };
    // At level 9 the second pasture is allowed, which a new player is refused.
    AtHome([] { Me().AvatarLevel->Level = 9; });
    Ask(BuyRanch(CowPasture));
    for (int i = 0; i < 5; ++i) Ask(Make<LivestockBuyReq>(Cow, 1));
    EXPECT_EQ(ResultOf(Make<LivestockBuyReq>(Cow, 1)), "OverflowLivestock");
    // Of 1000 coins, 50 went for the pasture and 20 for each of five cows, which leaves 850. The
    // refused sixth cow cost nothing.
    EXPECT_EQ(coins(), 1000 - 50 - 5 * 20);

    Ask(BuyRanch(CowPasture));
    EXPECT_EQ(ResultOf(Make<RanchCompleteReq>(2)), "BadBuildTime");
    service->Skip(Minutes(5));
    EXPECT_EQ(ResultOf(Make<LivestockBuyReq>(Cow, 2)), "BadRanchNo") << "it has not been completed";
    Ask(Make<RanchCompleteReq>(2));
    Ask(Make<LivestockBuyReq>(Cow, 2));
    // The second pasture costs 700 instead of 50 and its cow 120 instead of 20, so 30 coins
    // remain, too few for a hen yard.
    EXPECT_EQ(coins(), 850 - 700 - 120);
    EXPECT_EQ(ResultOf(BuyRanch(HenYard)), "UnderflowCoin");
}

TEST_F(RuleTest, EveryKindOfAnimalCountsForAnAchievement) {
    AtHome([] {
        DeleteStored<AvatarBag>(player);
        DeleteStored<TownBag>(player);
        CreateGrownPlayer();
    });
    // Adds up all achievements, so the test needn't know which one belongs to which animal.
    auto counted = [&] {
        int sum = 0;
        for (auto bags = Enter(); auto& achievement : bags->AvatarBag->AchievementList) sum += achievement->Value;
        return sum;
    };
    for (auto bags = Enter(); auto& ranch : bags->TownBag->RanchList) {
        auto gathering = Make<LivestockProductCollectReq>();
        // This needs at least one animal in each of the grown player's ranches, and the last one
        // must have its product ready.
        auto animal = ranch->LivestockList.back();
        Add(gathering->RanchLiveStockList, Make<RanchLiveStock>(animal->LivestockNo, ranch->RanchNo));
        const int before = counted();
        EXPECT_EQ(ResultOf(gathering), "Success");
        auto kind = Row<Blueprint::Livestock>(animal->LivestockRef);
        EXPECT_GT(counted(), before) << kind->Name;
        // The purse holds exactly the first price, so the purchase fails if this animal has become
        // dearer.
        AtHome([&] { Me().AvatarMoney->Coin = kind->Price1; });
        EXPECT_EQ(ResultOf(Make<LivestockBuyReq>(kind->ID, ranch->RanchNo)), "Success") << "others keep the price";
    }
}
}
