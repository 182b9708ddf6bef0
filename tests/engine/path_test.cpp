/*
 * Runs searches on a small map of text, in which # is a wall, the column is x and the row is z. A
 * request only waits in PathFinder until a frame runs, and then its callback stores the way in the
 * Walker that asked. The tests use this delay to replace, cancel or add requests and to queue
 * changes of the map before the answer comes.
 */
#include "game_test.h"
#include "grid_graph.h"

namespace path_tests {
namespace {
struct Walker : Component {
    std::vector<PathFinder::Way> ways;

    void Ask(Ref<PathGraph> graph, Vec3 from, Vec3 to) {
        PathFinder::Request(this, graph, from, to, [SELF](auto& way) { ways.push_back(way); });
    }
};

class PathTest : public GameTest {
protected:
    // Needs the frame between the request and the reading, because ways would otherwise be empty
    // or end with an older answer.
    std::vector<Vec3> Way(Vec3 from, Vec3 to) {
        walker->Ask(map, from, to);
        RunFrames(1);
        return walker->ways.back().corners;
    }

    Ptr<Walker> walker = SceneObject::Create("walker")->Add<Walker>();
    Ref<GridGraph> map = New<GridGraph>(std::vector<std::string>{
        ".......#..", //
        ".####..#..", //
        "....#..#..", //
        "....#.....", //
        "..........", //
        "########..", //
        ".......#..", //
    });
};

using Corners = std::vector<Vec3>;
}

TEST_F(PathTest, FindsTheShortestPathAroundCorners) {
    EXPECT_EQ(Way({0, 0, 0}, {6, 0, 0}), (Corners{{0, 0, 0}, {6, 0, 0}}));
    // Column 4 is a wall in rows 1 to 3, so the way goes down to row 4 and passes the wall's end
    // diagonally.
    EXPECT_EQ(Way({3, 0, 2}, {5, 0, 2}), (Corners{{3, 0, 2}, {3, 0, 3}, {4, 0, 4}, {5, 0, 3}, {5, 0, 2}}));
    EXPECT_EQ(Way({9, 0, 0}, {9, 0, 0}), (Corners{{9, 0, 0}, {9, 0, 0}}));
    // 1.4 belongs to row 1, where column 2 is a wall, so the way starts at the free place below
    // it.
    EXPECT_EQ(Way({2, 0, 1.4f}, {0, 0, 3}).front(), (Vec3{2, 0, 2})); // starts outside the wall
    EXPECT_TRUE(walker->ways.back().leadsToGoal);
    // The goal is free but enclosed by row 5 and the wall at column 7. The nearest place that can
    // be reached is two rows above it.
    EXPECT_EQ(Way({0, 0, 4}, {2, 0, 6}).back(), (Vec3{2, 0, 4})); // as close as possible
    EXPECT_FALSE(walker->ways.back().leadsToGoal);
    map->rows.assign(7, "##########");
    EXPECT_EQ(Way({0, 0, 0}, {6, 0, 0}), Corners());
}

TEST_F(PathTest, AnswersOnlyTheLatestRequestOfEachExistingObject) {
    auto gone = SceneObject::Create("gone")->Add<Walker>();
    gone->Ask(map, {}, {5, 0, 0});
    walker->Ask(map, {}, {5, 0, 0});
    // Replaces the walker's request from the line before, so only one answer comes, even after
    // three frames.
    walker->Ask(map, {}, {6, 0, 0});
    EXPECT_TRUE(walker->ways.empty());
    DestroyNow(gone->object);
    RunFrames(3);
    ASSERT_EQ(walker->ways.size(), 1u);
    EXPECT_EQ(walker->ways[0].corners.back(), (Vec3{6, 0, 0}));
}

TEST_F(PathTest, ACallbackCanCancelAndSendRequests) {
    auto other = SceneObject::Create("other")->Add<Walker>();
    // This request is answered first. The one of the other walker is already waiting for the same
    // frame, but has to be dropped, while the new one is answered a frame later.
    PathFinder::Request(walker, map, {}, {5, 0, 0}, [&](auto&) {
        PathFinder::Cancel(other);
        walker->Ask(map, {}, {6, 0, 0});
    });
    other->Ask(map, {}, {5, 0, 0});
    RunFrames(1);
    EXPECT_TRUE(walker->ways.empty());
    RunFrames(1);
    EXPECT_EQ(walker->ways.size(), 1u);
    EXPECT_TRUE(other->ways.empty());
}

TEST_F(PathTest, ChangesAreAppliedBeforeTheNextSearchOrImmediately) {
    // Each change holds its own reference to the map, as it may run after this test's variables
    // are gone.
    auto wall = [map = map](size_t x) { return [map, x] { map->rows[0][x] = '#'; }; };
    PathFinder::QueueChange(wall(3));
    EXPECT_EQ(map->rows[0][3], '.');
    // The search applies the queued wall first. It closes row 0 at column 3, and the way has to go
    // around through row 4, with six corners instead of two.
    EXPECT_EQ(Way({0, 0, 0}, {6, 0, 0}).size(), 6u);
    PathFinder::QueueChange(wall(5));
    PathFinder::ApplyChanges();
    EXPECT_EQ(map->rows[0][5], '#');
}
}
