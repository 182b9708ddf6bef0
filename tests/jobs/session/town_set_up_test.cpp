// Building the town after a login, entering its buildings, and visiting neighbours.
#include "app/startup/game_flow.h"
#include "characters/dialogs/trigger_manager.h"
#include "characters/movement/spawn_points.h"
#include "core/events/scene_changed_event_args.h"
#include "core/events/world_event_manager.h"
#include "core/resources/resource_helper.h"
#include "full_game_test.h"
#include "jobs/session/login_contexts.h"
#include "platform/in_game_tools.h"
#include "protocol/craft.h"
#include "protocol/fish.h"
#include "protocol/outfit.h"
#include "protocol/town.h"
#include "services/rules/player.h"
#include "state/avatar/my_avatar_data.h"
#include "state/session/warp_context.h"
#include "state/town/house_data.h"
#include "state/town/shop_data.h"
#include "state/town/town_data.h"
#include "ui/states/manager/ui_manager.h"
#include "world/buildings/building_manager.h"
#include "world/buildings/building_object.h"
#include "world/cached_scene_objects.h"
#include "world/graph/t_grid_graph.h"
#include "world/grid/grid_system.h"
#include "world/interiors/interior_manager.h"
#include "world/scene/spawn_points.h"
#include "world/scene/warp.h"

namespace {
// Records the scene events as short texts in the order of their arrival, so that a test can
// compare a whole scene change with one list.
struct SceneEvents final : Obj, EventListener {
    Texts heard;
    bool OnMessage(Ref<EventBase> message) override {
        using enum E_WORLD_EVENT;
        auto event = As<WorldEvent>(message);
        // Other kinds of events can reach the listener too; the cast yields null for them and they
        // are skipped.
        if (!event) return false;
        if (event->Type() == SCENE_BEFORE_CHANGING) heard.push_back("leaving");
        if (event->Type() == TOWN_CONFIGURED) heard.push_back("configured");
        if (event->Type() == SCENE_PREPARING) heard.push_back("preparing " + SideOf(*event));
        if (event->Type() == SCENE_CHANGED) heard.push_back("changed " + SideOf(*event));
        return false;
    }
    // Which side an event is about shows only in its argument type: indoor arguments are present
    // for rooms, and anything else counts as outdoors.
    static std::string SideOf(const EventBase& event) {
        return event.GetParam<Ref<IndoorSceneChangedEventArgs>>(0) ? "indoors" : "outdoors";
    }
};

// Plays the full game against a served town: LogIn brings the player into it, and Enter, Leave and
// Visit then change scenes and wait for each change to finish. Expectations are mostly read from
// the scene, the grid and the DataManager afterwards.
class TownSetUpTest : public FullGameTest {
protected:
    static constexpr int64_t neighbour = Rules::Neighbours[1];

    // Logs in as the grown player. `arrange` can change the town before that.
    void LogIn(Action<> arrange = nullptr) {
        Serve({.grown = true});
        // The town is prepared in the service before Launch, because the client is meant to
        // receive the changed state with its login.
        service->ActAs(player, player, [&] {
            Rules::CreateGrownPlayer();
            Call(arrange);
        });
        Launch();
        ASSERT_TRUE(ReachesTown());
    }
    void Settle() { // waits until the scene transition has ended
        // A transition must be running already. Without this check, a refused request could pass
        // unnoticed, as the player would still be in a town.
        ASSERT_TRUE(SceneHelper::FindSceneTransition());
        ASSERT_TRUE(ReachesTown());
        Play(0.5f);
    }
    void Enter(InstanceID building) {
        // Houses have a call of their own; the other buildings are entered by their ID.
        if (building.Type == IdentifierType::House)
            SceneHelper::VisitHouse(nullptr);
        else
            SceneHelper::VisitBuilding(building, nullptr);
        Settle();
    }
    void Leave() {
        // Leaving uses the Warp found in the current room, so Leave works only while the player is
        // indoors.
        GameManager->Scene->FindInRoom<Warp>()->OnWarp();
        Settle();
    }
    void Visit(int64_t town, bool intoHouse = false) {
        GameFlow::VisitAnotherTown(New<AuthCtxVisitTown>(town, 1, intoHouse));
        ASSERT_TRUE(ReachesTown());
        // Reaching some town isn't enough, since a failed visit could end in another one.
        ASSERT_EQ(Data().Town->ID, town);
        Play(0.5f);
    }

