/*
 * Checks how factories, facilities, livestock, ranches, trees and specialty makers derive their
 * state from a stored time and the server's clock. The objects under test keep little themselves:
 * products, skins and animals are looked up in the town's data, skills and materials in the
 * player's. A test therefore fills the tables and these stores first, then asks the object. Many
 * cases sit exactly on a boundary or one tick beside it, because the kinds of objects treat
 * equality differently.
 */
#include "protocol/facility.h"
#include "protocol/factory.h"
#include "protocol/ranch.h"
#include "protocol/storage.h"
#include "state/avatar/storage_data.h"
#include "state/production/facility_data.h"
#include "state/production/factory_data.h"
#include "state/production/ranch_data.h"
#include "state/production/specialty_maker_data.h"
#include "state/production/tree_data.h"
#include "state/town_test.h"

namespace {
class ProductionTest : public TownTest {
protected:
    static constexpr auto queued = Orvo::FactoryProductState::WaitOrComplete;
    FactoryData factory;

    ProductionTest() {
        SetRows<Blueprint::Factory>({"'ID':5"});
        factory.Set(/*factoryID=*/1, 5, /*townRefID=*/1);
    }
    // The products are kept in the town's data under the factory's ID, not in the factory. at()
    // throws if that factory has no entry.
    Ref<FactoryProductData> Queue() { return data.FactoryProducts.at(1); }
};
}

TEST_F(ProductionTest, ABuildingWaitsForItsTimeAndThenForThePlayer) {
    using enum Orvo::FactoryState;
    // At exactly buildAt the waiting is over and the building can be completed. In the Normal
    // state the time has no influence.
    for (auto [state, buildAt, isBuilding, isDone] : {std::tuple(WaitForBuild, noon + tick, true, false),
             {WaitForBuild, noon, false, true}, {Normal, noon + tick, false, false}, {Normal, noon, false, false}}) {
        factory.SetState(state, buildAt);
        EXPECT_EQ(factory.IsWaitForBuild(), isBuilding);
        EXPECT_EQ(factory.IsWaitForBuildComplete(), isDone);
    }
}

TEST_F(ProductionTest, AProductIsInProgressBeforeItsTimeAndCompleteAfterIt) {
    // This number doesn't fit in 32 bits, so the test fails if it is narrowed anywhere on the way.
    constexpr int64_t productNo = 5'000'000'000;
    constexpr auto onHold = Orvo::FactoryProductState::Hold;
    EXPECT_FALSE(factory.IsProcessing() || factory.HasCompleteProduct());
    factory.AddProductItem(productNo, 7, {}, onHold);
    // A product due exactly now is neither in progress nor complete, and one on hold is neither
    // whatever its time. The completed case comes last because the checks after the loop need a
    // complete product.
    for (auto [state, finishAt, isProcessing, isComplete] : {std::tuple(queued, noon + tick, true, false),
             {queued, noon, false, false}, {onHold, noon + tick, false, false}, {onHold, noon - tick, false, false},
             {queued, noon - tick, false, true}}) {
        Queue()->ChangeProductState(productNo, finishAt, state);
        EXPECT_EQ(factory.IsProcessing(), isProcessing);
        EXPECT_EQ(factory.HasCompleteProduct(), isComplete);
    }
    // There is no product 1, so this must leave the queue as it is.
    Queue()->Remove(1);
    EXPECT_EQ(factory.GetCompleteProductList().size(), 1u);
    Queue()->Remove(productNo);
    EXPECT_FALSE(factory.HasCompleteProduct());
}

TEST_F(ProductionTest, FinishingOneProductMovesTheOtherUnfinishedOnes) {
    // The products are due at 11:00, 13:00, 14:00 and 15:00. Finishing number 2 with a shift of
    // -30 minutes clears its own time and moves 1 to 12:30 and 3 to 14:30, while -1 stays at 11:00
    // because it was already finished.
    for (int no : {-1, 1, 2, 3}) factory.AddProductItem(no, 7, noon + Hours(no), queued);
    factory.ProductFinishNow(2, Minutes(-30));
    std::vector<DateTime> times;
    for (auto& product : Queue()->Products) times.push_back(product->FinishAt);
    EXPECT_EQ(times, (std::vector{noon - Hours(1), noon + Minutes(30), DateTime(), noon + Minutes(150)}));
}

