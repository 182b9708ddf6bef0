// Whatever the player does with the town's things, and whatever the server refuses, the cells and the paths between
// them must be the same as after a new login. PLACING_SEED=7 plays another series.
#include "engine/render/camera.h"
#include "foundation/math/math_functions.h"
#include "foundation/text/format.h"
#include "play/play_test.h"
#include "protocol/artifact.h"
#include "protocol/town.h"
#include "services/rules/player.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/placement/ui_state_place_outdoor.h"
#include "ui/states/placement/ui_state_place_outdoor_select.h"
#include "world/buildings/building_manager.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/decorations/field_deco_manager.h"
#include "world/decorations/floor_tile_manager.h"
#include "world/decorations/name_plate_manager.h"
#include "world/graph/t_grid_graph.h"
#include "world/grid/grid_system.h"
#include "world/objects/identity.h"
#include "world/production/factories/factory_manager.h"
#include "world/production/farms/farm_manager.h"
#include "world/production/ranches/ranch_manager.h"
#include "world/production/trees/tree_manager.h"
#include <random>

namespace {
class PlacingSeries : public PlayTest {
protected:
    using TownState = std::map<std::string, int>;
    // Declared ahead of dice, because members are initialized in the order of their declaration
    // and dice is seeded from it.
    const int seed = Setting("PLACING_SEED", 1);
    // The standard fixes the sequence that std::mt19937 yields for a seed, so the same seed draws
    // the same numbers again. An extra draw anywhere shifts all later choices of the series.
    std::mt19937 dice{uint32_t(seed)};
    // Counts the calls of OkPlace made while the thing could stand where it was, whether or not
    // the service accepts them. The test uses it to prove that the series really places things.
    int putDown = 0;
    std::vector<const char*> refused; // the requests that fail during the current deed

    // Returns 0 to limit - 1. The limit must be positive, since a limit of 0 would divide by zero,
    // so callers check for empty lists first.
    int Below(int limit) { return int(dice() % unsigned(limit)); }
    bool OneIn(int times) { return Below(times) == 0; }
    template<class State> static Ref<State> Current() { return As<State>(UIManager::Instance().GetUIStateBase()); }

    // Waits until all models are loaded, with their footprints. Returns occupied cells, walkable nodes and tile shapes.
    TownState CellsAndWays() {
        const auto byChance = GridOccupants::Npc | GridOccupants::Relic; // people, and wild flowers
        WaitUntilCalm();
        Play(3);
        TownState town;
        GridSystem::Instance().ForEach(/*outdoor=*/true, [&](Grid& cell) {
            // Free cells get no entry, so a cell that is taken in only one of two snapshots shows
            // up as a key that the other lacks.
            if (auto occupants = cell.Occupants() & ~byChance; occupants != GridOccupants::None)
                town[Format("cell {0},{1}", cell.GridX(), cell.GridY())] = int(occupants);
        });
        for (auto& node : GridSystem::Instance().PathGraphOf(/*outdoor=*/true)->Nodes())
            if (node.walkable) town[Format("node {0},{1}", node.position[0], node.position[2])] = node.connections;
        for (auto& [no, tile] : FloorTileManager::Instance().Ctrls)
            town[Format("shape of tile {0}", no)] =
                tile->Object->FloorIndex() * 100 + int(tile->Object->FloorDirection());
        return town;
    }

    template<class Manager> Ref<OutdoorGridObjectController> AnyOf() {
        auto& things = Manager::Instance().Ctrls;
        // The count is checked first because Below(0) would divide by zero. MoveAThing skips its
        // deed when it gets null.
        return things.Count() ? things[Below(things.Count())].second : nullptr;
    }

    Ref<OutdoorGridObjectController> AnyThing() {
        // Of the eleven results, 0 to 5 stand for one manager each, 6 and 7 for floor tiles, and 8
        // to 10 for decorations, which thus come up three times as often as a ranch.
        switch (Below(11)) {
        case 0: return AnyOf<RanchManager>();
        case 1: return AnyOf<FactoryManager>();
        case 2: return AnyOf<NamePlateManager>();
        case 3: return AnyOf<BuildingManager>();
        case 4: return AnyOf<FarmManager>();
        case 5: return AnyOf<TreeManager>();
        case 6:
        case 7: return AnyOf<FloorTileManager>();
        default: return AnyOf<FieldDecoManager>();
        }
    }

