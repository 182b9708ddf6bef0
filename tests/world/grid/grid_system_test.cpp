/*
 * Checks the grid system, which holds the cells of the town and of a room, each with a path graph.
 * The tests load a map or a room, mark cells as occupied, and compare the answers about placing
 * and searching, or the nodes of the graph, with what the drawing implies. The last ones look at
 * the meshes and the texture that show cells to the player. Rectangles are written as lowest and
 * highest x, then lowest and highest y, with both ends included; y of a cell is z in the world.
 */
#include "drawn_map.h"
#include "engine/object/template.h"
#include "engine/physics/collider.h"
#include "engine/render/atmosphere.h"
#include "engine/render/mesh_renderer.h"
#include "game_test.h"
#include "state/data_manager.h"
#include "world/graph/t_grid_graph.h"
#include "world/grid/grid_overlays.h"
#include "world/grid/indoor_grids.h"
#include "world/grid/prop_grids.h"

namespace {
constexpr bool Town = true, Room = false;

struct TownGridTest : GameTest {
    using enum Blueprint::Direction;
    GridSystem& grids = GridSystem::Instance();

    static Ptr<SceneObject> Make(const std::string& line) { return Instantiate(ParseTemplate(line)); }

    // Loads a room of five cells by four, x from -2 to 2 and y from -2 to 1. Its south side is open to the camera.
    void LoadRoom() {
        // Here '#' is a cell with floor, unlike in drawn maps; '*3' repeats its row, and the '.'
        // leaves (2,1) without floor. The offset puts the first cell at (-2,-2). North is towards
        // lower y and East towards lower x, so the extra blocked edge at (0,-2) interrupts the
        // north wall.
        auto room = Make("Room  @IndoorGrids cells=#####*3,####. offset=2,2  @IndoorEdges walls=North,East,West "
                         "blocked=South edges=[0,-2,North,Blocked]");
        auto floor = room->Get<IndoorGrids>();
        auto edges = room->Get<IndoorEdges>();
        grids.LoadIndoor(floor->Data(), floor->offset, edges->Data(), edges->Offset());
    }

    // Returns the nodes of a graph as text, with # for those that are closed.
    Texts Nodes(bool outdoor) const {
        auto graph = grids.PathGraphOf(outdoor);
        Texts rows(size_t(graph->depth));
        for (int node = 0; node < graph->NodeCount(); ++node)
            rows[size_t(node / graph->width)] += graph->Node(node).walkable ? '.' : '#';
        return rows;
    }

    static const Mesh& MeshOf(Ptr<SceneObject> object) { return *object->Get<MeshFilter>()->mesh; }
};
}

TEST_F(TownGridTest, AMapOfEvenWidthHasExactlyItsCells) {
    using enum GridAttributes;
    LoadDrawnMap({"e~2d", "#..."});
    EXPECT_EQ(grids.GetCells(Town), (GridRect{-2, 1, -1, 0}));
    EXPECT_EQ(grids.GetGrid(Town, -1, -1)->MatrialAttribute(), MatRiver);
    EXPECT_FALSE(grids.IsMovable(Town, -1, -1));
    EXPECT_TRUE(grids.IsMovable(Town, -2, 0) && !grids.IsWalkable(Town, -2, 0));
    EXPECT_EQ(grids.GetGrid(Town, 2, -1), nullptr) << "not the first cell of the next row";
    // In rows of four, index 5 is row 1, column 1.
    EXPECT_EQ(grids.IndexToGridPos(Town, 5), GridPos(-1, 0));
    // Node 0 lies on the centre of the first cell, although the middle of a map of even width
    // falls between two cells.
    EXPECT_EQ(grids.PathGraphOf(Town)->PositionOf(0), (Vec3{-2, 0, -1}));

    grids.UnloadTown(false);
    EXPECT_FALSE(grids.GetGrid(Town, 0, 0) || grids.PathGraphOf(Town));
}