TEST_F(ProductionTest, AFactoryUsesTheActiveSkinOrItsDefault) {
    SetRows<Blueprint::FactorySkin>(
        {"'ID':1,'Factory':6,'Default':true", "'ID':2,'Factory':5", "'ID':3,'Factory':5,'Default':true"});
    // Skins stay in the town's data from one call to the next, so each result depends on the calls
    // before it.
    auto skinAfter = [&](int32_t skinRef, bool apply) {
        (data.FactorySkins[skinRef] = New<FactorySkinData>())->SetSkinData(skinRef, apply);
        factory.FindActiveSkin();
        return factory.ActiveSkinRef ? factory.ActiveSkinRef->ID : 0;
    };
    // Skin 1 belongs to factory 6 and 99 has no row. Skin 3 is the default of factory 5 but isn't
    // among the town's skins yet, so there is nothing to fall back on.
    EXPECT_EQ(skinAfter(1, true), 0);
    EXPECT_EQ(skinAfter(99, true), 0);
    EXPECT_EQ(skinAfter(2, true), 2);
    EXPECT_EQ(skinAfter(3, false), 2);
    // Skin 2 is no longer applied, so the factory falls back to 3, which is there without being
    // applied.
    EXPECT_EQ(skinAfter(2, false), 3);
}

TEST_F(ProductionTest, AnExpiredSkillDoesNotHideARunningOne) {
    SetRows<Blueprint::FactorySkill>({"'ID':1,'Factory':5,'Type':'ProductReorder'",
        "'ID':2,'Factory':5,'Type':'ProductReorder'", "'ID':3,'Factory':6"});
    for (auto& skill :
        MakeRecords<Orvo::FactorySkill>({"'SkillRef':1", "'SkillRef':2", "'SkillRef':3", "'SkillRef':99"})) {
        // Skill 1 ends at 13:00 and skill 2 at 14:00. Skill 3 is for another factory and 99 has no
        // row, so neither may be found.
        skill->EndAt = noon + Hours(skill->SkillRef);
        me->FactorySkills.push_back(New<FactorySkillData>(skill));
    }
    factory.FindActiveSkill();
    // The second call must rebuild the list; if it appended, there would be four skills.
    factory.FindActiveSkill();
    EXPECT_EQ(factory.ActiveSkills.size(), 2u);
    ServerClock->Set(noon + Hours(1));
    EXPECT_FALSE(factory.GetActiveSkill(1));
    // Skills 1 and 2 have the same type. The search must go on past the first, which ended at this
    // very moment, and return the second.
    EXPECT_EQ(factory.GetActiveSkillByType(Blueprint::FactorySkillType::ProductReorder), me->FactorySkills[1]);
}

TEST_F(ProductionTest, AFacilityNeedsItsTimeAndItsMaterialsToBeCompleted) {
    SetRows<Blueprint::Stuff>({"'ID':7"});
    SetRows<Blueprint::Facility>({"'ID':5,'Material2':{'ItemRef':7,'Count':2}"});
    me->Stuff =
        New<StorageStuffData>(MakeRecord<Orvo::BarnInfo>("'BarnItemList':[{'BarnItemRef':7,'BarnItemCount':2}]"));
    FacilityData facility;
    facility.Set(1, 5, 1);
    facility.SetState(Orvo::FacilityState::WaitForBuild, noon + tick);
    EXPECT_FALSE(facility.CheckMatForComplete());
    ServerClock->Set(noon + tick);
    EXPECT_TRUE(facility.CheckMatForComplete());
    // The time has come, but one of the two required items is now missing.
    me->Stuff->Items.at(7)->SetCount(1);
    EXPECT_FALSE(facility.CheckMatForComplete());
    // One item is already delivered to the second material, and with the one in the barn that
    // makes the two it needs.
    facility.SetMaterialQty(0, 1, 0);
    EXPECT_TRUE(facility.CheckMatForComplete());
}

