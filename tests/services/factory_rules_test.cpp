// The rules of factories, facilities and skills, and their starter data.
#include "protocol/achievement.h"
#include "protocol/avatar.h"
#include "protocol/craft.h"
#include "protocol/facility.h"
#include "protocol/factory.h"
#include "protocol/farm.h"
#include "protocol/friend.h"
#include "protocol/mail.h"
#include "protocol/specialty.h"
#include "protocol/storage.h"
#include "protocol/town.h"
#include "services/rule_test.h"
#include <cmath>

namespace factory_rules_test {
using namespace Rules;

// Ids of rows in the blueprint tables. The queues expected below rest on the work times of three
// of them: 120 seconds for flour, 60 for chickenFeed and 30 for cowFeed, so a change to those
// recipes must be followed here.
constexpr int chickenFeed = 20119, cowFeed = 20122, wheat = 20101, flour = 20123, plank = 21101;
constexpr int bakery = 1012, bakerySkill = 10120, cookie = 20302;
constexpr int lightning = 3002, mixerSkill = 10110, windmillSkin = 10111, hayCart = 55001;

class FactoryRules : public RuleTest {
protected:
    using Queue = std::vector<std::pair<int, int>>; // each unfinished product, and in how many seconds it is done
    // Can't be mistaken for a time, because Waiting() lists a running product only while its
    // FinishAt lies ahead, which never rounds below 0.
    static constexpr int onHold = -1;

