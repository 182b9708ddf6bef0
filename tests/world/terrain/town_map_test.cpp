/*
 * Checks a town's terrain by walking over it and by comparing its grid cells, its colliders and
 * what is drawn. A walk first asks the path finder for a way, then follows that way in small steps
 * against the physics colliders, so the two must agree before a place counts as reached. The
 * remaining checks read cell attributes directly or look at markers, drawn items, water directions
 * and the errors of plan parsing. Some tests depend on order: the town's level is raised step by
 * step, and occupied cells stay occupied for the checks that follow in the same test.
 */
#include "town_map_test.h"
#include "core/resources/layer_def.h"
#include "engine/assets/settings_file.h"
#include "engine/physics/physics.h"
#include "engine/render/camera.h"
#include "engine/render/screen.h"
#include "foundation/text/format.h"
#include "protocol/constant.h"
#include "protocol/farm.h"
#include "protocol/ranch.h"
#include "protocol/town.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/resident_data.h"
#include "world/graph/t_grid_graph.h"
#include "world/landmarks/train_station.h"
#include "world/objects/ground_casts.h"
#include "world/scene/ground.h"
#include "world/scene/ground_deco.h"
#include "world/sites/field_slot.h"
#include "world/terrain/map_plan.h"
#include "world/terrain/terrain.h"

namespace {
struct Place {
    const char* name;
    // `y` here is the world's z: {-31, 1.5f} means x = -31, z = 1.5.
    Vec2 at;
};
// Every path request and the flood fill start here, so "reachable" means reachable from this
// point.
constexpr Vec3 Platform{-16, 0, -25};

// These must be reachable before any level is raised. The names serve only to tell failures apart.
const Place openPlaces[] = {{"welcome", {-17.2f, -21}}, {"James", {-16, -20.5f}}, {"centre", {0, 0}},
    {"first meeting", {-31, 1.5f}}, {"Wiz", {-24.5f, 0}}, {"house", {-33, 11}}, {"farmyard", {-29.5f, 16}},
    {"cart", {-39.5f, 11}}, {"first site", {-42.5f, 18.5f}}, {"gacha", {-39.5f, -1.5f}}, {"orders", {-32.5f, -3.8f}},
    {"square", {-27.5f, -3.5f}}, {"bingo", {-17, -0.5f}}, {"dwellers", {-12, -1.5f}}, {"talk tree", {-3, 8}},
    {"fishing", {-4.5f, 23}}, {"fishing guide", {-3, 23}}, {"road shop", {-34, -20}}, {"dock", {-38.5f, -22.5f}},
    {"dwellers' orders", {-9, -22.5f}}, {"pot", {-9, -2.5f}}, {"crossing", {-27.5f, -23}}, {"beach", {-56, 56}},
    {"shellfish", {-56, 58}}, {"wild animal", {-5, 50}}, {"lemurs' exit", {-61, 4}}, {"Pierre", {-24.5f, 2.4f}}};
// Reachable from the level that permits the railroad crossing, and not before.
const Place behindTheCrossing[] = {{"guild", {-58, -36}}, {"guild's guide", {-58, -38}}, {"puzzle", {-63, -38}},
    {"guild's storage", {-51, -40}}, {"landing port", {-44, -34.5f}}, {"pond", {18.5f, -32}},
    {"pond's guide", {18.3f, -34}}};
const Place behindTheBridge[] = {{"far bank", {33, -1}}, {"terrace", {54, 24}}, {"far beach", {45, 58}}};

struct MapTest : TownMapTest {
    Ptr<Component> walker = SceneObject::Create("Walker")->Add<FieldSlot>();

    // Setting the level alone is not enough: the ground and its decoration take it up when their
    // loading hooks run again. Frames then pass before a caller looks at the result.
    void BecomeLevel(int level) {
        DataManager::Instance().Resident->Level = level;
        scene.GetGround()->OnBeforeLoadingGrids();
        scene.GetGroundDeco()->OnBeforeLoadingGrids();
        RunFrames(3);
    }