    // Moves the thing to a cell in or around the garden, mostly to one with room.
    void DragHeldThing() {
        // Used without a check for null, so callers must make sure that a thing is being placed
        // outdoors.
        auto state = Current<OutdoorPlaceState>();
        // Gives x from -12 to 7 and y from 34 to 47.
        GridPos cell(-12 + Below(20), 34 + Below(14));
        auto area = state->PosData().AreaSize;
        // One time in four the drawn cell is kept as it is, even if it is taken, so that the
        // series also tries places without room.
        if (!OneIn(4)) cell = GridSystem::Instance().GetRecommendPos(cell, area->Width, area->Height);
        // The camera has to move before the cell is turned into a pixel, since WorldToScreen
        // depends on where the camera is.
        BringViewTo(cell);
        Vec3 pixel = Camera::Main()->WorldToScreen({float(cell.gridX), 0, float(cell.gridY)});
        Input->Press({pixel.x, pixel.y});
        RunFrames(1);
        Input->Release();
        RunFrames(1);
    }
    static void BringViewTo(GridPos cell) {
        auto camera = GameManager->Scene->CameraController;
        camera->ReleaseLookAtTarget();
        camera->SetLookAtGround({float(cell.gridX), 0, float(cell.gridY)});
        camera->FlushCamera();
    }

    // Applies to one deed in four. The failures stay registered until LetResponsesArrive takes
    // them back, and `refused` remembers which ones those are.
    void MaybeRefuse(std::initializer_list<const char*> requests) {
        if (!OneIn(4)) return;
        for (auto request : requests) service->Fail(request, Fault::Parse("BadTownPermit"));
        refused.insert(refused.end(), requests);
    }

    void HandleAndLetGo() {
        // Drags one to three times, as Below(3) gives 0 to 2 and the loop still runs at 0. It ends
        // early if the UI leaves the placing state.
        for (int steps = Below(3); steps >= 0 && Current<OutdoorPlaceState>(); --steps) {
            DragHeldThing();
            // The state is fetched again, because the drag may have ended it.
            if (auto state = Current<OutdoorPlaceState>();
                state && OneIn(2) && Spot("MoveOutdoor Widget/Rotate").Object())
                state->UpdateDir();
        }
        auto state = Current<OutdoorPlaceState>();
        if (!state || OneIn(8)) return; // the next change of state takes it out of the player's hand
        // Together with the line above, about 12% of the things stay in the hand, 15% are
        // cancelled, 12% are put away and 61% reach OkPlace.
        if (OneIn(6)) return state->CancelPlace();
        if (OneIn(6)) return state->RetrievalProp();
        // Asked before OkPlace, which may end the state that knows the answer.
        putDown += state->IsPlaceable();
        state->OkPlace();
    }

    void PlaceANewThing() {
        std::vector<int32_t> rows;
        // Takes the rows that the shop sells for coins, the money that the test hands out at its
        // start.
        for (auto [id, row] : Table<Blueprint::Artifact>())
            if (row->Shop && row->PriceCoin > 0) rows.push_back(id);
        int32_t refId = rows[size_t(Below(int(rows.size())))];
        NoteStep(Format("place row {0}", refId));
        MaybeRefuse({"FieldDecoAddReq", "NamePlateAddReq"});
        auto type = PlaceableKind::Of(IdentifierType::FieldDeco)->PlacedAs(refId);
        UIManager::Instance().ChangeState(New<UIStatePlaceOutdoor>(refId, type, Vec3{640, 360, 0}, PlacePrice()));
        HandleAndLetGo();
    }

