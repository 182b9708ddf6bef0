/*
 * Checks the path graph of the town with small maps drawn as text, where '.' is an open cell and
 * '#' a closed one. The first row has the lowest z, and the middle of a drawing of odd size lies
 * at the origin. Load passes a drawing to the grid system and keeps the resulting graph; Drawn
 * turns the nodes back into text, so that results can be compared with drawings. The last two
 * tests also fill graphs from colliders and from a record.
 */
#include "core/resources/layer_def.h"
#include "drawn_map.h"
#include "engine/object/template.h"
#include "game_test.h"
#include "world/graph/t_grid_graph.h"

namespace {
struct TownGraphTest : GameTest {
    Ref<TGridGraph> graph;

    void Load(const Texts& rows) {
        LoadDrawnMap(rows);
        graph = GridSystem::Instance().PathGraphOf(/*outdoor=*/true);
    }
    int NodeAt(float x, float z) const { return graph->GetNearest({x, 0, z}).node; }

    // Nodes are numbered along x first, so node / width is the row: in a graph 5 wide, node 7 is
    // the third character of row 1.
    template<class F> Texts Drawn(F mark) const {
        Texts rows(size_t(graph->depth));
        for (int node = 0; node < graph->NodeCount(); ++node)
            rows[size_t(node / graph->width)] += mark(graph->Node(node));
        return rows;
    }
    Texts Walkable() const {
        return Drawn([](auto& node) { return node.walkable ? '.' : '#'; });
    }
};
}

TEST_F(TownGraphTest, ADiagonalStepNeedsOneFreeNeighbourOrBoth) {
    constexpr int upRight = 5, downLeft = 7;
    // The step from the middle to (1,1) passes (1,0), which is free, and (0,1), which is closed.
    // On the way to (-1,-1) both neighbours are closed, although the target is free.
    Load({".#.", "#..", ".#."});
    EXPECT_EQ(graph->GetNeighbourAlongDirection(NodeAt(0, 0), upRight), NodeAt(1, 1));
    EXPECT_FALSE(graph->CheckConnection(NodeAt(0, 0), downLeft));
    EXPECT_EQ(graph->GetConnectionCost(upRight), 1414);
    graph->cutCorners = false;
    graph->Scan();
    EXPECT_FALSE(graph->CheckConnection(NodeAt(0, 0), upRight));
}

TEST_F(TownGraphTest, TheNearestWalkableNodeCanBeInALaterRing) {
    Texts rows(9, "#########");
    rows[7][7] = rows[4][0] = '.'; // three diagonal steps away, and four straight ones
    Load(rows);
    auto spot = graph->NearestWalkable({0, 0, 0});
    EXPECT_EQ(spot.node, NodeAt(-4, 0));
    // The cell spans -4.5 to -3.5, and the result is its point nearest to the start, not its
    // centre. The tolerance allows a point slightly inside the border, as it must map back to the
    // same node.
    EXPECT_NEAR(spot.point.x, -3.5f, 0.02f);
    EXPECT_EQ(graph->GetNearest(spot.point).node, spot.node);
    EXPECT_EQ(graph->GetNearest({50, 0, 0}).point, (Vec3{4.5f, 0, 0})) << "from outside, on the border";
}

TEST_F(TownGraphTest, ALineStopsAtTheEdgeOfTheFirstObstacle) {
    Load({".....", ".....", "..#..", ".....", "....."});
    for (float turn : {0.f, 90.f, 180.f, 270.f}) {
        auto at = [=](float x, float z) { return Turned({x, 0, z}, turn); };
        // z rises by 0.4 per unit of x, so the line meets the closed cell at x = -0.5 with z =
        // -0.6 + 1.5 * 0.4 = 0. The hit names the last open node before it.
        auto hit = graph->Linecast(at(-2, -0.6f), at(2, 1));
        ASSERT_TRUE(hit) << turn;
        EXPECT_LT(Length(hit->point - at(-0.5f, 0)), 1e-4f) << turn;
        EXPECT_EQ(hit->node, graph->GetNearest(at(-1, 0)).node) << turn;
        EXPECT_FALSE(graph->Linecast(at(-2, -0.3f), at(1, 2))) << turn;
        EXPECT_TRUE(graph->Linecast(at(-9, 0), at(9, 0))) << "from outside";
        EXPECT_FALSE(graph->Linecast(at(-9, 3), at(9, 4))) << "the line misses the graph";
    }
    std::vector<int> trace;
    EXPECT_FALSE(graph->Linecast({-2, 0, -2}, {0, 0, -2}, &trace));
    EXPECT_EQ(trace, (std::vector{0, 1, 2}));
    // A line that starts in a closed cell hits at once and reports that cell itself.
    EXPECT_EQ(graph->Linecast({0, 0, 0}, {2, 0, 0})->node, NodeAt(0, 0));
}