    // Ignores `at.y`. Where there is no ground, the result is `InvalidHeight`, which callers have
    // to compare before calculating with it.
    static float GroundAt(Vec3 at) {
        return MathFunctions::GetRaycastHeightByLogicPos(
            true, {at.x, at.z}, LayerDef::maskForAllPathCollision, LayerDef::maskForGround);
    }

    // Checks steps like a character's: they need ground under the feet, and nothing in front of the chest. Returns what
    // stops the walk, or "".
    static std::string WhatStopsTheWalk(Vec3 from, Vec3 to) {
        // The sphere's centre is 1.2 above the ground and its radius is 0.4, so it sweeps heights
        // from 0.8 to 1.6. Anything lower than that doesn't stop the walk.
        constexpr float step = 0.25f, chest = 1.2f, radius = 0.4f;
        // Ends when `at` equals `to` exactly, so the ground under `to` itself isn't tested. For a
        // walk of 0.6, the steps begin at 0, 0.25 and 0.5. If both points are the same, nothing is
        // tested and the walk succeeds.
        for (Vec3 at = from; at != to; at = MoveTowards(at, to, step)) {
            float height = GroundAt(at);
            if (height == MathFunctions::InvalidHeight) return Format("no ground at {0}, {1}", at.x, at.z);
            Ray ahead{{at.x, height + chest, at.z}, Normalized(to - at)};
            // The last cast is shortened, so that an obstacle beyond the goal doesn't count: in a
            // walk of 0.6 it is only 0.1 long.
            float length = std::min(step, Length(to - at));
            if (auto hit = Physics::SphereCast(ahead, radius, length, LayerDef::maskForMovePathCollision))
                return Format("{0} at {1}, {2}", hit->collider->object->name, at.x, at.z);
        }
        return "";
    }

    std::string WalkTo(Vec2 goal) {
        std::optional<PathFinder::Way> way;
        // The answer may come in a later frame, so frames run until the callback has filled `way`.
        // It captures the local variable by reference, which is why this method must not return
        // before then.
        PathFinder::Request(walker, grids.PathGraphOf(true), Platform, {goal.x, 0, goal.y}, [&](auto& w) { way = w; });
        while (!way) RunFrames(1);
        // A way may end at the nearest point it could reach, so its last corner is compared with
        // the goal too. The distance includes the height, which has to be near 0 there.
        if (!way->leadsToGoal || Length(way->corners.back() - Vec3{goal.x, 0, goal.y}) > 0.1f) return "no way";
        // Follows the way from corner to corner with physics alone. This finds places that the
        // graph calls free but where a collider stands or the ground is missing.
        for (size_t i = 1; i < way->corners.size(); ++i)
            if (auto stop = WhatStopsTheWalk(way->corners[i - 1], way->corners[i]); !stop.empty()) return stop;
        return "arrived";
    }

    void ExpectWalks(std::span<const Place> places, const std::string& outcome) {
        for (auto& place : places) EXPECT_EQ(WalkTo(place.at), outcome) << place.name;
    }

