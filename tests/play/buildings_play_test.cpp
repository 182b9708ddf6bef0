// Opening, moving, upgrading and building the town's buildings.
#include "characters/players/player_character.h"
#include "core/game/game_manager.h"
#include "play/play_test.h"
#include "protocol/avatar.h"
#include "protocol/craft.h"
#include "protocol/interior.h"
#include "protocol/money.h"
#include "protocol/shop.h"
#include "protocol/storage.h"
#include "protocol/town.h"
#include "records.h"
#include "services/rules/player.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/town/house_data.h"
#include "state/town/prop_manage_data.h"
#include "state/town/shop_data.h"
#include "ui/framework/gui_util.h"
#include "ui/states/input/input_manager.h"
#include "ui/states/placement/catalogue_card.h"
#include "world/buildings/building_manager.h"
#include "world/buildings/building_object.h"
#include "world/buildings/house_controller.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"

namespace buildings_play_test {
// Rows without a number count up from the one before: Farmhouse is 102, FurnitureShop 601 and
// FurnitureHall 602. The enum is unscoped, so its values can be compared with plain numbers and
// passed as such.
enum Rows {
    Cottage = 101,
    Farmhouse,
    ClosedFurnitureShop = 600,
    FurnitureShop,
    FurnitureHall,
    FirstAquarium = 801,
    Laboratory = 901
};
enum Materials { Plank = 21101 };

class HomePlayOutdoors : public PlayTest {
protected:
    // A Spot is looked up when it is used: laboratory is set here with the fixture, before a test
    // has placed that building.
    const Spot house = Thing(IdentifierType::House), laboratory = Thing(IdentifierType::Laboratory);

