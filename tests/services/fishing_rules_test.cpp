/*
 * Tests fishing and the aquarium by sending requests to the rules and reading the player's state
 * in between. A cast can put a fish into the keepnet, from where it can go to the aquarium, and
 * there it earns coins while time passes. The fixture provides the level, the money and the
 * finished aquarium that these steps need, and time is skipped rather than waited for.
 */
#include "protocol/avatar.h"
#include "protocol/fish.h"
#include "protocol/money.h"
#include "protocol/storage.h"
#include "protocol/town.h"
#include "services/rule_test.h"
#include "services/rules/games/fishing.h"

namespace Rules {
class FishingRulesTest : public RuleTest {
protected:
    using enum Blueprint::FishHabitat;
    static constexpr int plainFloat = 20601, goldenFloat = 20603, carp = 15000, sardine = 15100, firstGrade = 801;

    // Needs the level and the coins first, since the request is refused without either. The early
    // completion must fail, and after ten skipped minutes it must succeed.
    void BuildAquarium() {
        BeOfLevel(10);
        AtHome([] { Earn(Coin, 3000); });
        ASSERT_EQ(ResultOf(Make<AquariumAddReq>(firstGrade, MainTownRef, Make<GrPos>(0, 0))), "Success");
        EXPECT_EQ(ResultOf(Make<AquariumCompleteReq>()), "BadBuildTime");
        service->Skip(Minutes(10));
        ASSERT_EQ(ResultOf(Make<AquariumCompleteReq>()), "Success");
    }
    std::string Add(int fish) {
        // The request takes a fish from the keepnet, so one with the same size and grade is put
        // there first, without a cast.
        AtHome([=] { Me().FishKeepnet = Make<FishKeepnet>(fish, 1500, 3); });
        return ResultOf(Make<AquariumFishAddReq>(fish, 1500, 3));
    }
    std::string AddCarp() { return Add(carp); } // a carp earns half a coin per minute
};

TEST_F(FishingRulesTest, CatchesFitTheirWaterAndTheirGradeAndSomeGetAway) {
    constexpr int casts = 200;
    BeOfLevel(7);
    AtHome([] { GainEvenIfFull(plainFloat, casts); });
    int lost = 0;
    std::map<std::pair<int, int>, int> heaviest;
    for (int cast = 0; cast < casts; ++cast) {
        auto habitat = cast % 2 ? Sea : River;
        ASSERT_EQ(ResultOf(Make<FishingReq>(plainFloat, habitat)), "Success");
        AtHome([&] {
            // Takes the fish out, because the next cast would be refused with OverflowKeepnet
            // while one is still there. The keepnet is null if the fish got away.
            auto fish = std::exchange(Me().FishKeepnet, nullptr);
            if (!fish) return void(++lost);
            auto sizes = FishGradeOf(fish->FishRef, fish->FishGrade);
            EXPECT_EQ(Row<Blueprint::Fish>(fish->FishRef)->Habitat, habitat);
            EXPECT_TRUE(fish->FishSize >= sizes->SizeMin && fish->FishSize <= sizes->SizeMax);
            int& record = heaviest[{fish->FishRef, fish->FishGrade}];
            record = std::max(record, fish->FishSize);
            auto item = Find(MyTown().FishBook->FishBookItemList, &FishBookItem::FishRef, fish->FishRef);
            EXPECT_EQ(item->SizeOf(fish->FishGrade), record);
        });
    }
    EXPECT_TRUE(lost > 0 && lost < casts / 2) << lost;
    AtHome([] { EXPECT_GT(Me().AvatarFishingGrade->Grade, 2); });
}

TEST_F(FishingRulesTest, RejectedRequestsCostNothing) {
    AtHome([] { Gain(goldenFloat, 1); });
    ExpectRefusal(Make<FishingReq>(plainFloat), "BadAvatarLevel");
    ExpectRefusal(Make<AquariumAddReq>(firstGrade, MainTownRef, Make<GrPos>(0, 0)), "BadAvatarLevel");
    BeOfLevel(10);
    ExpectRefusal(Make<FishingReq>(plainFloat), "UnderflowFishingFloat");
    ExpectRefusal(Make<FishingReq>(goldenFloat), "BadAvatarLevel");
    ExpectRefusal(Make<AquariumAddReq>(firstGrade, MainTownRef, Make<GrPos>(0, 0)), "UnderflowCoin");
    ExpectRefusal(Make<FishBookItemRewardCollectReq>(carp, 1), "BadFishBookItemRef");
    // With the capacity lowered to the present TypeCount, the barn has no room left for what the
    // fillet yields.
    AtHome([] {
        Me().FishKeepnet = Make<FishKeepnet>(carp, 500, 1);
        Me().Barn->BarnCapacity = Me().Barn->TypeCount;
    });
    ExpectRefusal(Make<FishingReq>(plainFloat), "OverflowKeepnet");
    ExpectRefusal(Make<FishFilletReq>(carp, 500, 3), "NoFishInKeepnet");
    ExpectRefusal(Make<FishFilletReq>(carp, 500, 1), "OverflowStorage");
}

TEST_F(FishingRulesTest, TheCoinsGrowAtTheRateOfTheFishUpToTheirLimit) {
    BuildAquarium();
    ASSERT_EQ(AddCarp(), "Success");
    // One carp earns 20 * 0.5 = 10 coins, and then two earn 20 * 1 = 20, so there are 30: asking
    // for 31 is refused, and taking 25 leaves 5.
    service->Skip(Minutes(20));
    ASSERT_EQ(AddCarp(), "Success");
    service->Skip(Minutes(20));
    ExpectRefusal(Make<AquariumFishRewardCollectReq>(31), "UnderflowFishReward");
    EXPECT_EQ(
        Ask<AquariumFishRewardCollectAck>(Make<AquariumFishRewardCollectReq>(25))->FishRewardInfo->RemainFishReward, 5);
    // Two carp would add 1440 coins in a day, but the sum stops at 300. Removing one keeps the
    // coins and halves the rate to 0.5.
    service->Skip(Hours(24));
    auto till = Ask<AquariumFishRemoveAck>(Make<AquariumFishRemoveReq>(1))->FishRewardInfo;
    EXPECT_EQ(till->RemainFishReward, 300);
    EXPECT_EQ(till->FishRewardPerTime, 0.5f);

    // One carp is left, so two more fill the river tank at three. The sea tank is counted
    // separately and still takes three sardines.
    for (auto* result : {"Success", "Success", "OverflowRiverFishTank"}) EXPECT_EQ(AddCarp(), result);
    for (auto* result : {"Success", "Success", "Success", "OverflowSeaFishTank"}) EXPECT_EQ(Add(sardine), result);
}
}