    // Checks that the colliders of every cell match its attributes, and that all building land can be reached.
    void ExpectCellsAndCollidersAgree() {
        auto graph = grids.PathGraphOf(true);
        // Marks the nodes connected to the platform's node as area 1. The "within reach" check
        // below relies on this having run first.
        graph->FloodFill(graph->GetNearest(Platform).node, 1);
        Texts faults;
        grids.ForEach(true, [&](Grid& cell) {
            using enum GridAttributes;
            Vec3 at{float(cell.GridX()), 0, float(cell.GridY())};
            auto expect = [&](bool holds, const char* what) {
                // Stops collecting at 20 faults, because one misplaced collider could otherwise
                // list a great many cells.
                if (!holds && faults.size() < 20) faults.push_back(Format("{0}, {1}: {2}", at.x, at.z, what));
            };
            // Falls from height 35 to -5, so it meets the uppermost collider of the mask, whether
            // that is ground, water or an obstacle.
            auto first = Physics::Raycast({at + Vec3{0, 35, 0}, {0, -1, 0}}, 40, LayerDef::maskForAllPathCollision);
            bool isWater = first && first->collider->object->layer == LayerDef::water;
            expect(isWater == cell.TestGridAttribute(MatRiver | MatSea), "water");
            // The reverse isn't demanded: a cell that isn't walkable may still have dry ground.
            if (cell.IsWalkable()) expect(first && !isWater, "walkable");
            if (!cell.TestGridAttribute(Estate | Estate2)) return;
            // Land marked `Estate2` lies at height 2, and other building land at 0.
            expect(std::abs(first->point.y - (cell.TestGridAttribute(Estate2) ? 2 : 0)) < 0.001f, "level");
            expect(graph->Node(graph->GetNearest(at).node).area == 1, "within reach");
        });
        EXPECT_EQ(faults, Texts());
    }
};
}

TEST_F(MapTest, TheCrossingAndTheBridgeOpenTheirLandAtTheirLevels) {
    ExpectWalks(openPlaces, "arrived");
    ExpectWalks(behindTheCrossing, "no way");
    ExpectWalks(behindTheBridge, "no way");
    // The path finder's "no way" doesn't prove that colliders close the land, so straight walks
    // across both borders test them separately.
    EXPECT_NE(WhatStopsTheWalk({-27, 0, -23}, {-27, 0, -34}), "");
    EXPECT_NE(WhatStopsTheWalk({15, 0, -1}, {33, 0, -1}), "");
    EXPECT_TRUE(scene.GetGroundDeco()->uptownClouds->Active());
    auto station = scene.Ground->GetInChildren<TrainStation>();
    // The arm's up axis has no vertical part when it lies flat.
    for (auto& bar : {station->crossBar1, station->crossBar2})
        EXPECT_NEAR(bar->Find("Arm")->Up().y, 0, 0.01f) << "it is down";

    BecomeLevel(BlueprintStorage::GetActionPermitLevel(Blueprint::PermitActionType::RailroadCrossing));
    ExpectWalks(behindTheCrossing, "arrived");
    ExpectWalks(behindTheBridge, "no way");
    EXPECT_FALSE(scene.GetGroundDeco()->uptownClouds->Active());

    BecomeLevel(BlueprintStorage::GetActionPermitLevel(Blueprint::PermitActionType::Bridge));
    ExpectWalks(behindTheBridge, "arrived");
}

TEST_F(MapTest, WoodsRailsAndSingleTreesStopAStraightWalk) {
    // The first pair is written with its type because the others take theirs from it. The expected
    // prefix is the name of the object hit, so a walk that ends for lack of ground fails the test.
    for (auto [from, to] : {std::pair<Vec3, Vec3>{{-10, 0, -24}, {-10, 0, -32}}, {{-63, 0, -8}, {-72, 0, -8}},
             {{-20, 0, -16}, {-20, 0, -12}}, {{-27, 0, -5}, {-27, 0, -9}}, {{0, 0, -24}, {0, 0, -26}}})
        EXPECT_TRUE(WhatStopsTheWalk(from, to).starts_with("Walls")) << from.x << ", " << from.z;
}

TEST_F(MapTest, NobodyCanStandInTheFountain) {
    constexpr int middleX = -27, middleY = -9, reach = 2;
    for (int x = -reach; x <= reach; ++x)
        for (int y = -reach; y <= reach; ++y) {
            // Of the 5 by 5 cells around the middle, the four corners are walkable and the other
            // 21 are not.
            bool isCorner = std::abs(x) == reach && std::abs(y) == reach;
            EXPECT_EQ(grids.IsWalkable(true, middleX + x, middleY + y), isCorner) << x << ", " << y;
        }
}

