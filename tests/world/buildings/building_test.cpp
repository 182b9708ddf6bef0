/*
 * Tests how buildings look and behave in the town, from the first scaffold to the opened building.
 * A test puts records into the game's data, as a response from the server would, shows them
 * through the building manager, lets frames or game time pass, and then checks models, effects,
 * workers, marks and occupied grid cells. Most changes to the data are followed by a call that
 * makes the controller look at them again. The last tests define a kind of their own and check
 * construction styles and the posts of workers directly.
 */
#include "built_town_test.h"
#include "core/jobs/job_helper.h"
#include "engine/audio/audio_source.h"
#include "engine/physics/collider.h"
#include "foundation/text/format.h"
#include "jobs/shops/shop_jobs.h"
#include "jobs/town/town_bag_jobs.h"
#include "protocol/avatar.h"
#include "protocol/craft.h"
#include "protocol/fish.h"
#include "protocol/shop.h"
#include "protocol/storage.h"
#include "state/avatar/storage_data.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/town_place.h"
#include "ui/states/manager/ui_manager.h"
#include "world/buildings/aquarium_controller.h"
#include "world/buildings/building_manager.h"
#include "world/buildings/building_object.h"
#include "world/buildings/house_controller.h"
#include "world/buildings/shop_controller.h"
#include "world/buildings/ware_house_controller.h"
#include "world/construction/construction_scaffold.h"
#include "world/construction/construction_workers.h"
#include "world/creatures/creature_controller.h"
#include "world/creatures/creature_manager.h"
#include "world/effects/cue_bird_nest.h"
#include <set>

namespace {
// The members are initialized before the body of a test runs, so `obstaclesOfMap` is counted
// before the test has shown a building, and Obstacles() yields what was added since.
class BuildingTest : public BuiltTownTest {
protected:
    using enum BuildingBuildState;
    static constexpr int CellsOfBuilding = 25;
    const GridPos onTerrace{53, 23};
    // The common beginning of the records. It ends in a comma, so a further member must follow.
    const std::string place = "'TownRef':1,'Pos':{'X':-30,'Y':30},'Direction':'South',";
    const int obstaclesOfMap = CountCellsWith(GridOccupants::PathObstacle);
    BuildingManager& buildings = BuildingManager::Instance();

    // `timeLeft` is counted from now; with the default of zero the construction time is over
    // already. `state` may disagree with `onServer`, as it does between a request and its
    // response.
    Ref<LaboratoryData> Laboratory(BuildingBuildState state, Orvo::LaboratoryState onServer, TimeSpan timeLeft = {}) {
        Jobs::SetLaboratoryData(MakeRecord<Orvo::Laboratory>(place + "'LaboratoryRef':901"));
        auto laboratory = data.GetBuilding<LaboratoryData>();
        laboratory->SetBuildingState(Now() + timeLeft, onServer);
        laboratory->BuildState = state;
        return laboratory;
    }
    Ref<BuildingController> ShowJustPlaced() {
        return buildings.Show(Laboratory(CONSTRUCTSTART, Orvo::LaboratoryState::WaitForBuild, Minutes(10)));
    }
    // `items` goes between the brackets of the list as it is. The current goods last ten minutes
    // from now and count as seen, so no bird comes at first.
    Ref<ShopController> ShowShop(const std::string& items = "") {
        Jobs::SetShopData({MakeRecord<Orvo::Shop>(place + "'ShopNo':1,'ShopRef':601,'ItemList':[" + items + "]")});
        data.GetBuilding<ShopData>()->DpExpireAt = Now() + Minutes(10);
        data.GetBuilding<ShopData>()->SetShopChanged(false);
        return As<ShopController>(buildings.Show(data.GetBuilding<ShopData>()));
    }
    // Runs two frames itself, so that callers can check the marks at once.
    Ref<AquariumController> ShowAquarium(const std::string& members) {
        Jobs::SetAquariumData(MakeRecord<Orvo::Aquarium>(place + "'AquariumRef':801,'State':'Normal'," + members));
        auto aquarium = As<AquariumController>(buildings.Show(data.GetBuilding<AquariumData>()));
        RunFrames(2);
        return aquarium;
    }

