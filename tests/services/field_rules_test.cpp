// Trees, flowers and shellfish, on the service's side.
#include "protocol/avatar.h"
#include "protocol/farm.h"
#include "protocol/town.h"
#include "services/rule_test.h"
#include <map>

namespace Rules {
// The tests share a player of level 9, which is enough for apple trees but not for cherry trees.
class FieldRulesTest : public RuleTest {
protected:
    static constexpr int AppleTree = 3001, CherryTree = 3002, Daisy = 30201, Tulip = 30202, Rainbow = 30209;

    FieldRulesTest() {
        AtHome([] { Me().AvatarLevel->Level = 9; });
    }
    static Ref<Record> Planting(int kind) { return Make<TreeAddReq>(kind, MainTownRef, Make<GrPos>(-30, 20)); }
    // Takes the list as a pointer to member, so one helper serves the collect, remove and seed
    // requests alike. Number is deduced from that list, and the int is converted to it before it
    // is appended.
    template<class Request, class Number> static Ref<Record> About(List<Number> Request::* list, int number) {
        auto request = Make<Request>();
        ((*request).*list).push_back(Number(number));
        return request;
    }
};

TEST_F(FieldRulesTest, ARejectedRequestCostsNothing) {
    Enter();
    ASSERT_EQ(ResultOf(Planting(AppleTree)), "Success");
    ASSERT_EQ(ResultOf(About(&FlowerSlotCollectReq::SlotNoList, 1)), "Success");
    ASSERT_EQ(ResultOf(About(&ShellfishCollectReq::ShellfishNoList, 3)), "Success");
    // With the whole balance spent, the later plantings and upgrades must fail for want of money.
    AtHome([] {
        Pay(Coin, Me().AvatarMoney->Coin);
        Pay(Crystal, Me().AvatarMoney->Crystal);
    });
    // The expected results lean on the three requests above: tree 1 has just been planted, slot 1
    // has just been picked and shellfish 3 is already taken. Since a refusal changes nothing, the
    // cases don't disturb each other.
    const std::pair<Ref<Record>, std::string> cases[] = {
        {Planting(CherryTree), "BadLevLimit"},
        {Planting(AppleTree), "UnderflowCoinCrystal"},
        {About(&TreeFruitCollectReq::TreeNoList, 1), "BadTreeFruitAt"},
        {About(&TreeRemoveReq::TreeNoList, 1), "BadTreeState"},
        {Make<TreeReviveReq>(1), "BadTreeState"},
        {Make<TreeFruitBearNowReq>(1, 99), "UnderflowCrystal"},
        {Make<TreeFruitWaterReq>(1), "BadTownPermit"},
        {About(&FlowerSlotCollectReq::SlotNoList, 1), "BadGrowAt"},
        {Make<FlowerSeedSupplyReq>(Tulip, 1), "UnderflowMaterial"},
        {Make<FlowerSeedSupplyReq>(Tulip, -1), "BadSupplyCount"},
        {Make<FlowerSeedSupplyReq>(Daisy, 1), "AlreadySeedOpened"},
        {About(&FlowerSeedActiveReq::ActiveFlowerRefList, Tulip), "BadSeedActiveRef"},
        {Make<FlowerSeedActiveReq>(), "BadSeedActiveRefList"},
        {Make<FlowerInfoSlotUpgradeReq>(5), "BadNewSlot"},
        {Make<FlowerInfoTimeUpgradeReq>(2), "UnderflowCrystal"},
        {About(&ShellfishCollectReq::ShellfishNoList, 3), "BadShellfishNo"},
        {About(&ShellfishCollectReq::ShellfishNoList, 4), "NotReadyToCollect"},
    };
    const std::string before = State();
    for (auto& [request, result] : cases) EXPECT_EQ(ResultOf(request), result) << request->type().name;
    EXPECT_EQ(State(), before);
}

TEST_F(FieldRulesTest, OnlyLivingTreesCountTowardsTheirLimit) {
    for (int tree = 0; tree < 6; ++tree) ASSERT_EQ(ResultOf(Planting(AppleTree)), "Success");
    EXPECT_EQ(ResultOf(Planting(AppleTree)), "OverflowTreeCount");
    // The death of one of six apple trees frees a place, and the next planting takes it. Reviving
    // tree 1 would then make seven living ones.
    AtHome([] { Town().TreeList[0]->State = TreeState::Dead; });
    EXPECT_EQ(ResultOf(Planting(AppleTree)), "Success");
    EXPECT_EQ(ResultOf(Make<TreeReviveReq>(1)), "OverflowTreeCount");
}

TEST_F(FieldRulesTest, EveryFlowerAppearsEventuallyWithoutCrystals) {
    std::map<int, int> grown;
    for (int pick = 0; pick < 600; ++pick) {
        ASSERT_EQ(ResultOf(About(&FlowerSlotCollectReq::SlotNoList, 1)), "Success");
        AtHome([&] {
            auto slot = Town().FlowerSlotList[0];
            ++grown[slot->FlowerRef];
            // Lets the slot be picked again at once. The stock is emptied below, so that the picks
            // don't pile up.
            slot->GrowAt = Now();
            for (auto [id, kind] : Table<Blueprint::Flower>()) Spend(id, OwnedCount(Stock::Stuff, id));
        });
    }
    // The number of kinds is checked first, because reading grown with a missing key would add
    // that key. Daisy must make up more than half of the 600 picks and Rainbow less than 15
    // percent.
    EXPECT_EQ(grown.size(), 5u);
    EXPECT_GT(grown[Daisy], 300) << "the only enabled seed";
    EXPECT_LT(grown[Rainbow], 90);
}
}