TEST_F(MapTest, CellsAndCollidersAgreeOnBothMaps) {
    for (int map : {1, 2}) {
        ShowSampleMap(map, Veteran);
        ExpectCellsAndCollidersAgree();
    }
}

TEST_F(MapTest, TheLandOfNewAndGrownTownsIsFree) {
    EXPECT_EQ(grids.GetCells(true), (GridRect{-70, 70, -70, 70}));
    EXPECT_TRUE(grids.IsPlaceable(true, GridRect{-42, -17, 3, 46}));
    EXPECT_TRUE(grids.IsPlaceable(true, GridRect{-39, -37, 2, 4})) << "the cart";

    auto constant = BlueprintStorage::GetConstantInt;
    using enum Blueprint::ConstantType;
    // Halves are rounded down: sizes 4 and 5 both give a reach of 2, and so 5 cells from -2 to 2.
    int reachX = constant(LemurGemFieldSizeX) / 2, reachY = constant(LemurGemFieldSizeY) / 2;
    for (int x = -reachX; x <= reachX; ++x)
        for (int y = -reachY; y <= reachY; ++y)
            EXPECT_TRUE(grids.IsWalkable(true, constant(LemurGemFieldPosX) + x, constant(LemurGemFieldPosY) + y));
    EXPECT_TRUE(grids.IsWalkable(true, constant(LemurCloverPosX), constant(LemurCloverPosY)));
}

TEST_F(MapTest, EachMarkerHasARowAndSuitableGround) {
    using enum Blueprint::FieldSlotType;
    BecomeLevel(Veteran);
    auto markers = scene.FieldSlot->GetAllInChildren<FieldSlot>();
    EXPECT_EQ(markers.size(), Table<Blueprint::FieldSlot>().size());
    for (auto& marker : markers) {
        auto row = Row<Blueprint::FieldSlot>(marker->slotIndex);
        auto [x, y] = marker->GetGridPos();
        if (row->Type == Site) {
            // The lot is 8 by 8 cells, with the marker's cell just past the middle: for x = 10 it
            // covers 6 to 13.
            GridRect lot{x - 4, x + 3, y - 4, y + 3};
            EXPECT_TRUE(grids.IsPlaceable(true, lot)) << row->ID;
            EXPECT_FALSE(lot.IsIntersect({-42, -17, 3, 46})) << row->ID;
            const Vec3 middle = marker->object->WorldPosition();
            // The corners lie just inside the lot's edges. Ground there may rise at most 0.04
            // above the marker; how far it drops isn't tested.
            for (Vec2 corner : {Vec2{-3.85f, -3.85f}, {-3.85f, 3.85f}, {3.85f, -3.85f}, {3.85f, 3.85f}})
                EXPECT_LT(MathFunctions::FindGroundAt(Vec2{middle.x, middle.z} + corner)->y, middle.y + 0.04f)
                    << row->ID;
            grids.SetOccupied(true, lot, GridOccupants::Site); // so that no other overlaps it
            continue;
        }
        Grid* cell = grids.GetGrid(true, x, y);
        EXPECT_TRUE(cell->IsWalkable() && !cell->TestGridAttribute(GridAttributes::Estate)) << row->ID;
        // Only markers for shellfish need sand; for other types the first half is already true.
        EXPECT_TRUE(row->Type != WildShellfish || cell->TestGridAttribute(GridAttributes::MatSand)) << row->ID;
    }
    for (auto& marker : scene.FieldSlot->GetAllInChildren<AnimalSlot>())
        EXPECT_EQ(WalkTo({marker->object->position.x, marker->object->position.z}), "arrived") << marker->slotIndex;
}