TEST_F(TownGridTest, ThingsCanBePlacedOnlyOnFreeEstateWithinTheMap) {
    LoadDrawnMap({"ee2..", "eeeee", "eeeee"});
    // The cell drawn as '2' counts as estate, too; one column further lies grass.
    EXPECT_TRUE(grids.IsPlaceable(Town, GridRect{-2, 0, -1, 1}));
    EXPECT_FALSE(grids.IsPlaceable(Town, GridRect{-2, 1, -1, 1})) << "plain grass";
    EXPECT_FALSE(grids.IsPlaceable(Town, GridRect{2, 3, 0, 0})) << "over the edge";

    // Taken as a plain index, (3,0) would be 10 in rows of five, which is (-2,1). That cell must
    // stay free.
    grids.SetOccupied(Town, GridRect{2, 3, 0, 0}, GridOccupants::Farm | GridOccupants::Block);
    EXPECT_TRUE(grids.IsPlaceable(Town, GridRect{-2, -2, 1, 1})) << "the part beyond the edge isn't in the next row";
    // Block remains when Farm is gone, which rules out IsPlaceable but not IsPlaceableBlock.
    grids.UnsetOccupied(Town, GridRect{2, 2, 0, 0}, GridOccupants::Farm);
    EXPECT_FALSE(grids.IsPlaceable(Town, GridRect{2, 2, 0, 0}));
    EXPECT_TRUE(grids.IsPlaceableBlock(Town, 2, 0));
}

TEST_F(TownGridTest, ATurnedFootprintBlocksItsCellsInTheGraphUntilItIsRemoved) {
    LoadOpenLand(2);
    // The footprint is centred on the object: its first row has local x from -1 to 1 at z = -1,
    // its second row the cell (-1,0). A turn by 90 degrees takes (x,z) to (z,-x), so with the shed
    // at (1,0) the cell (-1,0) ends up at (1,1), and the long row at x = 0.
    auto shed = Make("Shed 1,0,0 angles=0,90,0  @PropGrids cells=###,#.. gridOccupant=Building,PathObstacle");
    grids.SetOccupied(Town, shed->Get<PropGrids>());
    EXPECT_EQ(Nodes(Town), (Texts{".....", "..#..", "..#..", "..##.", "....."}));
    EXPECT_TRUE(grids.PathGraphOf(Town)->Blocked({-2, 0, 0}, {2, 0, 0}));
    EXPECT_FALSE(grids.IsLineOfWalk(Town, -2, 0, 2, 0));
    EXPECT_TRUE(grids.IsLineOfWalk(Town, -2, -2, 2, -2));

    grids.UnsetOccupied(Town, shed->Get<PropGrids>());
    EXPECT_FALSE(grids.PathGraphOf(Town)->Blocked({-2, 0, 0}, {2, 0, 0}));
    // This fails if an occupant is left on any cell of the map.
    EXPECT_TRUE(grids.IsPlaceable(Town, grids.GetCells(Town)));
}

TEST_F(TownGridTest, AFixtureThatExistsBeforeTheMapIsMarkedWhenThatLoads) {
    auto gate = Make("Gate  @PropGrids cells=# gridOccupant=PathObstacle  @TraitPropFixture");
    // These frames pass without a map, so the gate can't mark its cell until one loads.
    RunFrames(3);
    LoadOpenLand(1);
    EXPECT_EQ(Nodes(Town), (Texts{"...", ".#.", "..."}));
    gate->SetActive(false);
    EXPECT_EQ(Nodes(Town), (Texts{"...", "...", "..."}));
}

TEST_F(TownGridTest, FurnitureBlocksHalfCellsAndFreesOnlyItsOwn) {
    LoadOpenLand(1);
    LoadRoom();
    auto left = Make("Stool -2,0,-2  @PropSubGrids cells=#.,#. offset=-0.5,-0.5")->Get<PropSubGrids>();
    auto right = Make("Lamp -2,0,-2  @PropSubGrids cells=..,.# offset=-0.5,-0.5")->Get<PropSubGrids>();
    grids.SetOccupied(Room, left);
    grids.SetOccupied(Room, right);
    // The graph of a room has two nodes per cell in both directions, here ten by eight. Both
    // things stand in the cell (-2,-2): the stool takes its two halves at lower x, the lamp one of
    // the other two.
    EXPECT_EQ(Nodes(Room)[0], "#.........");
    EXPECT_EQ(Nodes(Room)[1], "##........");
    EXPECT_EQ(Nodes(Room)[7], "........##") << "no floor";
    grids.UnsetOccupied(Room, left);
    EXPECT_EQ(Nodes(Room)[1], ".#........");
}