    int Obstacles() { return CountCellsWith(GridOccupants::PathObstacle) - obstaclesOfMap; }
    int Workers() const {
        return int(std::ranges::count(scene.AnimalGroup->Children(), "lemur01", &SceneObject::name));
    }
    // Looks for the clip of a completed construction, not for other sounds. `template` is needed
    // because the type of `root` depends on the lambda's parameter.
    static bool IsAnythingHeard() {
        return std::ranges::any_of(Scene::Roots(), [](auto& root) {
            return std::ranges::any_of(root->template GetAllInChildren<AudioSource>(),
                [](auto& source) { return source->clip && source->clip->name == "3D-Construction-Complete"; });
        });
    }
};

// Shows the laboratory once for each row and removes it at the end of the turn, so that the next
// row finds the cells free.
TEST_F(BuildingTest, EachBuildStateHasItsLook) {
    using enum Orvo::LaboratoryState;
    const std::string working = "UnderConstruction_6b6", finished = "UnderConstruction_6b6_Done";
    // `growsOutOf` names the old model that stays while the new one grows. The row of
    // COMPLETECLICKED, for example, expects the laboratory at less than 0.7 of its size, the
    // finished site still present, and fireworks.
    const struct {
        BuildingBuildState state;
        Orvo::LaboratoryState onServer;
        int minutesLeft;
        std::string model, growsOutOf;
        bool workers, burst, fireworks;
    } looks[] = {
        {FIRSTPLACE, WaitForBuild, 5, working, "", true, false, false},
        {FIRSTPLACE, WaitForBuild, 0, finished, "", false, false, false},
        {FIRSTPLACE, Normal, 0, "Laboratory", "", false, false, false},
        {NONE, Normal, 0, "Laboratory", "", false, true, false},
        {COMPLETEAUTO, WaitForBuild, 0, finished, working, false, true, false},
        {COMPLETECLICKED, Normal, 0, "Laboratory", finished, false, true, true},
        {COMPLETENOW, Normal, 0, "Laboratory", working, false, true, true},
        // requested, but shown again before the response
        {COMPLETENOW, WaitForBuild, 5, working, "", true, true, false},
        {COMPLETEAUTO, WaitForBuild, 5, working, "", true, true, false},
    };
    for (auto& look : looks) {
        SCOPED_TRACE(Name(look.state) + " " + look.model);
        auto laboratory = Laboratory(look.state, look.onServer, Minutes(look.minutesLeft));
        auto holder = buildings.Show(laboratory)->Object;
        RunFrames(1);
        EXPECT_EQ(holder->Model()->name, look.model);
        EXPECT_EQ(Workers() >= 2, look.workers);
        EXPECT_EQ(Shows(holder->object, "FX_Place_6b6"), look.burst);
        EXPECT_EQ(Shows(holder->object, "FX_FireWork_01_6b6"), look.fireworks);
        EXPECT_EQ(CountCellsWith(GridOccupants::Building), CellsOfBuilding);
        EXPECT_FALSE(grids.IsWalkable(true, -30, 30));
        if (!look.growsOutOf.empty()) {
            EXPECT_TRUE(holder->Find(look.growsOutOf));
            EXPECT_LT(holder->Model()->scale.x, 0.7f);
            EXPECT_EQ(laboratory->BuildState, NONE) << "its effect is shown only once";
        }

        // Long enough for the growth to end. The number of children then shows that the old model
        // is gone.
        Run(6.5f);
        EXPECT_EQ(holder->Model()->scale.x, 1);
        EXPECT_EQ(holder->object->Children().size(), look.workers ? 2u : 1u)
            << "the model, and the sockets if there are workers";
        buildings.Despawn(laboratory->BuildingId);
        RunFrames(1);
        EXPECT_EQ(Workers() + Obstacles() + CountCellsWith(GridOccupants::Building), 0);
    }
}

TEST_F(BuildingTest, ANewBuildingRisesIsWorkedOnAndWaitsToBeOpened) {
    auto site = ShowJustPlaced();
    auto rising = site->Scaffold->Find("DRT");
    EXPECT_EQ(rising->position.y, -2.5f);
    EXPECT_TRUE(Shows(site->GetSceneObject(), "FX_UnderConstruct_5b5_Doing"));
    Run(2);
    EXPECT_GT(rising->position.y, -1.2f);
    auto firstWorker = site->GetLemurs().at(0)->Object;

    Run(2);
    // `rising` turns null when its object is destroyed, so this shows that the scaffold has really
    // left the scene.
    ASSERT_TRUE(!site->Scaffold && !rising);
    EXPECT_EQ(site->Object->Model()->name, "UnderConstruction_6b6");
    EXPECT_EQ(site->GetLemurs().at(0)->Object, firstWorker);
    for (auto& worker : site->GetLemurs())
        EXPECT_TRUE(worker->GetSceneObject()->First([](auto& part) { return part.name.starts_with("tool_"); }));

    // The end of the construction time must change the model by itself, without a call of
    // ChangeBuildingObject.
    AdvanceTime(Minutes(10));
    EXPECT_EQ(site->Object->Model()->name, "UnderConstruction_6b6_Done");
    EXPECT_EQ(Workers(), 0);
    EXPECT_FALSE(IsAnythingHeard()) << "the player hasn't opened it yet";

    data.GetBuilding<LaboratoryData>()->BuildingState = Orvo::LaboratoryState::Normal;
    site->ChangeBuildingObject();
    EXPECT_TRUE(IsAnythingHeard());
}

// Two effects are cut short, the rising of the scaffold and the growth of the new model. In both
// cases the return must show the final state, neither resuming the effect nor leaving remains.
TEST_F(BuildingTest, AnEffectInterruptedByGoingIndoorsHasEndedAtTheReturn) {
    auto site = ShowJustPlaced();
    // The scaffold is still rising now: the test above finds it after a Run of 2 and misses it
    // after 4.
    Run(1);
    GoIndoors();
    Run(1);
    GoOutdoors();
    RunFrames(2);
    EXPECT_FALSE(site->Scaffold);
    EXPECT_EQ(scene.BuildingGroup->Children().size(), 1u);
    EXPECT_TRUE(site->GetLemurs().at(0)->GetSceneObject()->Active());

    data.GetBuilding<LaboratoryData>()->BuildingState = Orvo::LaboratoryState::Normal;
    site->SetEffectType(COMPLETENOW);
    site->ChangeBuildingObject();
    Run(0.3f);
    GoIndoors();
    GoOutdoors();
    RunFrames(1);
    EXPECT_EQ(site->Object->Model()->scale.x, 1);
    EXPECT_FALSE(site->Object->Find("UnderConstruction_6b6"));
}

// While a building is in the hand it occupies no cells, but its construction time goes on. The new
// model must therefore appear where the hand holds it, without claiming cells there.
TEST_F(BuildingTest, APickedUpBuildingStaysInTheHandWhenItIsFinished) {
    auto site = buildings.Show(Laboratory(NONE, Orvo::LaboratoryState::WaitForBuild, Minutes(1)));
    RunFrames(1);
    site->BeginPlacing();
    site->Placement.SetPlacePos({-22, 33});

    AdvanceTime(Minutes(1));
    EXPECT_EQ(site->Object->Model()->name, "UnderConstruction_6b6_Done");
    EXPECT_EQ(site->GetSceneObject()->position.x, -22);
    EXPECT_EQ(Obstacles() + CountCellsWith(GridOccupants::Building), 0);

    // Pretends that a grade has a larger area.
    Row<Blueprint::Laboratory>(901)->Area = MakeRecord<Orvo::GrSize>("'Width':7,'Height':5");
    // The larger area takes effect while the building is still in the hand. Putting it down then
    // takes 7 x 5 = 35 cells, and removing it must free the same 35, not the former 25.
    site->ChangeBuildingObject();
    site->EndPlacing();
    EXPECT_EQ(CountCellsWith(GridOccupants::Building), 35);
    buildings.Despawn(site->ID());
    EXPECT_EQ(CountCellsWith(GridOccupants::Building), 0);
}

TEST_F(BuildingTest, WorkersFollowTheirSiteWhenItIsMoved) {
    auto laboratory = Laboratory(NONE, Orvo::LaboratoryState::WaitForBuild, Minutes(5));
    auto site = buildings.Show(laboratory);
    RunFrames(1);
    // For the first place the workers are removed before the move; for the second they are still
    // at work. Either way they must be at the new site a frame later.
    for (GridPos place : {GridPos{-20, 30}, GridPos{-30, 40}}) {
        // First the player picks it up; then somebody else moves it.
        if (place.gridY == 30) site->RemoveCreatureCtrl();
        laboratory->LocalGridPos = place;
        buildings.Move(laboratory);
        RunFrames(1);
        EXPECT_GE(Workers(), 2);
        // The centres lie ten or more apart, so a worker left within 5 of the old one would be at
        // least 5 away from the new one and fail.
        Vec2 centre(float(place.gridX), float(place.gridY));
        for (auto& worker : site->GetLemurs()) EXPECT_LT(Length(worker->Object->currentPosition - centre), 5);
    }
    EXPECT_EQ(CountCellsWith(GridOccupants::Building), CellsOfBuilding);
}

TEST_F(BuildingTest, APlaceholderBecomesTheBuildingThatTheServerConfirms) {
    auto preview =
        New<ShopData>()->Set(0, 601, MainMap, MakeRecord<Orvo::GrPos>("'X':-30,'Y':30"), Blueprint::Direction::South);
    auto placeholder = buildings.Show(preview);
    RunFrames(1);
    EXPECT_EQ(Obstacles() + CountCellsWith(GridOccupants::Building), 0);
    EXPECT_FALSE(Shows(placeholder->GetSceneObject(), "FX_Place_6b6")) << "it is still in the player's hand";

    // This is the same shop, 601, at the same position as the preview, so Show must return the
    // existing controller instead of adding a second.
    EXPECT_EQ(ShowShop(), placeholder);
    EXPECT_EQ(buildings.Ctrls.Count(), 1);
    EXPECT_EQ(CountCellsWith(GridOccupants::Building), CellsOfBuilding);
    // No shop 602 stands in the town. The search must find 601 instead, since the grades of one
    // type of shop count as the same building.
    AddRow<Blueprint::Shop>(602, "'ShopType':'FurnitureShop','Grade':2");
    EXPECT_EQ(buildings.FindByRefID(IdentifierType::Shop, 602), placeholder) << "of any grade";
    EXPECT_FALSE(buildings.FindByRefID(IdentifierType::Shop, 501) || buildings.FindEquipmentShop());
    EXPECT_EQ(buildings.FindFurnitureShop(), placeholder);
}

TEST_F(BuildingTest, ABirdSitsOnTheLaboratoryWhileASkillCanBeUpgraded) {
    me->SetSkillData(MakeRecords<Orvo::AvatarSkill>({"'SkillType':'Farm','SkillLevel':2,'SkillExp':240"}));
    auto nest = buildings.Show(Laboratory(NONE, Orvo::LaboratoryState::Normal))->Object->Get<CueBirdNest>();
    RunFrames(1);
    // Here the bird needs 600 coins and 5 tickets; one less of either keeps it away. No frame runs
    // before the check, so the nest has to react to the changes at once.
    for (auto [coins, tickets, sits] : {std::tuple{600, 4, false}, {600, 5, true}, {599, 5, false}, {600, 5, true}}) {
        me->Ticket->SetCount(4000, tickets);
        me->Ticket->ChangedAt.SetAndNotify({});
        me->Money->SetCoin(coins);
        me->Money->ResetFX();
        EXPECT_EQ(nest->HasBird(), sits) << coins << " " << tickets;
    }
    // Coins and tickets still suffice from the last case, so the level alone must drive the bird
    // away.
    me->SetSkillData(MakeRecords<Orvo::AvatarSkill>({"'SkillType':'Farm','SkillLevel':10,'SkillExp':5000"}));
    me->Ticket->ChangedAt.SetAndNotify({});
    EXPECT_FALSE(nest->HasBird()) << "the last level";
}

TEST_F(BuildingTest, AShopShowsItsBuyerAndAnnouncesNewGoodsOnlyToItsOwner) {
    auto shop = ShowShop("{'SlotNo':1},{'SlotNo':2,'BuyerInfo':{'AvatarID':77}}");
    auto nest = shop->Object->Get<CueBirdNest>();
    RunFrames(1);
    EXPECT_EQ(MarkNames(), Texts{"ICON_3D_Profile"});

    // Begins with goods that have been seen, then stops a minute before the expected time to prove
    // that the bird doesn't come too early. `toldEnd` is the end that the response names.
    auto birdComesWhenNewGoodsDo = [&](TimeSpan untilThen, TimeSpan toldEnd) {
        shop->Data->SetShopChanged(false); // the player has seen the current goods
        shop->UpdateActionMark();
        JobHelper::Run(Jobs::ApplyShopDisplayItems(1, shop->Data->DpItems, Now() + toldEnd));
        AdvanceTime(untilThen - Minutes(1));
        EXPECT_FALSE(nest->HasBird());
        AdvanceTime(Minutes(1));
        EXPECT_TRUE(nest->HasBird());
    };
    // ShowShop let the goods expire in ten minutes. That time must still count, although the
    // response names six hours.
    birdComesWhenNewGoodsDo(Minutes(10), /*the next goods come a moment early*/ Hours(6));
    birdComesWhenNewGoodsDo(Minutes(5), /*everything is sold*/ Minutes(5));
    // A tap on the bird must count as a tap on the shop, so the search from its collider has to
    // end at the shop's object.
    auto birdsBody = nest->object->GetInChildren<CreatureObject>()->object->GetInChildren<Collider>();
    ASSERT_TRUE(birdsBody);
    EXPECT_EQ(GOHelper::FindTouchableObject(birdsBody->object), shop->GetSceneObject());
    BecomeVisitor();
    shop->UpdateActionMark();
    EXPECT_FALSE(nest->HasBird());

    shop->Relocate(onTerrace);
    shop->SpawnBuyer();
    RunFrames(2);
    auto sign = GOHelper::FindChild(scene.OutdoorMarkGroup, "ICON_3D_Profile")->Find("DRT");
    EXPECT_NEAR(sign->WorldPosition().y, 2 + 3.5f, 0.1f);

    // The marks hang in a group of their own, not below the shop, so unloading has to remove them
    // as well.
    buildings.UnloadTown(false);
    RunFrames(1);
    EXPECT_EQ(MarkNames(), Texts());
}

// The sea tank has a helper, whose picture is shown, and the river fish have none and can be fed,
// so two marks appear at first. A till filled exactly to its limit must replace both.
TEST_F(BuildingTest, AnAquariumsFullTillHidesItsOtherMarks) {
    BecomeVisitor();
    me->AquariumFeed = MakeRecord<Orvo::AquariumFishFeedInfo>("'AquariumFishFeedCount':1");
    me->AquariumFeed->AquariumFishFeedLastUpdateAt = Now();
    auto aquarium = ShowAquarium("'FishList':[{'Habitat':'River'},{'Habitat':'Sea'}],'FishRewardInfo':{},"
                                 "'FishTankList':[{'Habitat':'Sea','HelperInfo':{'AvatarID':77}}]");
    EXPECT_EQ(MarkNames(), (Texts{"ICON_3D_Profile", "FX_Aquarium_FeedsA01"}));

    aquarium->Data->InteriorData->FishRewardInfo->RemainFishReward = aquarium->Data->AquariumRef->CoinLimit;
    aquarium->SpawnWidget();
    RunFrames(1);
    EXPECT_EQ(MarkNames(), Texts{"ICON_3D_Coin"});

    buildings.UnloadTown(false);
    RunFrames(1);
    EXPECT_EQ(MarkNames(), Texts());
}

TEST_F(BuildingTest, AVisitorIsInvitedToFeedTheFishWhenThereIsFeedAgain) {
    BecomeVisitor();
    me->AquariumFeed = New<Orvo::AquariumFishFeedInfo>();
    me->AquariumFeed->AquariumFishFeedLastUpdateAt = Now();
    ShowAquarium("'FishList':[{'Habitat':'River'}]");
    EXPECT_EQ(MarkNames(), Texts());
    // The extra second avoids the exact end of the waiting time. Nothing tells the aquarium to
    // look again: it has to notice by itself.
    AdvanceTime(BlueprintStorage::Const->FeedCoolTime + Seconds(1));
    EXPECT_EQ(MarkNames(), Texts{"FX_Aquarium_FeedsA01"});
}

// The enlargement is ordered indoors, so the work begins at the return. The second visit indoors,
// after a Run of 4 + 1.5 = 5.5 in all, mustn't start it again.
TEST_F(BuildingTest, ABarnEnlargedFromIndoorsHasItsWorkersOnceAfterTheReturn) {
    GameManager->SceneMain = SceneObject::Create("Scene Main")->Add<Component>();
    Jobs::SetWarehouseData({MakeRecord<Orvo::WareHouse>(place + "'WareHouseNo':1,'WareHouseRef':301")});
    buildings.ShowAll(IdentifierType::WareHouse);
    RunFrames(1);
    GoIndoors();
    buildings.FindWarehouse(Blueprint::StuffType::Barn)->SetDelayUnderConstruction();
    GoOutdoors();
    Run(4);
    EXPECT_GE(Workers(), 2);
    EXPECT_EQ(Obstacles(), 16);

    Run(1.5f);
    GoIndoors();
    GoOutdoors();
    RunFrames(1);
    EXPECT_EQ(Workers(), 0);
}

// The second call must restart the time. Workers stay longer than 4 and less than 5.5 after a
// call, so at 3 + 4 = 7 after the first one they would be gone if its time still counted.
TEST_F(BuildingTest, ABarnEnlargedAgainKeepsItsWorkersForTheFullTime) {
    GameManager->SceneMain = SceneObject::Create("Scene Main")->Add<Component>();
    Jobs::SetWarehouseData({MakeRecord<Orvo::WareHouse>(place + "'WareHouseNo':1,'WareHouseRef':301")});
    buildings.ShowAll(IdentifierType::WareHouse);
    auto barn = buildings.FindWarehouse(Blueprint::StuffType::Barn);
    barn->UnderConstructionWareHouse();
    Run(3);
    barn->UnderConstructionWareHouse();
    Run(4);
    EXPECT_GE(Workers(), 2);
    Run(1.5f);
    EXPECT_EQ(Workers(), 0);
}

// `TutorialResource` replaces the house's own model as long as it is set, and brings workers with
// it. Clearing it takes effect with ChangeBuildingObject.
TEST_F(BuildingTest, AHouseBuiltInATutorialShowsItsFoundation) {
    Jobs::SetHouseData(MakeRecord<Orvo::House>(place + "'HouseRef':101"));
    data.GetHouse()->TutorialResource = "UnderConstruction_6b6";
    auto house = buildings.Show(data.GetHouse());
    RunFrames(1);
    EXPECT_EQ(house->Object->Model()->name, "UnderConstruction_6b6");
    EXPECT_GE(Workers(), 2);

    data.GetHouse()->TutorialResource = "";
    house->ChangeBuildingObject();
    RunFrames(1);
    EXPECT_EQ(house->Object->Model()->name, "Cottage");
    EXPECT_EQ(Workers(), 0);
}

// ---- construction sites of other kinds

// The minimal definition of a kind that is built like a factory.
struct MillData final : Obj, TownPlace, Construction {
    BuildingBuildState BuildState = BuildingBuildState::CONSTRUCTSTART;
    // Independent of `BuildAt`: the test has to clear it when the time is over, and before it
    // calls Rebuild.
    bool unfinished = true;
    bool IsUnfinished() const override { return unfinished; }
};
InstanceID IdOf(const MillData&) { return {IdentifierType::Factory, 1}; }

// Supplies what differs from kind to kind. The scaffold, the workers and the effects come from the
// base classes, which is what the test below proves.
struct MillController final : ConstructedKind<MillData, ConstructedObject> {
    // The blueprint of a warehouse serves for the mill, too. Its cells are marked as Prop, so they
    // must be counted as such.
    explicit MillController(Ref<MillData> data)
        : ConstructedKind(data, Row<Blueprint::WareHouse>(401), GridOccupants::Prop) {}
    int32_t RefId() const override { return 401; }
    ConstructionStyle Style() const override { return ConstructionStyle::OfFactory(); }
    ModelRef Model() const override { return {.kind = ModelKinds::factory, .name = "Silo"}; }
    Ptr<ModelHolder> CreateHolder() override { return NewObject(ModelKinds::factory, "+Prop"); }
};
struct MillManager final : ManagerBase<MillManager, ProductionManager<MillController>> {};

TEST_F(BuildingTest, ANewKindOfBuildingGetsAllConstructionEffects) {
    auto model = New<MillData>();
    model->TownRefID = MainMap;
    model->GridPos = {-30, 30};
    model->BuildAt = Now() + Minutes(1);
    auto mill = MillManager::Instance().Show(model);
    EXPECT_EQ(mill->Scaffold->Find("DRT")->position.y, -1.5f);
    Run(3.5f);
    EXPECT_EQ(mill->Object->Model()->name, "UnderConstruction_4b4");
    EXPECT_TRUE(Shows(mill->GetLemurs().at(0)->GetSceneObject(), "tool_cement01"));
    EXPECT_TRUE(Shows(mill->GetLemurs().at(1)->GetSceneObject(), "tool_hammer"));

    AdvanceTime(Minutes(1));
    model->unfinished = false;
    mill->SetEffectType(COMPLETECLICKED);
    mill->Rebuild();
    EXPECT_TRUE(mill->Object->IsLoaded()) << "the site is never empty";
    Run(1.5f);
    EXPECT_TRUE(Shows(mill->GetSceneObject(), "Silo") && Shows(mill->GetSceneObject(), "FX_FireWork_01_4b4"));
    EXPECT_EQ(CountCellsWith(GridOccupants::Prop), 9);
}

TEST_F(BuildingTest, TheAreaDeterminesTheScaffoldAndTheWorkers) {
    // Facilities get more workers with a larger area: none for 3 x 5, one for 5 x 4, two for 6 x 6
    // and three for 8 x 8. Their names differ as well: here the unfinished site has the suffix,
    // and the finished one has none.
    const struct {
        // OfFactory takes no area, so a lambda wraps it. It fits this pointer because it captures
        // nothing.
        ConstructionStyle (*of)(const Orvo::GrSize&);
        int width, height;
        std::string working, finished;
        int mostWorkers;
    } sites[] = {
        {ConstructionStyle::OfBuilding, 6, 8, "6b6", "6b6_Done", 3},
        {ConstructionStyle::OfRanch, 8, 8, "8b8", "8b8_Done", 3},
        {[](auto&) { return ConstructionStyle::OfFactory(); }, 3, 3, "4b4", "4b4_Done", 3},
        {ConstructionStyle::OfFacility, 3, 5, "3b5_Doing_Pre", "3b5", 0},
        {ConstructionStyle::OfFacility, 5, 4, "1b1_Doing_Pre", "1b1", 1},
        {ConstructionStyle::OfFacility, 6, 6, "6b6_Doing_Pre", "6b6", 2},
        {ConstructionStyle::OfFacility, 8, 8, "8b8_Doing_Pre", "8b8", 3},
    };
    for (auto& site : sites) {
        auto style = site.of(*MakeRecord<Orvo::GrSize>(Format("'Width':{0},'Height':{1}", site.width, site.height)));
        EXPECT_EQ(style.working.name, "UnderConstruction_" + site.working);
        EXPECT_EQ(style.finished.name, "UnderConstruction_" + site.finished);
        EXPECT_EQ(style.mostWorkers, site.mostWorkers) << site.working;
        for (auto& name : {style.working.name, style.finished.name, style.fireEffect, style.placeEffect})
            EXPECT_TRUE(LoadTemplate(name)) << name;
    }
}

TEST_F(BuildingTest, WorkersHaveDifferentSidesAndToolsAndDoNotStandInWater) {
    const Vec3 inland{-30, 0, 30}, dock{-41, 0, -20}; // the canal is east of the dock
    auto style = ConstructionStyle::OfBuilding(*MakeRecord<Orvo::GrSize>("'Width':6,'Height':6"));
    // With the front kept free, three sides remain for three workers, so each must get one of its
    // own: 1, 2 and 3.
    style.keepsFrontFree = true;
    // A single draw could satisfy the rules by chance, hence the twenty.
    for (int draw = 0; draw < 20; ++draw) {
        std::set<int> sides, tools;
        for (auto post : ConstructionWorkers::PickPosts(style, inland, style.standing, 3)) {
            sides.insert(post.side);
            tools.insert(post.tool);
        }
        EXPECT_EQ(sides, (std::set{1, 2, 3}));
        EXPECT_EQ(tools.size(), 3u);

        auto posts = ConstructionWorkers::PickPosts(style, dock, style.standing, 2);
        EXPECT_EQ(posts.size(), 2u);
        // At the dock, side 3 faces the canal, so a post there is allowed only on the roof. Two
        // workers still fit on the other two sides.
        for (auto post : posts) EXPECT_TRUE(post.side != 3 || post.IsOnRoof());
    }
}

// Sockets are counted from 0 in the call but from 1 in the names: index 1 leads to Stand2 and
// Socket2. Socket1 must stay hidden, since nobody works there.
TEST_F(BuildingTest, AFacilitysWorkerWalksToASocketAndRaisesDustThere) {
    auto site = Instantiate(LoadTemplate("UnderConstruction_6b6_Doing_Pre"));
    site->position = {-30, 0, 30};
    auto worker = CreatureManager::Instance().New();
    ConstructionWorkers::SendToSocket(*worker, site, 1);
    Run(2);
    EXPECT_LT(Length(worker->GetSceneObject()->position - site->Find("Stand2")->WorldPosition()), 0.1f);
    EXPECT_TRUE(Shows(worker->GetSceneObject(), "tool_shovel"));
    EXPECT_TRUE(Shows(site, "Socket2") && !Shows(site, "Socket1"));
}
}