    // Gives every test the same wealth, so that a refusal comes from the rule under test and not
    // from a lack of goods. Tests also count on exact amounts, such as the three lightning
    // tickets.
    FactoryRules() {
        AtHome([] {
            Me().AvatarLevel->Level = 24;
            Me().Barn->BarnCapacity = Me().Silo->SiloCapacity = 500;
            Earn(Coin, 20000);
            Earn(Crystal, 100);
            for (auto [id, goods] : Table<Blueprint::Stuff>()) Gain(id, 3);
            Gain(wheat, 50);
            Gain(Stock::Ticket, lightning, 3);
        });
    }
    // Returns void because ASSERT_EQ can only be used in such a function. A failure leaves Order()
    // but not the test that called it.
    void Order(std::initializer_list<int> recipes) {
        for (int recipe : recipes) ASSERT_EQ(ResultOf(Make<FactoryProductAddReq>(1, recipe)), "Success");
    }
    // Reads the first factory only, in the order of its ProductList, and leaves out finished
    // products. Times are rounded to the nearest five seconds, so that the moments a test itself
    // takes don't matter: 99.8 seconds count as 100.
    Queue Waiting() {
        Queue queue;
        AtHome([&] {
            for (auto& product : Town().FactoryList[0]->ProductList)
                if (product->State == FactoryProductState::Hold)
                    queue.emplace_back(product->ItemRef, onHold);
                else if (product->FinishAt > Now())
                    queue.emplace_back(
                        product->ItemRef, int(std::round((product->FinishAt - Now()).Seconds() / 5) * 5));
        });
        return queue;
    }
    // The numbers are those of products, not positions in the queue, and the first one is to be
    // made first.
    static Ref<Record> Reorder(List<int64_t> numbers) {
        auto request = Make<FactoryProductReorderReq>(1);
        request->ProductNoList = numbers;
        return request;
    }
    static Ref<Record> Collect(List<int64_t> numbers) {
        auto request = Make<FactoryProductCollectReq>(Make<FactoryProductCollect>(1));
        request->Product->ProductNoList = numbers;
        return request;
    }
    static Ref<Record> NewCart() { return Make<FacilityAddReq>(hayCart, MainTownRef, Make<GrPos>(-24, 14)); }
    // The cart can't be completed before its building time is over, hence the two minutes; without
    // them the answer is BadBuildTime, as RejectedRequestsChangeNothing shows.
    void BuildCart() {
        Ask(NewCart());
        service->Skip(Minutes(2));
        ASSERT_EQ(ResultOf(Make<FacilityMaterialAddAndCompleteReq>(1, 1, 1)), "Success");
    }
};

TEST_F(FactoryRules, NoWorkIsLostOrGainedByReorderingAndRemoving) {
    // Reordering and removing need this skill; without it both are refused with
    // BadFactorySkillState.
    Ask(Make<FactorySkillAddReq>(mixerSkill));
    Order({flour, chickenFeed, cowFeed});
    service->Skip(Seconds(20));
    EXPECT_EQ(Waiting(), (Queue{{flour, 100}, {chickenFeed, 160}, {cowFeed, 190}}));
    // The flour keeps the 20 seconds already worked on it: cowFeed takes its full 30, flour ends
    // 100 later at 130, and chickenFeed 60 after that at 190.
    Ask(Reorder({3, 1, 2}));
    EXPECT_EQ(Waiting(), (Queue{{cowFeed, 30}, {flour, 130}, {chickenFeed, 190}}));
    // Reordering has given the products new numbers, 4 to 6 in their new order, so the flour is
    // now 5 and the cookie ordered later becomes 7. Without the flour's 100 seconds, chickenFeed
    // moves from 190 to 90.
    auto removal = Ask<FactoryProductRemoveAck>(Make<FactoryProductRemoveReq>(1, /*the flour*/ 5));
    EXPECT_EQ(Waiting(), (Queue{{cowFeed, 30}, {chickenFeed, 90}}));
    EXPECT_EQ(removal->SiloChangeList[0]->SiloItemChangeCount->DeltaItemCount, 3);

    // Turns the existing factory into a bakery in place, so it keeps its number 1 and its count of
    // products. The bakery needs a skill of its own before a product can be removed.
    AtHome([] { Town().FactoryList[0]->FactoryRef = bakery; });
    Ask(Make<FactorySkillAddReq>(bakerySkill));
    Order({cookie});
    removal = Ask<FactoryProductRemoveAck>(Make<FactoryProductRemoveReq>(1, /*the cookie*/ 7));
    EXPECT_EQ(removal->SiloChangeList.size() + removal->BarnChangeList.size(), 3u) << "wheat, an egg and sugar";
}

TEST_F(FactoryRules, SpeedingUpAProductAdvancesTheOthersByItsRemainingTime) {
    Order({flour, flour, chickenFeed});
    // The queue would end at 120, 240 and 300 seconds. Finishing the first product takes its 120
    // off the others, which leaves 120 and 180.
    Ask(Make<FactoryProductFinishNowReq>(1, 1, /*crystals=*/1));
    EXPECT_EQ(Waiting(), (Queue{{flour, 120}, {chickenFeed, 180}}));
    Ask(Make<FactoryProductTimeSkipReq>(1, 2, lightning));
    EXPECT_EQ(Waiting(), (Queue{{chickenFeed, 55}})); // less the few seconds by which a client's clock may lag
    EXPECT_EQ(ResultOf(Collect({1, 2})), "Success");
}

TEST_F(FactoryRules, AFactoryThatIsFullOfGoodsWaitsUntilSomeAreCollected) {
    // Each round takes 3 × 30 = 90 seconds, so two minutes finish it and free the queue for the
    // next. After three rounds nine finished products, numbers 1 to 9, lie uncollected and the
    // factory is full.
    for (int round = 0; round < 3; ++round) {
        Order({cowFeed, cowFeed, cowFeed});
        service->Skip(Minutes(2));
    }
    Order({flour, cowFeed});
    service->Skip(Minutes(60));
    EXPECT_EQ(Waiting(), (Queue{{flour, onHold}, {cowFeed, onHold}}));
    EXPECT_EQ(ResultOf(Collect({10})), "NotFinishProduct");
    // One collected product makes room for just one more. The flour, number 10, starts with its
    // full 120 seconds, as the hour on hold counted for nothing, and cowFeed stays on hold because
    // the flour will take that room.
    Ask(Collect({4}));
    EXPECT_EQ(Waiting(), (Queue{{flour, 120}, {cowFeed, onHold}}));
}

TEST_F(FactoryRules, RejectedRequestsChangeNothing) {
    // Sets up what the refusals need: product 1 is finished but not collected, product 2 is in
    // work, and 3 and 4 wait behind it. The three unfinished ones fill the queue; the finished one
    // takes no place in it.
    Order({cowFeed});
    service->Skip(Minutes(1));
    Order({flour, flour, flour});
    Ask(NewCart());
    // Leaves room for two more, which is too little for the finished cowFeed, so collecting
    // product 1 overflows.
    AtHome([] { Me().Barn->BarnCapacity = Me().Barn->TypeCount + 2; });
    // Several refusals depend on what the test leaves out: no mixerSkill, no laboratory, and no
    // wait for the cart to be built. Others go just past a limit, such as four lightning tickets
    // where the player has three, or a second cart beside the first.
    ExpectRefusals({
        {Make<FactoryProductAddReq>(1, cowFeed), "OverflowQueue"},
        {Collect({1}), "OverflowStuff"},
        {Collect({2}), "NotFinishProduct"},
        {Reorder({4, 3, 2}), "BadFactorySkillState"},
        {Make<FactoryProductRemoveReq>(1, 2), "BadFactorySkillState"},
        {Make<FactoryProductFinishNowReq>(1, 2, /*crystals=*/0), "BadCrystalCost"},
        {Make<FactoryProductFinishNowReq>(1, 3, /*crystals=*/9), "BadProductNo"},
        {Make<FactoryProductFinishNowByTicketReq>(1, 2, lightning, 4), "UnderflowTicket"},
        {Make<FactoryCapacityUpgradeReq>(1, 5), "BadCapacity"},
        {Make<FactorySkinApplyReq>(windmillSkin), "BadSkinState"},
        {Make<FactorySkinBuyReq>(windmillSkin), "UnderflowMaterial"},
        {NewCart(), "OverflowFacility"},
        {Make<FacilityMaterialAddAndCompleteReq>(1, 1, 1), "BadBuildTime"},
        {Make<FacilityInvenAddReq>(1), "BadFacilityState"},
        {Make<FacilityAttractionAddReq>(), "BadFacilityObj"},
        {Make<SkillLevelUpgradeReq>(), "NeedToBuildLaboratory"},
        {Make<SkillTicketBuyReq>(plank, -1), "BadItemCount"},
    });
}

TEST_F(FactoryRules, ASkillShortensTheWorkAndRaisesItsExperience) {
    Enter();
    AtHome([] {
        for (auto& skill : Me().SkillList) skill->SkillLevel = 6;
        // Empties the first field so that wheat can be sown on it below.
        Town().FarmList[0]->CropRef = 0;
    });
    Order({flour});
    // An eighth less than the usual 120 seconds. The same share of the wheat's minute leaves 52.5
    // seconds, within the tolerance of the check on the field.
    EXPECT_EQ(Waiting(), (Queue{{flour, 105}}));
    auto sowing = New<FarmCropAddReq>();
    sowing->CropRef = wheat;
    sowing->FarmNoList = {1};
    EXPECT_EQ(ResultOf(sowing), "Success");
    AtHome([] { EXPECT_NEAR((Town().FarmList[0]->GrowAt - Now()).Seconds(), 53, 1); }); // instead of a minute
    service->Skip(Minutes(2));
    EXPECT_EQ(Ask<FactoryProductCollectAck>(Collect({1}))->LevelChangeList[0]->AvatarLevelChangeExp->DeltaExp, 6);
}

TEST_F(FactoryRules, AnUpgradedSkillNeedsNewExperience) {
    // Puts a working laboratory straight into the town, since upgrades are refused without one.
    // The 500 experience is enough for one upgrade, so the same request fails the second time.
    AtHome([] {
        Me().AvatarLevel->Level = 12;
        Find(Me().SkillList, &AvatarSkill::SkillType, Blueprint::SkillType::Factory)->SkillExp = 500;
        MyTown().Laboratory = Make<Laboratory>();
        MyTown().Laboratory->State = LaboratoryState::Normal;
        Earn(Coin, 5000);
    });
    for (auto* result : {"Success", "UnderflowExp"})
        EXPECT_EQ(ResultOf(Make<SkillLevelUpgradeReq>(Blueprint::SkillType::Factory)), result);
}

TEST_F(FactoryRules, NeighboursComeToAnAttractionWhileThePlayerIsAway) {
    BuildCart();
    Ask(Make<FacilityAttractionAddReq>());
    Ask(Make<FacilityAttractionAcceptReq>());
    EXPECT_EQ(ResultOf(Make<FacilityInvenAddReq>(1)), "FacilityAttractionNotYetClosed");
    // Half an hour is too short for enough neighbours to come, but 62 minutes in all are enough.
    // The refused attempt leaves the attraction open, so the second can succeed.
    for (auto result : {"BadPlayValue", "Success"}) {
        service->Skip(Minutes(31));
        Enter();
        EXPECT_EQ(ResultOf(Make<FacilityAttractionCloseReq>()), result);
    }
    // Closing an attraction doesn't make way for the next at once; after a day's wait the same
    // request is accepted.
    EXPECT_EQ(ResultOf(Make<FacilityAttractionAddReq>()), "NotYetClosed");

    service->Skip(Days(1));
    Ask(Make<FacilityAttractionAddReq>());
    Ask(Make<FacilityAttractionAcceptReq>());
    service->Skip(Days(1));
    Enter();
    EXPECT_EQ(ResultOf(Make<FacilityAttractionCloseReq>()), "Success") << "all neighbours came in time";

    service->Skip(Days(1));
    Ask(Make<FacilityAttractionAddReq>());
    Ask(Make<FacilityAttractionAcceptReq>());
    for (int times = 0; times < 2; ++times) { // while the player is at home, doing something else
        service->Skip(Hours(7));
        // Asking again while an attraction is running hands back the accepted one instead of
        // starting another, and doesn't keep it from being closed in the end.
        auto again = Ask<FacilityAttractionAddAck>(Make<FacilityAttractionAddReq>())->FacilityAttractionChangeList;
        EXPECT_EQ(
            again.back()->FacilityAttractionChangeAdd->NewFacilityAttraction->State, FacilityAttractionState::Accepted);
    }
    EXPECT_EQ(ResultOf(Make<FacilityAttractionCloseReq>()), "Success");

    service->Skip(Days(1));
    Ask(Make<FacilityAttractionAddReq>());
    // The time passes before the attraction is accepted, so this shows that neighbours already
    // come from the moment it is added.
    service->Skip(Hours(2));
    Ask(Make<FacilityAttractionAcceptReq>());
    EXPECT_EQ(ResultOf(Make<FacilityAttractionPlayValueFillReq>()), "BadPlayValue") << "everybody has already come";

    Ask(Make<FacilityAttractionCloseReq>());
    AtHome([] { Add(Town().FacilityList, Make<Facility>(2, hayCart))->State = FacilityState::Normal; });
    // Facility 1, until now the only one, had the last attraction, so number 2 is next and then 1
    // again. A day later a new attraction replaces one that was neither accepted nor closed.
    for (int next : {2, 1}) {
        service->Skip(Days(1));
        Ask(Make<FacilityAttractionAddReq>());
        AtHome([&] { EXPECT_EQ(Town().FacilityAttraction->FacilityNo, next) << "facilities take turns"; });
    }
}

TEST_F(FactoryRules, NoHoneyIsLostByAnUpgradeAndNoHelpIsWasted) {
    constexpr int beehives = 90102, honey = 20401, artisanToken = 5000;
    constexpr int64_t guest = player + 10000;
    service->ActAs(guest, guest, [] {
        CreatePlayer();
        Me().AvatarLevel->Level = 24;
    });
    AtHome([] {
        Gain(Stock::Specialty, beehives, 2);
        Gain(Stock::Ticket, artisanToken, 10);
    });
    // Collects from the maker and returns the honey gained. It compares two counts because the
    // player already owns some honey from the fixture.
    auto collected = [&] {
        int before = 0, after = 0;
        AtHome([&] { before = OwnedCount(Stock::Stuff, honey); });
        EXPECT_EQ(ResultOf(Make<SpecialtyMakerCollectReq>(1)), "Success");
        AtHome([&] { after = OwnedCount(Stock::Stuff, honey); });
        return after - before;
    };
    Ask(Make<SpecialtyMakerAddReq>(beehives, MainTownRef, Make<GrPos>(3, 15)));
    service->Skip(Hours(1));
    // Upgrades when a round is already finished. Its honey must still be there to collect, and the
    // amount serves as the measure for the later rounds.
    EXPECT_EQ(ResultOf(Make<SpecialtyMakerUpgradeReq>(1, beehives)), "Success");
    const int honeyOfARound = collected();
    EXPECT_EQ(ResultOf(Make<SpecialtyMakerCollectReq>(1)), "NotYetFinish");

    // Turns the neighbour's offer down, which leaves the place of the helper to the guest.
    Ask(Make<SpecialtyMakerHanderConfirmReq>(1, /*HanderAccept=*/false)); // a neighbour has offered help
    Ask(Make<BlockAvatarAddReq>(guest));
    EXPECT_EQ(
        ResultName(*service->HandleRequestFrom(guest, player, *Make<SpecialtyMakerHandReq>(1))), "BadHanderTarget");
    Ask(Make<BlockAvatarRemoveReq>(guest));
    EXPECT_EQ(ResultName(*service->HandleRequestFrom(guest, player, *Make<SpecialtyMakerHandReq>(1))), "Success");
    service->Skip(Hours(1)); // the player isn't at home to accept the guest's help
    EXPECT_EQ(collected(), 2 * honeyOfARound);
    service->ActAs(guest, guest, [] { EXPECT_EQ(Me().AvatarSocialMail->SocialMailList.back()->SenderId, player); });
    // Nobody accepts the neighbour's offer in these rounds, so the yield stays single and doesn't
    // double as it did with the guest.
    for (int round = 0; round < 2; ++round) {
        service->Skip(Hours(1));
        EXPECT_EQ(collected(), honeyOfARound) << "a neighbour's help must be accepted";
    }
}

TEST_F(FactoryRules, AFactoryThatReplacesARemovedOneIsNoNewAchievement) {
    constexpr int feedMixer = 1011, achievement = 7;
    // Builds a factory, completes it at once and returns the value the achievement then has. The
    // new factory is the last in the list, which is where its number comes from.
    auto countAfterBuilding = [&](int kind) {
        Ask(Make<FactoryAddReq>(kind, MainTownRef, Make<GrPos>(-21, 21)));
        int64_t no = 0, count = 0;
        AtHome([&] { no = Town().FactoryList.back()->FactoryNo; });
        EXPECT_EQ(ResultOf(Make<FactoryCompleteNowReq>(no, /*shownPrice=*/100)), "Success");
        AtHome([&] { count = Find(Me().AchievementList, &Achievement::GroupRef, achievement)->Value; });
        return count;
    };
    EXPECT_EQ(countAfterBuilding(bakery), 1);
    EXPECT_EQ(ResultOf(Make<FactoryRemoveReq>(1)), "Success");
    // This mixer only makes up for the factory just removed, so the value stays at 1; the next one
    // is a real addition and raises it to 2.
    EXPECT_EQ(countAfterBuilding(feedMixer), 1);
    EXPECT_EQ(countAfterBuilding(feedMixer), 2);
}

// Checks the tables themselves. Each material must be grown, come from animals or waters, or have
// a recipe, and must not need a higher level than the product. As this holds for every recipe, it
// also holds for the materials of materials.
TEST_F(FactoryRules, EveryRecipeCanBeMadeAtTheLevelOfItsProduct) {
    constexpr int firstFromAnimals = 20111, lastFromWaters = 20115;
    AtHome([] {
        for (auto [id, recipe] : Table<Blueprint::FactoryRecipe>()) {
            SCOPED_TRACE(id);
            EXPECT_EQ(recipe->LevLimit, Row<Blueprint::Stuff>(id)->LevLimit);
            EXPECT_LE(Row<Blueprint::Factory>(recipe->Factory)->LevLimit1, recipe->LevLimit);
            for (auto& material : {recipe->Material1, recipe->Material2, recipe->Material3}) {
                if (!material) continue;
                int ref = material->ItemRef;
                // Crops and the fruits of trees are found in their tables, while goods from
                // animals and waters are known only by their range of ids, both ends included.
                bool grows = Row<Blueprint::Crop>(ref) || RowWith(&Blueprint::Tree::FruitID, ref) ||
                             (firstFromAnimals <= ref && ref <= lastFromWaters);
                EXPECT_TRUE(grows || Row<Blueprint::FactoryRecipe>(ref)) << ref;
                EXPECT_LE(Row<Blueprint::Stuff>(ref)->LevLimit, recipe->LevLimit) << ref;
            }
        }
    });
}
}