TEST_F(ProductionTest, LivestockRemembersWhetherItWasFedOrGathered) {
    const DateTime hungry, ready = noon - tick, later = noon + Hours(1);
    // An animal without a time is hungry. Getting a time means it was fed, and losing one that has
    // passed means it was gathered. A mere change of time is neither, and at exactly noon the
    // product doesn't count as ready yet.
    for (auto [before, after, fed, gathered] : {std::tuple(hungry, later, true, false), {ready, hungry, false, true},
             {later, ready, false, false}, {noon, hungry, false, false}}) {
        LivestockData cow;
        cow.Set(1, 5, 1, before);
        // Both flags start as true, so a false result shows that SetProduceAt cleared them.
        cow.JustFed = cow.JustGathered = true;
        cow.SetProduceAt(after);
        EXPECT_EQ(cow.JustFed, fed);
        EXPECT_EQ(cow.JustGathered, gathered);
    }
}

TEST_F(ProductionTest, ARanchCountsItsOwnAnimals) {
    SetRows<Blueprint::Ranch>({"'ID':5,'MaxLivestockQty':4"});
    RanchData ranch;
    ranch.Set(/*ranchID=*/1, 5, 1);
    // The ranch lists all four numbers and is full, but the data files animal 4 under ranch 2. It
    // must be left out of the counts: 1 and 3 are hungry, and 2 has a product.
    for (auto [ranchNo, animalNo, produceAt] :
        {std::tuple(1, 1, DateTime()), {1, 2, noon - tick}, {1, 3, DateTime()}, {2, 4, DateTime()}}) {
        auto cow = New<LivestockData>();
        cow->Set(int16_t(animalNo), 5, ranchNo, produceAt);
        data.AddLivestock(cow);
        ranch.AddLivestock(int16_t(animalNo));
    }
    EXPECT_TRUE(ranch.IsFull());
    EXPECT_EQ(ranch.CalcHungryLivestockCount(), 2);
    EXPECT_EQ(ranch.CalcLivestockCountHasProduct(), 1);
    // Animal 1 disappears from the data only and animal 2 from the ranch's list only. The search
    // must skip the number without an animal, which leaves 3.
    data.RemoveLivestock(1, 1);
    ranch.RemoveLivestock(2);
    EXPECT_FALSE(ranch.IsFull());
    EXPECT_EQ(ranch.FindLivestock([](auto) { return true; })->AnimalNo, 3);
}

TEST_F(ProductionTest, ATreeBearsFruitOnTimeUnlessItHasWilted) {
    using enum TreeData::TreeState;
    constexpr auto unknownState = Orvo::TreeState(7);
    TreeData tree;
    // One tree goes through the cases in order. A state the code doesn't know leaves the decision
    // to the time, except that a dead tree stays dead until a known state arrives. Here the fruit
    // is there at exactly fruitAt.
    for (auto [sent, fruitAt, state] : {std::tuple(Orvo::TreeState::Growing, noon + tick, Growing),
             {unknownState, noon, HasFruit}, {Orvo::TreeState::Dead, noon, Dead}, {unknownState, noon, Dead},
             {Orvo::TreeState::Growing, noon, HasFruit}}) {
        tree.SetTreeState(sent, fruitAt, 1, nullptr);
        EXPECT_EQ(tree.State(), state);
    }
}

TEST_F(ProductionTest, ASpecialtyIsDoneOnceItsTimeIsUp) {
    SpecialtyMakerData maker;
    // The default time lies far in the past but means that nothing is being made, so it must not
    // count as done.
    for (auto [finishAt, isDone] : {std::pair(DateTime(), false), {noon, false}, {noon - tick, true}}) {
        maker.FinishAt = finishAt;
        EXPECT_EQ(maker.HasProduct(), isDone);
    }
}