TEST_F(TownGraphTest, AnUpdateChangesOnlyTheNodesInItsBox) {
    Load(Texts(3, "....."));
    TGraphUpdateObject update({{0, -1, -2}, {1.2f, 1, 0}});
    update.modifyWalkability = update.modifyTag = true;
    update.setTag = 3;
    update.addPenalty = 50;
    graph->UpdateArea(update);
    EXPECT_EQ(Walkable(), (Texts{"..##.", "..##.", "....."}));
    EXPECT_EQ(graph->Node(NodeAt(1, 0)).tag, 3);
    EXPECT_EQ(graph->Node(NodeAt(1, 0)).penalty, 50);
    EXPECT_FALSE(graph->CheckConnection(NodeAt(-1, 0), 1)) << "the neighbours are updated, too";

    // Without any modify flag, the update takes walkability and penalty from the cells, which
    // undoes the values set above.
    graph->UpdateArea(TGraphUpdateObject(update.bounds));
    EXPECT_EQ(Walkable(), Texts(3, ".....")) << "read from the cells again";
    EXPECT_EQ(graph->Node(NodeAt(1, 0)).penalty, 0);
}

TEST_F(TownGraphTest, ErosionClosesOrTagsRingsAndFollowsUpdates) {
    Load(Texts(7, "......."));
    graph->erodeIterations = 2;
    graph->erosionUseTags = true;
    graph->Scan();
    // The border of the graph erodes like an obstacle, so tags count the rings inwards; nodes
    // beyond the two iterations keep 0.
    EXPECT_EQ(Drawn([](auto& node) { return char('0' + node.tag); })[3], "1200021");

    graph->erodeIterations = 1;
    graph->erosionUseTags = false;
    graph->Scan();
    GridSystem::Instance().SetOccupied(true, GridRect{0, 0, 0, 0}, GridOccupants::PathObstacle);
    // The box holds just the node at the origin, but updateErosion must also close its four
    // straight neighbours. The diagonal ones stay open.
    TGraphUpdateObject update({{0, -1, 0}, {0, 1, 0}});
    update.updateErosion = true;
    graph->UpdateArea(update);
    EXPECT_EQ(Walkable(), (Texts{"#######", "#.....#", "#..#..#", "#.###.#", "#..#..#", "#.....#", "#######"}));
}

TEST_F(TownGraphTest, AGraphOfCollidersHasNodesOnTheGroundAndNoneInObstacles) {
    // The floor spans x from -2.25 to 1.25 with its top at y = 2, so the node at x = 2 finds no
    // ground. The post stands on the node at x = 0.
    Instantiate(ParseTemplate("Yard\n  Floor -0.5,1,0 layer=Ground  @BoxCollider size=3.5,2,1\n"
                              "  Post 0,2.5,0 layer=Collision  @BoxCollider size=0.2,1,0.2"));
    graph = New<TGridGraph>();
    graph->unclampedSize = {5, 1};
    graph->collision = {.heightCheck = true,
        .collisionCheck = true,
        .heightMask = LayerDef::maskForGround,
        .obstacleMask = LayerDef::maskForProp};
    graph->Scan();
    EXPECT_EQ(Walkable(), Texts{"..#.#"});
    EXPECT_NEAR(graph->PositionOf(0).y, 2, 0.01f);
}

TEST_F(TownGraphTest, ARecordRestoresAllNodesAndADamagedOneNone) {
    Load({"..#", "#..", "..."});
    std::string record = graph->Serialize();
    auto copy = New<TGridGraph>();
    // The cast copies just the settings, so the nodes of the copy must come from the record.
    static_cast<TGridGraphSettings&>(*copy) = *graph;
    copy->Deserialize(record);
    EXPECT_EQ(copy->Serialize(), record);
    EXPECT_TRUE(copy->Blocked({-1, 0, -1}, {-1, 0, 1}));

    EXPECT_ANY_THROW(copy->Deserialize(record.substr(0, record.size() - 1)));
    EXPECT_EQ(copy->GetNearest({}).node, TGridGraph::NoNode);
}