    void MoveAThing() {
        auto thing = AnyThing();
        // Such a deed does nothing, yet it still counts as one of the 80. That is one reason why
        // the test expects far fewer things to be put down than there are deeds.
        if (!thing || !thing->Loaded || thing->ID().No == 0 || !UIStatePlaceBase::IsPlaceSupportID(thing->ID())) return;
        NoteStep("pick up " + thing->ID().ToString());
        // Whether the thing will be moved or put away is drawn later, in HandleAndLetGo, so both
        // kinds of request are set to fail.
        MaybeRefuse({"FieldDecoMoveReq", "FieldDecoRemoveReq", "NamePlateMoveReq", "NamePlateRemoveReq", "RanchMoveReq",
            "FactoryMoveReq", "HouseMoveReq", "WareHouseMoveReq", "FarmMoveReq", "TreeMoveReq"});
        auto identity = thing->GetSceneObject()->Get<Identity>();
        UIManager::Instance().ChangeState(New<UIStatePlaceOutdoorSelect>(identity, /*placeButton=*/false));
        HandleAndLetGo();
    }

    // Half of the time, the player goes on before the responses arrive, but never after a refusal. The service allows
    // things to overlap, so the next one could take the place that the refused one has to return to.
    void LetResponsesArrive() {
        if (refused.empty() && OneIn(2)) return;
        Play(0.4f);
        // std::exchange empties the list while its old content is walked through, so the next deed
        // starts with no refusals noted.
        for (auto request : std::exchange(refused, {})) service->Fail(request, Fault());
    }
};
}

TEST_F(PlacingSeries, CellsAndPathsAreTheSameAfterANewLogin) {
    constexpr int deeds = 80;
    SCOPED_TRACE(Format("PLACING_SEED={0}", seed));
    StartGrown([] { Rules::Earn(Rules::Coin, 500'000); });
    for (int deed = 0; deed < deeds; ++deed) {
        OneIn(3) ? PlaceANewThing() : MoveAThing();
        LetResponsesArrive();
    }
    // Takes the last thing out of the player's hand if the final deed left it there, so that the
    // snapshot isn't taken in the middle of placing.
    UIManager::Instance().ChangeToBasicState();
    // Requires at least 17 placements out of 80 deeds. Otherwise the comparison below could
    // succeed simply because hardly anything had changed.
    EXPECT_GT(putDown, deeds / 5);

    TownState played = CellsAndWays();
    EXPECT_EQ(Faults(), Texts());
    LogInAgain();
    TownState loaded = CellsAndWays();
    std::vector<std::pair<std::string, int>> differences;
    // Needs sorted input, which std::map provides. An entry whose value differs is listed twice,
    // once with each value; an entry that one side lacks is listed once.
    std::ranges::set_symmetric_difference(played, loaded, std::back_inserter(differences));
    EXPECT_EQ(differences, decltype(differences)());
}

TEST_F(PlacingSeries, DecorationsOfAGrownTownDoNotOverlap) {
    StartGrown();
    std::vector<Ref<OutdoorGridObjectController>> decorations;
    for (auto& [no, deco] : FieldDecoManager::Instance().Ctrls) decorations.push_back(deco);
    for (auto& [no, tile] : FloorTileManager::Instance().Ctrls) decorations.push_back(tile);
    for (auto& [no, plate] : NamePlateManager::Instance().Ctrls) decorations.push_back(plate);
    std::vector<GridRect> taken;
    for (auto& deco : decorations) {
        auto& place = deco->Placement;
        auto [x, y] = place.GridPos;
        GridRect cells = MathFunctions::GetGridRectBySize(x, y, place.Direction, place.AreaSize, place.PivotOffset);
        deco->BeginPlacing();
        EXPECT_TRUE(GridSystem::Instance().IsPlaceable(/*outdoor=*/true, cells)) << x << "," << y;
        deco->EndPlacing();
        // Compares each decoration with those before it, so every pair is checked once: the third
        // one against the first and the second.
        EXPECT_TRUE(std::ranges::none_of(taken, [&](auto& other) { return other.IsIntersect(cells); }))
            << x << "," << y;
        taken.push_back(cells);
    }
    BringCameraTo({-2, 0, 41});
    Play(2);
    CheckScreen("the garden");
    BringCameraTo({-30, 0, 15});
    Play(2);
    CheckScreen("the lanes");
}