TEST_F(TownGridTest, EdgeBytesHoldTwoBitsForEachSide) {
    using enum IndoorEdges::EdgeAttr;
    // The pairs of bits belong, from the top, to North, South, West and East, so 0x61 is 01 10 00
    // 01. 01 is a wall and 10 is blocked, while 00 and 11 both read as none.
    EXPECT_EQ(IndoorEdges::GetAttribute(0x61, East), Wall);
    EXPECT_EQ(IndoorEdges::GetAttribute(0x61, West), None);
    EXPECT_EQ(IndoorEdges::GetAttribute(0x61, South), Blocked);
    EXPECT_EQ(IndoorEdges::GetAttribute(0xFF, North), None);
    EXPECT_EQ(IndoorEdges::SetAttribute(0xFF, North, Blocked), 0xBF);
    // Undefined has no bits of its own, so the byte comes back unchanged.
    EXPECT_EQ(IndoorEdges::SetAttribute(0x12, Undefined, Wall), 0x12);
}

TEST_F(TownGridTest, ThingsHangOnTheNearestWallAndFaceAwayFromIt) {
    LoadRoom();
    // A thing that faces West hangs on the east wall at x = -2, one that faces South on the north
    // wall at y = -2. The first start is one cell from the east wall and two from the north wall,
    // so distance beats the wanted facing. In the corner (-2,-2) both walls are equally near: West
    // is granted, but for East there is no wall behind, and South is used.
    struct {
        GridPos from;
        Blueprint::Direction facing;
        GridPos cell;
        Blueprint::Direction faces;
    } cases[] = {{{-1, 0}, South, {-2, 0}, West}, {{-2, -2}, West, {-2, -2}, West}, {{-2, -2}, East, {-2, -2}, South},
        {{0, -2}, South, {-1, -2}, South}}; // the last one avoids the window
    for (auto& c : cases) {
        auto faces = Undefined;
        auto* cell = grids.GetIndoorClosestEdge(c.from.gridX, c.from.gridY, c.facing, faces);
        EXPECT_EQ(GridPos(cell->GridX(), cell->GridY()), c.cell);
        EXPECT_EQ(faces, c.faces);
    }
    EXPECT_TRUE(grids.GetGrid(Room, 0, 1)->TestEdgeAttribute(South, EdgeAttributes::Blocked));
    EXPECT_FALSE(grids.isEdgeGird(0, 1));
}

TEST_F(TownGridTest, FurnitureStandsOnTablesAndBelowHangingThings) {
    constexpr int16_t carpet = 0, chair = 1, table = 2, picture = 3;
    LoadRoom();
    auto put = [&](int64_t no, GridRect rect, float height, float at, int16_t type) {
        grids.SetIndoorPlaceGridAttr({IdentifierType::Furniture, no}, rect, height, at, type);
    };
    put(1, {0, 1, 0, 0}, 1, 0, table);
    put(2, {1, 1, -1, -1}, 0.5f, 2.5f, picture);
    put(3, {-2, -2, 0, 0}, 1, 0, chair);
    put(4, {-1, -1, -1, -1}, 0.1f, 0, carpet);
    // PartitionV stands on the side towards lower x, between (-1,-2) and (0,-2).
    grids.GetPlaceGridByGridPos(0, -2)->SetOccupant(GridOccupants::PartitionV);

    constexpr float refused = -1;
    // The room is 3 high, so 2 fits on the table, which ends at 1, and 2.1 doesn't. The picture
    // starts at 2.5, which limits what stands below it. A thing of two cells is refused even
    // though the table covers both, a chair carries nothing, and a carpet doesn't raise what
    // stands on it.
    struct {
        const char* what;
        GridRect rect;
        float height, standsAt;
    } cases[] = {{"on the table", {1, 1, 0, 0}, 2, 1}, {"too tall for that", {1, 1, 0, 0}, 2.1f, refused},
        {"below the picture", {1, 1, -1, -1}, 2.5f, 0}, {"into it", {1, 1, -1, -1}, 2.6f, refused},
        {"too large for that", {0, 1, 0, 0}, 1, refused}, {"on the chair", {-2, -2, 0, 0}, 1, refused},
        {"on the carpet", {-1, 0, -1, -1}, 1, 0}, {"through the partition", {-1, 0, -2, -2}, 1, refused},
        {"beside it", {0, 1, -2, -2}, 1, 0}, {"without floor", {2, 2, 1, 1}, 1, refused},
        {"outside", {2, 3, 0, 0}, 1, refused}};
    for (auto& c : cases) {
        float at = 0;
        EXPECT_EQ(grids.IsPlaceableIndoor(c.rect, c.height, at) ? at : refused, c.standsAt) << c.what;
    }

    float at = 0;
    // At 2, a thing of height 1 would run into the picture; at 1.5 it ends exactly where that
    // starts.
    EXPECT_FALSE(grids.IsPlaceableIndoorHangable({1, 1, -1, -1}, 1, 2, at));
    EXPECT_TRUE(grids.IsPlaceableIndoorHangable({1, 1, -1, -1}, 1, 1.5f, at) && at == 1.5f);
    // A carpet can't overlap another one, but it can lie under the chair.
    EXPECT_FALSE(grids.IsPlaceableIndoorCarpet({-1, 0, -1, -1}));
    EXPECT_TRUE(grids.IsPlaceableIndoorCarpet({-2, -2, 0, 0}));
    // The east side of (1,0) runs through the middle of the table, that of (0,0) along its end.
    EXPECT_FALSE(grids.IsIndoorPartitionGrid(1, 0, East)) << "a partition can't cross the table";
    EXPECT_FALSE(grids.IsIndoorPartitionGrid(-2, -1, East)) << "in the wall";
    EXPECT_TRUE(grids.IsIndoorPartitionGrid(0, 0, East));

    grids.RemoveIndoorPlaceGridAttr({IdentifierType::Furniture, 3}, {-2, -2, 0, 0}, 1, 0, chair);
    EXPECT_TRUE(grids.IsPlaceableIndoor({-2, -2, 0, 0}, 3, at));
}