    // Changes the service's balance, so it belongs in a lambda that runs there, such as the one
    // given to StartAtLevel.
    static void SetCrystals(int count) { Rules::Me().AvatarMoney->Crystal = count; }
    // Needs a building that stands in the town. The model's name tells the grade, or that the
    // building is under construction, so the tests can check what the player sees and not only the
    // data.
    static std::string ModelOf(InstanceID building) {
        return BuildingManager::Instance().Ctrls.GetOrNull(building)->Object->GetModelName();
    }
    void BuyLaboratory(int crystals) {
        StartAtLevel(12, [=] {
            SetCrystals(crystals);
            // Just the price of the laboratory, so a balance of 0 afterwards shows that it was
            // paid.
            Rules::Me().AvatarMoney->Coin = 4000;
        });
        PlaceFromCatalogue(CatalogueTab::Building, Laboratory, {-25, 14});
        EXPECT_EQ(MyAvatar().Money->Coin(), 0);
    }
    void FinishNow() {
        Tap("UnderConstruction Widget/Button");
        Choose("UnderConstruction Widget/Button"); // crystals take a second tap
    }
    static Ref<LaboratoryData> TheLaboratory() { return Data().GetBuilding<LaboratoryData>(); }
};

TEST_F(HomePlayOutdoors, TheHouseIsUpgradedWithMaterialsThatArePartlyBought) {
    StartAtLevel(6, [] {
        // Fewer planks than the upgrade needs, so the button for a complete set is missing and the
        // rest is bought with crystals.
        Rules::Gain(Plank, 3);
        SetCrystals(100);
    });
    Choose(house);
    CheckScreen("the menu of the house");
    Choose(ActionButtonID::HouseUpgrade);
    CheckScreen("the two grades");
    Choose("Building Upgrade Widget/Button");
    CheckScreen("the materials");
    EXPECT_FALSE(Spot("Requirement/Button").Object());
    Tap("Requirement/Crystal");
    Tap("Requirement/Crystal");
    WaitUntil("the house is larger", [] { return Data().MyHouse->HouseRef->ID == Farmhouse; });
    Play(1);
    CheckScreen("the celebration");
    // A ray is sent into the scene from where the words are on the screen. If it hit the house,
    // the words would lie over it.
    Vec2 words = GUIUtil::UIWorldToUIScreenPoint(Labelled("Upgraded!").Object()->WorldPosition());
    EXPECT_NE(InputManager::Instance().GetRaycastHitObject(GUIUtil::UIScreenPointToRay(words)), house.Object())
        << "the text covers the house";
    WaitUntilCalm();
    CheckScreen("the poster");
    Choose("Exciting Shot Widget/Close");
    EXPECT_EQ(ModelOf(Data().MyHouse->BuildingId), "Farmhouse");
    EXPECT_EQ(MyAvatar().Stuff->FindItemByRefID(Plank), 0);
    EXPECT_LT(MyAvatar().Money->Crystal(), 100);

    Choose(house);
    Choose(ActionButtonID::HouseUpgrade);
    WaitForText("Lv. 15");
    // A finger aimed at the button meets something else first, so the next upgrade can't be tapped
    // below level 15.
    EXPECT_FALSE(Spot("Building Upgrade Widget/Button").AimToTouch().obstacle.empty());
    Back();
    Enter(house);
    CheckScreen("the larger room");
}

TEST_F(HomePlayOutdoors, AnOfferIsRequestedAfterTheMaterialsWereViewedTwice) {
    StartAtLevel(6);
    auto offer = Rules::RowWith(&Blueprint::ChanceShop::Action, Blueprint::ChanceShopAction::HouseUpgrade);
    // The offer is set to come with the second viewing, and its limit equals the player's level.
    offer->Value = 2;
    offer->LevLimit = 6;
    service->Fail("ChanceShopOpenReq", Fault::Parse("BadSaleItemRef")); // the error shows that the request was sent
    Choose(house);
    Choose(ActionButtonID::HouseUpgrade);
    // The first round closes the materials without a request, the second with one. As the service
    // refuses that request, the number of errors equals the number of requests.
    for (size_t requests : {0, 1}) {
        Choose("Building Upgrade Widget/Button");
        Choose("Requirement/Close");
        EXPECT_EQ(TakeErrors().size(), requests);
    }
    LeaveScreens();
}

TEST_F(HomePlayOutdoors, RequestsNoUpgradeIfItsMaterialsCannotBeBought) {
    StartAtLevel(6, [] { SetCrystals(0); });
    service->Fail("HouseUpgradeReq", Fault::Parse("BadHouseGrade")); // the error would show that the request was sent
    Choose(house);
    Choose(ActionButtonID::HouseUpgrade);
    Choose("Building Upgrade Widget/Button");
    Tap("Requirement/Crystal");
    Choose("Requirement/Crystal");
    EXPECT_EQ(TakeErrors(), Texts());
    LeaveScreens();
}

TEST_F(HomePlayOutdoors, AClosedShopShowsAtWhichLevelItOpens) {
    StartAtLevel(5);
    Choose(Thing(IdentifierType::Shop, ClosedFurnitureShop));
    WaitForText("Opens at level 7");
    CheckScreen("too early");
    Back();
    // Level 6 is one below the opening level and already shows the terms, where level 5 got only a
    // notice. The client learns of the new level by logging in again.
    RunOnService([] { SetLevel(6); });
    LogInAgain();
    Choose(Thing(IdentifierType::Shop, ClosedFurnitureShop));
    WaitForText("Lv. 7");
    CheckScreen("the terms");
    Back();
}

TEST_F(HomePlayOutdoors, AShopIsOpenedUpgradedAndEntered) {
    StartAtLevel(11, [] { Rules::Me().AvatarMoney->Coin = 3500; });
    const InstanceID shop{IdentifierType::Shop, 2};
    Choose(shop);
    Choose(ActionButtonID::BuildingRepair);
    CheckScreen("opening");
    // The answer has to be outstanding when the shop is tapped again. Opening and upgrading send
    // the same request, so another tap on the button could pay for the next grade as well.
    service->Fail("ShopUpgradeReq", Fault::Parse("late:1*1"));
    Tap("Building Open Widget/Button");
    Play(0.6f);
    Tap(shop);
    EXPECT_FALSE(Spot(ActionButtonID::BuildingRepair).Object()) << "the tap would buy the next grade";
    WaitUntilCalm();
    EXPECT_EQ(ModelOf(shop), "FurnitureShop");

    Choose(shop);
    Choose(ActionButtonID::BuildingUpgrade);
    Choose("Building Upgrade Widget/Button");
    CheckScreen("the price");
    Choose("Requirement/Button");
    // Of the 3500 coins, opening and upgrading have taken 3000 together.
    EXPECT_EQ(MyAvatar().Money->Coin(), 500);
    EXPECT_EQ(ModelOf(shop), "FurnitureShop2");
    CheckScreen("upgraded");

    Choose(shop);
    EXPECT_FALSE(Spot(ActionButtonID::BuildingUpgrade).Object());
    Choose(ActionButtonID::BuildingEnter);
    EXPECT_EQ(As<ShopData>(Data().Buildings.at(shop))->DpItems.size(), 7u);
    CheckScreen("in the shop");

    // Counts the signs in the room by the name of their objects, so the test sees what stands
    // there and not just the shop's data. Each match adds 1.
    auto soldOutSigns = [] {
        int count = 0;
        GameManager->Scene->InteriorGroup->ForEach([&](SceneObject& part) { count += part.name == "SoldOutA01"; });
        return count;
    };
    RunOnService([] {
        using namespace Rules;
        // Only a message is sent; the shop on the service stays as it was. The second message can
        // therefore restock the stand by sending the shop's real state.
        Notify(player, Make<ShopChangeItemState>(2, 1, ShopItemState::SoldOut, Make<AvatarBaseInfo>()));
    });
    WaitUntil("a stand is sold out", [=] { return soldOutSigns() == 1; }, /*seconds=*/2);
    RunOnService([] { Rules::Notify(player, Rules::From<Orvo::ShopChangeItemUpdate>(Rules::Town().ShopList[1])); });
    WaitUntil("the stand is stocked again", [=] { return soldOutSigns() == 0; }, /*seconds=*/2);
}

TEST_F(HomePlayOutdoors, TakesNoCoinsIfThePlayerCannotAffordAnUpgrade) {
    const InstanceID shop{IdentifierType::Shop, 2};
    // The shop is open already, at a grade that can still be upgraded, and the player's 1000 coins
    // are too few for it.
    StartAtLevel(11, [] { Rules::MyTown().ShopList[1]->ShopRef = FurnitureShop; });
    Choose(shop);
    Choose(ActionButtonID::BuildingUpgrade);
    Choose("Building Upgrade Widget/Button");
    Choose("Requirement/Button");
    CheckScreen("the player can't afford it");
    LeaveScreens();
    EXPECT_EQ(ModelOf(shop), "FurnitureShop");
    EXPECT_EQ(MyAvatar().Money->Coin(), 1000);
}

TEST_F(HomePlayOutdoors, ABuildingIsFinishedAtOnceForCrystals) {
    BuyLaboratory(/*crystals=*/50);
    Choose(laboratory);
    CheckScreen("under construction");
    // The four offsets bring the building towards one side of the picture after another.
    // ClampToScreen would move a box that sticks out, so an unchanged centre shows that it lies
    // inside.
    for (Vec2 beside : {Vec2{14, 0}, {-14, 0}, {0, 12}, {0, -12}}) {
        BringCameraTo(*laboratory.PlaceInTown() + Vec3{beside.x, 0, beside.y});
        Play(1);
        CheckScreen("at the picture's edge");
        const Bounds box = GUIUtil::GetBoundsOnScreen(Spot("UnderConstruction Widget").Object());
        EXPECT_EQ(GUIUtil::ClampToScreen(box.Center(), {box.Size().x, box.Size().y}), box.Center());
    }
    Tap("UnderConstruction Widget/Button");
    Play(0.5f);
    CheckScreen("asks again");
    auto boxOf = [](Spot part) { return GUIUtil::GetBoundsOnScreen(part.Object()); };
    // On the screen y grows upwards, so the question's upper edge has to lie below the lower edge
    // of the time.
    EXPECT_LT(boxOf("CrystalUseConfirm Widget").max.y, boxOf("UnderConstruction Widget/Time").min.y)
        << "the question doesn't cover the remaining time";
    Choose("UnderConstruction Widget/Button");
    EXPECT_EQ(ModelOf(TheLaboratory()->BuildingId), "Laboratory");
    EXPECT_EQ(MyAvatar().Money->Crystal(), 46);
    CheckScreen("finished");
}

TEST_F(HomePlayOutdoors, ConstructionTakesItsTimeIfThePlayerHasNoCrystals) {
    BuyLaboratory(/*crystals=*/0);
    Choose(laboratory);
    FinishNow();
    CheckScreen("no crystals");
    Choose("Multi Shop Widget/Close");
    LeaveScreens();
    EXPECT_EQ(TheLaboratory()->BuildState, BuildingBuildState::NONE);
    EXPECT_EQ(ModelOf(TheLaboratory()->BuildingId), "UnderConstruction_6b6");

    SkipTime(Minutes(15));
    // When the time is over only the model changes. BuildState stays NONE until a tap on the
    // building has completed it.
    EXPECT_EQ(ModelOf(TheLaboratory()->BuildingId), "UnderConstruction_6b6_Done");
    // The first tap is refused and must change nothing; the second sends the request again and
    // succeeds.
    service->Fail("LaboratoryCompleteReq", Fault::Parse("BadBuildTime*1"));
    Choose(laboratory);
    EXPECT_EQ(TakeErrors().size(), 1u) << "refused";
    EXPECT_EQ(TheLaboratory()->BuildState, BuildingBuildState::NONE);
    Choose(laboratory);
    EXPECT_EQ(ModelOf(TheLaboratory()->BuildingId), "Laboratory");
    LeaveScreens();
}

TEST_F(HomePlayOutdoors, ATownCanBuyOneBuildingOfEachKind) {
    auto offers = [] {
        std::string offers;
        for (auto kind : {IdentifierType::Aquarium, IdentifierType::Laboratory, IdentifierType::CraftShop})
            for (auto& entry : Data().PropInfo->GetPropDataList(kind)) {
                CatalogueCard card(*entry, /*moving=*/false);
                offers += card.CanPlace() && card.ShowsPrice() ? card.name + " " : "";
                // A card can be placed exactly when it shows both a price and a count. This is
                // checked for the cards that the text leaves out, too.
                EXPECT_EQ(card.CanPlace(), card.ShowsPrice() && card.ShowsCount()) << card.name;
            }
        return offers;
    };
    StartAtLevel(15, [] { Rules::Me().AvatarMoney->Coin = 3000; });
    EXPECT_EQ(offers(), "Aquarium Laboratory Craft Shop ");
    PlaceFromCatalogue(CatalogueTab::Building, FirstAquarium, {-25, 14});
    EXPECT_EQ(offers(), "Laboratory Craft Shop ");
    OpenCatalogue(CatalogueTab::Building);
    WaitUntilCalm();
    Drag(CatalogueCardOf(FirstAquarium), GridPos(-25, 14));
    WaitForText("Your town can't take any more of these");
    CheckScreen("no second one");
    Back();
}

TEST_F(HomePlayOutdoors, TheCameraFollowsThePlayerToAFarDoor) {
    const InstanceID shop{IdentifierType::Shop, 2};
    StartGrown();
    Choose(shop);
    Tap(ActionButtonID::BuildingEnter);
    // The player has to be still walking at this moment. The distance to the shop proves it; near
    // the door, the camera's position would say little about following.
    Play(1.5f);
    Vec3 lookedAt = GameManager->Scene->CameraController->GetLookAtPos();
    EXPECT_GT(DistanceTo(shop), 10);
    EXPECT_LT(Length(lookedAt - Player()->object->WorldPosition()), 2);
    WaitUntilCalm();
}

TEST_F(HomePlayOutdoors, AMarkerLeadsToTheHouseWhenFurnitureArrives) {
    StartAtLevel(6);
    Choose(house);
    BringCameraTo({0, 0, 0});
    BuildingManager::Instance().FindHouse()->ShowHouseLocator();
    Play(1);
    CheckScreen("the marker");
    Choose("House Locator Widget/Arrow");
    Vec3 lookedAt = GameManager->Scene->CameraController->GetLookAtPos();
    EXPECT_LT(Length(lookedAt - *house.PlaceInTown()), 3);
    EXPECT_FALSE(Spot(ActionButtonID::BuildingEnter).Object()) << "the menu is closed";

    TeleportTo(GridPos(Vec2{house.PlaceInTown()->x, house.PlaceInTown()->z + 4}));
    // Now the marker is shown just before the player goes in, so it is up when the room replaces
    // the town and has to be removed then.
    Choose(house);
    BuildingManager::Instance().FindHouse()->ShowHouseLocator();
    Tap(ActionButtonID::BuildingEnter);
    WaitUntil("the player is in the house", [] { return Data().IsInHome() && GameManager->IsTownActive(); });
    Play(0.5f);
    EXPECT_FALSE(Spot("House Locator Widget").Object()) << "it would lead the player out of the room";
}

TEST_F(HomePlayOutdoors, BuildingsAreMovedByALongPress) {
    StartGrown([] { Rules::MyTown().FieldDecoList.clear(); }); // the lanes would be in the way
    // Filled after StartGrown, because the ID of the house comes from the client's data.
    struct {
        InstanceID building;
        GridPos to;
    } moves[] = {
        {Data().MyHouse->BuildingId, {-32, 10}},
        {{IdentifierType::WareHouse, 2}, {-19, 7}},
        {{IdentifierType::Shop, 1}, {1, -17}},
    };
    for (auto [building, to] : moves) {
        PickUp(building);
        MoveFingerTo(to);
        Release();
        Choose("MoveOutdoor Widget/Place");
        // The data and the object in the scene each keep a position, and both have to follow the
        // move.
        EXPECT_EQ(Data().Buildings.at(building)->LocalGridPos, to) << building.ToString();
        EXPECT_EQ(BuildingManager::Instance().Ctrls.GetOrNull(building)->Placement.OriginPos, to);
    }
    CheckScreen("moved");
}
}