TEST_F(MapTest, WildAnimalsHaveEnoughSlotsAndRoamWhereNothingCanBeBuilt) {
    constexpr int farthest = 3; // cells from the marker to where the animal may go
    for (int map : {1, 2}) {
        ShowSampleMap(map, Veteran);
        auto markers = scene.FieldSlot->GetAllInChildren<AnimalSlot>();
        EXPECT_GT(markers.size(), Table<Blueprint::Animal>().size()) << "an animal that flees still has its slot";
        for (auto& marker : markers) {
            auto [slotX, slotY] = marker->GetGridPos();
            int cellsToBuildOn = 0;
            // Covers 4 by 4 cells from the marker towards higher x and y, not around it.
            for (int x = slotX; x <= slotX + farthest; ++x)
                for (int y = slotY; y <= slotY + farthest; ++y)
                    cellsToBuildOn += grids.IsPlaceable(true, GridRect{x, x, y, y});
            EXPECT_EQ(cellsToBuildOn, 0) << "map " << map << ", slot " << marker->slotIndex;
        }
    }
}

TEST_F(MapTest, NoTreeIsDrawnOnAWalkableCellAndNoGrassUnderAThing) {
    auto eye = Instantiate(ParseTemplate("Eye 0,100,0 angles=90,0,0  @Camera orthographic orthographicSize=72"));
    Screen->width = Screen->height = 6000; // large enough to draw even grass
    // Has to come before the items are collected, so that the check for grass under things meets
    // occupied cells.
    grids.SetOccupied(true, GridRect{-42, -17, 3, 24}, GridOccupants::Farm);
    std::vector<DrawItem> items;
    scene.Ground->GetInChildren<Terrain>()->Collect(*eye->Get<Camera>(), items);

    int trees = 0, tuftsOnEstate = 0;
    for (const DrawItem& item : items) {
        GridPos at(Vec2{item.place.origin.x, item.place.origin.z});
        // Items can lie outside the grid, so this asks for a default cell instead of a pointer.
        Grid cell = grids.GetGridOrDefault(true, at.gridX, at.gridY);
        if (item.mesh->name == "Tuft") tuftsOnEstate += cell.TestGridAttribute(GridAttributes::Estate);
        EXPECT_FALSE(item.mesh->name == "Tuft" && cell.HasOccupant());
        if (item.mesh->name != "Oak" && item.mesh->name != "Pine") continue;
        ++trees;
        EXPECT_FALSE(cell.IsWalkable()) << at.gridX << ", " << at.gridY;
    }
    // Without these minimums, the checks in the loop would also pass if no trees or grass were
    // drawn.
    EXPECT_GT(trees, 100);
    EXPECT_GT(tuftsOnEstate, 100);
}

TEST_F(MapTest, TheGuideFishesInWaterThatFlowsDownstream) {
    auto ground = scene.GetGround();
    EXPECT_TRUE(
        grids.GetGrid(true, GridPos(ground->positionForFishingGuide))->TestGridAttribute(GridAttributes::MatRiver));
    EXPECT_GT(ground->GetWaterDirection({23, 0, 5}).z, 0.9f) << "the river";
    EXPECT_GT(ground->GetWaterDirection({-64, 0, -20}).x, 0.9f) << "the canal";
    for (float x : {-20.f, 36.f, 60.f})
        EXPECT_GT(ground->GetWaterDirection({x, 0, 66}).x, 0.9f) << "the end of a shore: " << x;
}

TEST_F(MapTest, AWrongLineOfAPlanIsReportedWithItsNumberAndTheReason) {
    // `hight` must stay misspelt, because the error is expected to quote the unknown word.
    for (auto [line, reason] : {std::pair{"Lava box=0,1,0,1", "feature"}, {"River width=3", "way, box or oval"},
             {"Road way=0,0,5", "two numbers"}, {"Wood oval=0,0,2,2 hight=3", "hight"},
             {"Thing way=0,0,2,0 every=0", "every must be greater than 0"}}) {
        try {
            MapPlan plan(ParseSettings(std::string("Size cells=5\n") + line, "plan"));
            ADD_FAILURE() << line;
        } catch (const std::exception& e) {
            const std::string error = e.what();
            EXPECT_TRUE(error.starts_with("plan:2") && error.find(reason) != error.npos) << error;
        }
    }
}