TEST_F(TownGridTest, SearchesFindTheNearestCellThatFits) {
    LoadDrawnMap({"ee#####", "ee#####", "#ee####", "#ee.#.d", "#######", "####d##", "#######"});
    auto where = [](const Grid* cell) { return GridPos(cell->GridX(), cell->GridY()); };
    // Letters go to the cells drawn as 'd'. (1,2) is 2.24 away and (3,0) is 3 away, so the second
    // is found once the first holds a letter.
    EXPECT_EQ(where(grids.SearchLetterDroppableGrid(Town, 0, 0)), GridPos(1, 2));
    grids.SetOccupied(Town, GridRect{1, 1, 2, 2}, GridOccupants::Letter);
    EXPECT_EQ(where(grids.SearchLetterDroppableGrid(Town, 0, 0)), GridPos(3, 0));
    // (-1,0) is open and nearer, but it shares the row of the start.
    EXPECT_EQ(where(grids.SearchWalkableGrid(Town, 0, 0)), GridPos(-1, -1)) << "in another row and column";

    // No row has three cells of estate side by side, so a width of 3 fails. The column x = -2 has
    // four, the one place where 1 by 3 fits.
    EXPECT_TRUE(grids.FindEmptyOutdoorGrid(2, 2));
    EXPECT_FALSE(grids.FindEmptyOutdoorGrid(3, 2));
    EXPECT_EQ(grids.GetRecommendPos({-3, -3}, 1, 3), GridPos(-2, -2));
    EXPECT_EQ(grids.GetRecommendPos({3, 3}, 1, 1), GridPos(-1, 0)) << "backwards";
    // Nothing of this size fits, so the given position is returned.
    EXPECT_EQ(grids.GetRecommendPos({3, 3}, 3, 3), GridPos(3, 3));
}

TEST_F(TownGridTest, TheHeatMapPrefersOpenCellsAtTheWantedDistance) {
    LoadOpenLand(1);
    grids.SetOccupied(Town, GridRect{1, 1, 1, 1}, GridOccupants::Tree);
    std::map<std::pair<int, int>, float> scores;
    for (auto [pos, score] : grids.GenerateEmptinessHeatMapForCharacter(Town, {0, 0}, 1, 1))
        scores[{pos.gridX, pos.gridY}] = score;
    EXPECT_EQ(scores.size(), 8u);
    // Lower is better. (0,-1) is one step away and clear of the tree, (1,0) is next to the tree,
    // and the start misses the wanted distance by 1 and touches the tree at a corner. The cell of
    // the tree gets no score, which leaves eight.
    EXPECT_FLOAT_EQ((scores[{0, -1}]), 0);
    EXPECT_FLOAT_EQ((scores[{0, 0}]), 1.2f);
    EXPECT_FLOAT_EQ((scores[{1, 0}]), 0.3f);
    EXPECT_EQ(grids.GenerateEmptinessHeatMapForCharacter(Town, {0, 0}, 3, 1).size(), 8u) << "none outside the map";
}

