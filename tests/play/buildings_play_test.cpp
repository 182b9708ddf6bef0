// Opening, moving, upgrading and building the town's buildings.
#include "play/play_test.h"
#include "protocol/avatar.h"
#include "protocol/craft.h"
#include "protocol/interior.h"
#include "protocol/money.h"
#include "protocol/shop.h"
#include "protocol/storage.h"
#include "protocol/town.h"
#include "services/rules/player.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/town/house_data.h"
#include "state/town/shop_data.h"
#include "world/buildings/building_manager.h"
#include "world/buildings/building_object.h"

namespace buildings_play_test {
enum Rows { Cottage = 101, Farmhouse, ClosedFurnitureShop = 600, FurnitureShop, FurnitureHall, Laboratory = 901 };
enum Materials { Plank = 21101 };

class HomePlayOutdoors : public PlayTest {
protected:
    const Spot house = Thing(IdentifierType::House), laboratory = Thing(IdentifierType::Laboratory);

    void StartAtLevel(int level, Action<> arrange = nullptr) {
        Start([=] {
            Rules::Me().AvatarLevel->Level = Rules::Me().AvatarLevel->RewardLevel = int16_t(level);
            Call(arrange);
        });
    }
    void Choose(Spot button) {
        Tap(button);
        WaitUntilCalm();
    }
    static void SetCrystals(int count) { Rules::Me().AvatarMoney->Crystal = count; }
    static std::string ModelOf(InstanceID building) {
        return BuildingManager::Instance().Ctrls.GetOrNull(building)->Object->GetModelName();
    }
    void StartWithLaboratoryInScaffold(int crystals) {
        StartAtLevel(12, [=] {
            SetCrystals(crystals);
            Rules::MyTown().Laboratory =
                Rules::Make<Orvo::Laboratory>(int(Laboratory), Rules::MainTownRef, Rules::Make<Orvo::GrPos>(-20, 15),
                    Blueprint::Direction::South, Orvo::LaboratoryState::WaitForBuild, Rules::Now() + Minutes(15));
        });
    }
    static Ref<LaboratoryData> TheLaboratory() { return Data().GetBuilding<LaboratoryData>(); }
};

TEST_F(HomePlayOutdoors, TheHouseGrowsForMaterialsOfWhichTheMissingAreBought) {
    StartAtLevel(6, [] {
        Rules::Gain(Plank, 3);
        SetCrystals(100);
    });
    Choose(house);
    Moment("the menu of the house");
    Choose(ActionButtonID::HouseUpgrade);
    Moment("the two grades");
    Choose("Building Upgrade Widget/Button");
    Moment("the materials");
    EXPECT_FALSE(Spot("Requirement/Button").Object());
    Tap("Requirement/Crystal");
    Tap("Requirement/Crystal");
    WaitUntil("the house has grown", [] { return Data().MyHouse->HouseRef->ID == Farmhouse; });
    Play(1);
    Moment("the celebration");
    Play(3);
    if (Spot("Exciting Shot Widget").Object()) Back();
    WaitUntilCalm();
    EXPECT_EQ(ModelOf(Data().MyHouse->BuildingId), "Farmhouse");
    EXPECT_EQ(Mine().Stuff->FindItemByRefID(Plank), 0);
    EXPECT_LT(Mine().Money->Crystal(), 100);

    Choose(house);
    Choose(ActionButtonID::HouseUpgrade);
    See("Lv. 15");
    EXPECT_FALSE(Spot("Building Upgrade Widget/Button").AimToTouch().obstacle.empty());
    Back();
    Choose(house);
    Choose(ActionButtonID::BuildingEnter);
    Moment("the larger room");
}

TEST_F(HomePlayOutdoors, AClosedShopTellsWhatItWaitsFor) {
    StartAtLevel(5);
    Choose(Thing(IdentifierType::Shop, ClosedFurnitureShop));
    See("Opens at level 7");
    Moment("too early");
    Back();
    OnService([] { Rules::Me().AvatarLevel->Level = Rules::Me().AvatarLevel->RewardLevel = 6; });
    LogInAgain();
    Choose(Thing(IdentifierType::Shop, ClosedFurnitureShop));
    See("Lv. 7");
    Moment("the terms");
    Back();
}

TEST_F(HomePlayOutdoors, AShopIsOpenedUpgradedAndEntered) {
    StartAtLevel(11, [] { Rules::Me().AvatarMoney->Coin = 3500; });
    const InstanceID shop{IdentifierType::Shop, 2};
    Choose(shop);
    Choose(ActionButtonID::BuildingRepair);
    Moment("opening");
    Choose("Building Open Widget/Button");
    EXPECT_EQ(ModelOf(shop), "FurnitureShop");

    Choose(shop);
    Choose(ActionButtonID::BuildingUpgrade);
    Choose("Building Upgrade Widget/Button");
    Moment("the price");
    Choose("Requirement/Button");
    EXPECT_EQ(Mine().Money->Coin(), 500);
    EXPECT_EQ(ModelOf(shop), "FurnitureShop2");
    Moment("upgraded");

    Choose(shop);
    EXPECT_FALSE(Spot(ActionButtonID::BuildingUpgrade).Object());
    Choose(ActionButtonID::BuildingEnter);
    EXPECT_EQ(As<ShopData>(Data().Buildings.at(shop))->DpItems.size(), 7u);
    Moment("in the shop");
}

TEST_F(HomePlayOutdoors, BuildingsAreMovedByALongPress) {
    StartGrown();
    struct {
        InstanceID building;
        GridPos to;
    } moves[] = {
        {Data().MyHouse->BuildingId, {-32, 10}},
        {{IdentifierType::WareHouse, 2}, {-19, 7}},
        {{IdentifierType::Shop, 1}, {1, -17}},
    };
    for (auto [building, to] : moves) {
        Press(building);
        Play(0.7f);
        MoveTo(to);
        Release();
        Choose("MoveOutdoor Widget/Place");
        EXPECT_EQ(Data().Buildings.at(building)->LocalGridPos, to) << building.ToString();
        EXPECT_EQ(BuildingManager::Instance().Ctrls.GetOrNull(building)->Placement.OriginPos, to);
    }
    Moment("moved");
}
}