    static DataManager& Data() { return DataManager::Instance(); }
    // Collects the IDs of the current town's buildings that have an interior. They are copied into
    // a vector, so a caller can loop over them while scene changes alter the Buildings map.
    static std::vector<InstanceID> Doors() {
        std::vector<InstanceID> doors;
        for (auto& [id, building] : Data().Buildings)
            if (building->Interior()) doors.push_back(id);
        return doors;
    }
    // Looks at the first building of the kind. If there is none it returns "", so a missing
    // building fails a comparison with a model name instead of crashing.
    static std::string ModelOf(IdentifierType kind) {
        auto building = BuildingManager::Instance().Find([=](auto& ctrl) { return ctrl->ID().Type == kind; });
        return building ? building->Object->Model()->name : "";
    }
    // Counts outdoor cells; TestOccupant adds 1 for a cell that has the occupant and 0 otherwise.
    static int CellsWith(GridOccupants occupant) {
        int count = 0;
        GridSystem::Instance().ForEach(true, [&](Grid& cell) { count += cell.TestOccupant(occupant); });
        return count;
    }
    static Ref<SceneEvents> Listen() {
        auto events = New<SceneEvents>();
        // The manager is given a raw pointer, so the caller should keep the returned Ref for as
        // long as it reads the events.
        WorldEventManager::Instance().AddEventListener(events.get());
        return events;
    }
};

TEST_F(TownSetUpTest, AfterALoginTheBuildingsHaveTheirPositionsAndStates) {
    LogIn([] {
        auto& town = Rules::MyTown();
        // The aquarium still has five minutes to go, while the craft shop gets no new BuildAt and
        // is expected to look finished at once. That covers both models of a building site.
        town.Aquarium->State = Orvo::AquariumState::WaitForBuild;
        town.Aquarium->BuildAt = Rules::Now() + Minutes(5);
        town.CraftShop->State = Orvo::CraftShopState::WaitForBuild;
    });
    EXPECT_EQ(ModelOf(IdentifierType::House), "Manor");
    EXPECT_EQ(ModelOf(IdentifierType::Aquarium), "UnderConstruction_6b6");
    EXPECT_EQ(ModelOf(IdentifierType::CraftShop), "UnderConstruction_6b6_Done");

    auto& grids = GridSystem::Instance();
    int cells = 0;
    ASSERT_EQ(BuildingManager::Instance().Ctrls.Count(), 10);
    for (auto& [id, building] : BuildingManager::Instance().Ctrls) {
        SCOPED_TRACE(id.ToString());
        GridPos told = Data().Buildings.at(id)->LocalGridPos;
        Vec3 stands = building->GetSceneObject()->WorldPosition();
        // The grid position is in whole cells, with gridY along the world's z axis. The scene
        // object may be less than 0.75 units away from it.
        EXPECT_LT(Length(stands - Vec3{float(told.gridX), 0, float(told.gridY)}), 0.75f);
        // The building's own cell must block walking, but the cell at its entrance, checked below,
        // must stay free or nobody could reach the door.
        EXPECT_FALSE(grids.IsWalkable(true, told.gridX, told.gridY));
        cells += building->Placement.AreaSize->Width * building->Placement.AreaSize->Height;
        if (auto entry = building->GetSceneObject()->GetInChildren<OutdoorSpawnPoint>()) {
            GridPos step(Vec2{entry->object->WorldPosition().x, entry->object->WorldPosition().z});
            EXPECT_TRUE(grids.IsWalkable(true, step.gridX, step.gridY));
        }
    }
    // An overlap would mark a shared cell only once. Two areas of 6 by 6 add up to 72, but with 4
    // cells in common only 68 would be marked.
    EXPECT_EQ(CellsWith(GridOccupants::Building), cells) << "none overlaps another";
    EXPECT_FALSE(Data().FieldSlots.empty() || Data().AnimalSlots.empty());

    Skip(Minutes(5));
    // The wait is over after the skip; the extra play time lets the game notice this and swap the
    // model.
    Play(1.5f);
    EXPECT_EQ(ModelOf(IdentifierType::Aquarium), "UnderConstruction_6b6_Done");
}

TEST_F(TownSetUpTest, EachRoomCanBeEnteredAndLeft) {
    LogIn();
    auto events = Listen();
    ASSERT_EQ(Doors().size(), 6u);
    for (InstanceID door : Doors()) {
        SCOPED_TRACE(door.ToString());
        auto shop = As<ShopData>(Data().Buildings.at(door));
        // Marks the shop's goods as changed, so that the check after leaving shows that a visit
        // clears the mark. For a door that isn't a shop's, the cast gives null and both steps are
        // skipped.
        if (shop) shop->SetShopChanged(true);
        Enter(door);
        ASSERT_EQ(GameManager->CurrentScene, SceneType::Indoor);
        EXPECT_EQ(Data().GetWorldScene()->BuildingRefID, BuildingManager::Instance().Ctrls.GetOrNull(door)->RefId());
        // The outdoor ground must be out of the scene while the player is in a room.
        EXPECT_FALSE(FindInScene("ground01"));
        Vec3 inside = GameManager->Scene->FindInRoom<Warp>()->GetPhysicPos();
        // The first argument selects the grid: false is the indoor one here, true the outdoor one.
        // The spot at the exit has to be walkable, or the player couldn't leave.
        EXPECT_TRUE(GridSystem::Instance().IsWalkable(false, int(inside.x), int(inside.z)));

        Leave();
        ASSERT_EQ(GameManager->CurrentScene, SceneType::Outdoor);
        EXPECT_TRUE(GameManager->Scene->InteriorGroup->Children().empty());
        EXPECT_TRUE(GameManager->Scene->IndoorPropGroup->Children().empty());
        EXPECT_FALSE(shop && shop->ShopChanged()) << "the player has seen its goods";
        // The exchange empties the list as it is read, so each door is compared with its own six
        // events only.
        EXPECT_EQ(std::exchange(events->heard, {}), (Texts{"leaving", "preparing indoors", "changed indoors", "leaving",
                                                        "preparing outdoors", "changed outdoors"}));
    }
}

TEST_F(TownSetUpTest, AVisitCanBeginInTheNeighboursHouse) {
    LogIn();
    auto events = Listen();
    Visit(neighbour, /*intoHouse=*/true);
    EXPECT_TRUE(Data().IsInHome() && FindInScene("FT_Sofa"));
    // The town is configured after the room starts to be prepared but before the change is
    // reported, so listeners to the last event find both ready.
    EXPECT_EQ(
        events->heard, (Texts{"leaving", "leaving", "leaving", "preparing indoors", "configured", "changed indoors"}));
    Leave();
    // The buildings outside must be there too, although the player arrived indoors and has not
    // seen them yet.
    EXPECT_EQ(ModelOf(IdentifierType::House), "Manor");
}

TEST_F(TownSetUpTest, TwentySceneChangesLeaveNothingBehind) {
    LogIn([] {
        Rules::MyTown().Laboratory->State = Orvo::LaboratoryState::WaitForBuild; // with workers and a timer
        Rules::MyTown().Laboratory->BuildAt = Rules::Now() + Days(1);
    });
    // With six doors these are 12 changes, then three for each of the two towns and a final two:
    // 12 + 6 + 2 = 20. It ends outdoors in the player's own town, where it began, so counts before
    // and after can be compared.
    auto tour = [&] { // makes twenty changes
        for (InstanceID door : Doors()) {
            Enter(door);
            Leave();
        }
        for (int64_t town : {neighbour, Rules::NpcTownId}) {
            Visit(town);
            Enter(Doors().front());
            Visit(player); // from within the house
        }
        Enter(Doors().front());
        Leave();
        // There can be two or three workers, so they would distort the count.
        BuildingManager::Instance().FindByRefID(IdentifierType::Laboratory, 901)->RemoveCreatureCtrl();
        // Pooled objects are thrown away, since they would otherwise be counted as alive.
        ResourceHelper::CompactObjectPool(/*trashAll=*/true);
        Play(1);
        TriggerManager::Instance().Start(); // drops the events that no dialog has handled
    };
    auto countObjects = [] {
        auto& scene = *GameManager->Scene;
        int count = 0;
        for (auto group : {scene.BuildingGroup, scene.OutdoorPropGroup, scene.InteriorGroup, scene.IndoorPropGroup})
            group->ForEach([&](SceneObject&) { ++count; });
        return count;
    };
    // Taken before the first tour, because the grid has no templates to load and must come back to
    // exactly these numbers.
    const int building = CellsWith(GridOccupants::Building), inTheWay = CellsWith(GridOccupants::PathObstacle);
    tour(); // loads the templates, which stay in memory
    const int objects = countObjects();
    // Obj::live also counts subscriptions. Those of animals' and NPCs' timers vary, but leaks add objects in each tour.
    constexpr int unrest = 5, mostTours = 6;
    // The largest value makes sure that the loop runs at least once.
    int64_t growth = INT64_MAX;
    // Stops at the first tour that adds no more than 5 objects. A leak of, say, 8 per tour would
    // keep growth above the limit in all six and fail the check below.
    for (int tours = 0; tours < mostTours && growth > unrest; ++tours) {
        const int64_t alive = Obj::live;
        tour();
        growth = Obj::live - alive;
    }
    EXPECT_LE(growth, unrest);
    EXPECT_EQ(countObjects(), objects);
    EXPECT_EQ(CellsWith(GridOccupants::Building), building);
    EXPECT_EQ(CellsWith(GridOccupants::PathObstacle), inTheWay);
}

TEST_F(TownSetUpTest, BuildingsThatCannotBeLoadedAreLoggedAndLeftOut) {
    LogIn([] {
        // Each of these two changes spoils one building: an unknown reference and a position far
        // out. Two errors are expected, and 8 of the usual 10 buildings remain.
        Rules::MyTown().Aquarium->AquariumRef = 4711;
        Rules::MyTown().Laboratory->Pos->X = 300;
    });
    EXPECT_EQ(TakeErrors().size(), 2u);
    EXPECT_EQ(BuildingManager::Instance().Ctrls.Count(), 8);
}

TEST_F(TownSetUpTest, AnErrorInAnActivityDoesNotKeepThePlayerOutOfTheTown) {
    LogIn();
    // Removing the object makes an activity fail during the set-up that Visit starts. The
    // assertions in Visit prove that the player still arrives, and the failure must appear in the
    // log.
    DestroyNow(GameManager->Tools->Get<RewardAds>()); // RewardAds decides whether there is a letter
    Visit(player);
    EXPECT_FALSE(TakeErrors().empty());
}

TEST_F(TownSetUpTest, IfARoomCannotBeEnteredThePlayerStaysOutsideAndGetsAMessage) {
    LogIn();
    // The broken name affects both passes: entering one's own house from outside, and arriving
    // directly in the neighbour's.
    Row<Blueprint::House>(103)->InteriorName = "No Such Room";
    for (bool onArrival : {false, true}) {
        if (onArrival)
            Visit(neighbour, /*intoHouse=*/true);
        else
            Enter(Doors().front());
        EXPECT_EQ(GameManager->CurrentScene, SceneType::Outdoor);
        // No half-built interior may remain registered after the failure.
        EXPECT_EQ(InteriorManager::Instance().Ctrls.Count(), 0);
        EXPECT_TRUE(FindInScene("Floating Message"));
        EXPECT_FALSE(TakeErrors().empty());
    }
}

TEST_F(TownSetUpTest, IfTheSavedRoomCannotBeLoadedThePlayerStartsAtItsDoor) {
    LogIn();
    // The player goes back to the menu from inside the house, so the house is the saved place; its
    // room is broken only after that.
    Enter(Doors().front());
    Row<Blueprint::House>(103)->InteriorName = "No Such Room";
    SceneHelper::BackToFrontendMenu();
    ASSERT_TRUE(ReachesScene("FrontendMenu") && ReachesTown());
    auto door = SceneHelper::GetOutdoorSpawnPoint(OutdoorSpawnPoint::PointType::BuildingEntry, Doors().front());
    auto& place = Data().MyAvatar->Position;
    // Position is two-dimensional and its y corresponds to the world's z. Being within 2 units of
    // the entry counts as standing at the door.
    EXPECT_LT(Length(Vec2{place.x, place.y} - Vec2{door->position.x, door->position.z}), 2);
    TakeErrors(); // about the room
}

TEST_F(TownSetUpTest, AFailedSetUpOfTheTownIsReported) {
    LogIn();
    Row<Blueprint::Town>(1)->MapNo = 77;
    SceneHelper::SwitchTown(1, nullptr);
    // The first pass confirms the failure in the town that was requested, the second the one at
    // home. Only after the second does the game quit, as there is nowhere left to go.
    for (bool atHome : {false, true}) {
        ASSERT_EQ(WaitForResultCode(), int(SystemResultCode::Data_PreloadException));
        Confirm();
        EXPECT_EQ(Application::Quitting(), atHome) << "the player is taken home, where it fails again";
    }
    TakeErrors(); // the failure itself was logged
}

TEST_F(TownSetUpTest, ATownsNewNameArrivesByNotification) {
    LogIn();
    // The notification is sent from within the service, so the test has to poll until it has
    // travelled to the client's town data.
    service->ActAs(player, player, [] { Rules::Notify(player, Rules::Make<Orvo::TownChangeName>("Ely")); });
    EXPECT_TRUE(Until([] { return Data().Town->Name.Get() == "Ely"; }));
}
}