TEST_F(TownGridTest, TilesAndFencesConnectOnlyToTheirOwnKind) {
    LoadOpenLand(2);
    grids.SetOccupied(Town, GridRect{0, 1, -1, 0}, GridOccupants::FloorTile);
    grids.SetOccupied(Town, GridRect{1, 1, 0, 0}, GridOccupants::Fence);
    // Three neighbours have floor: (0,-1), (1,-1) and (1,0). None has water, and the only fence is
    // at (1,0), which was given both kinds.
    EXPECT_EQ(grids.CheckNearFloorGrid(Town, 0, 0, 1), (GridFloorAttr{13, West}));
    EXPECT_EQ(grids.CheckNearWaterGrid(Town, 0, 0, 1), (GridFloorAttr{1, South}));
    EXPECT_EQ(grids.CheckNearFenceGrid(Town, 0, 0), (GridFloorAttr{2, South}));
}

TEST_F(TownGridTest, TheRegionShowsEstateWithoutSitesAndOccupiedCellsInGrey) {
    LoadDrawnMap({"...", "eee", "..."});
    grids.SetOccupied(Town, GridRect{-1, -1, 0, 0}, GridOccupants::Site);
    grids.OpenOccupantTexture();
    Atmosphere->snow = 1;
    auto region = Instantiate(LoadTemplate("FX_RegionGrid"));
    RunFrames(1);
    EXPECT_LT(region->Get<MeshRenderer>()->materials[0]->GetColor("_Color").r, 0.5f) << "white is invisible on snow";
    // The site takes one of three estate cells. The other two share the vertices between them, so
    // there are six instead of eight.
    EXPECT_EQ(MeshOf(region).vertices.size(), 6u);
    EXPECT_EQ(MeshOf(region).LocalBounds(), (Bounds{{-0.5f, 0, -0.5f}, {1.5f, 0, 0.5f}}));

    auto picture = region->Get<MeshRenderer>()->materials[0]->GetTexture("_OccupantTex");
    uint32_t shown = picture->stamp;
    // The cell (0,0) has the texel (128,128), so this one shows (1,0).
    EXPECT_EQ(*picture->At(129, 128), 255);
    grids.SetOccupied(Town, GridRect{1, 1, 0, 0}, GridOccupants::Farm);
    grids.UpdateOccupantTexture();
    EXPECT_EQ(*picture->At(129, 128), 128);
    EXPECT_NE(picture->stamp, shown);
}

TEST_F(TownGridTest, APreviewIsABoxInTheColourOfTheResult) {
    auto object = Instantiate(LoadTemplate("FX_PlacementCubeGrid"));
    auto preview = object->Get<PlacementCubeGrid>();
    preview->SetArea({0, 1, 0, 2}, 2, 1, /*placeable=*/false, /*useCollider=*/false);
    const Mesh& box = MeshOf(object);
    // The faces are divided by cells, but not in height. Top and bottom have 12 vertices and 6
    // quads each; the sides have 2 * 6 + 2 * 8 vertices and 10 quads. That makes 52 vertices, and
    // 22 quads with 6 indices each.
    EXPECT_EQ(std::pair(box.vertices.size(), box.triangles[0].size()), std::pair(size_t(52), size_t(132)));
    for (size_t i = 0; i < box.vertices.size(); ++i)
        EXPECT_GT(Dot(box.normals[i], box.vertices[i] - box.LocalBounds().Center()), 0) << i;
    EXPECT_EQ(object->Get<MeshRenderer>()->materials[0]->GetColor("_Color"), preview->invalidColor);
    EXPECT_FALSE(object->Find("Collider")->Active());

    preview->SetArea({0, 1, 0, 2}, 2, 1, /*placeable=*/true, /*useCollider=*/true);
    EXPECT_TRUE(preview->IsPlaceable() && object->Find("Collider")->Active());
    // The box starts at 1 and is 2 high, so its middle is at y = 2.
    EXPECT_EQ(object->GetInChildren<BoxCollider>()->center, (Vec3{0.5f, 2, 1}));
}

TEST_F(TownGridTest, TheFocusFrameKeepsItsBorderAtAnySize) {
    auto object = Instantiate(LoadTemplate("FX_FocusGrid"));
    object->Get<FocusGrid>()->GenerateMesh(4, 2);
    EXPECT_EQ(MeshOf(object).vertices[0], (Vec3{-2, 0, -1}));
    // With four vertices per row, vertex 10 is the inner corner at the far end of both axes. It
    // stays 0.6 from the edges at 2 and 1, and 0.2 from the edge of the texture, whatever the
    // size.
    EXPECT_LT(Length(MeshOf(object).vertices[10] - Vec3{1.4f, 0, 0.4f}), 1e-5f);
    EXPECT_EQ(MeshOf(object).uv[10], (Vec2{0.8f, 0.8f}));
}
