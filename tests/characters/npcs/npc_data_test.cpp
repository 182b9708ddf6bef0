/*
 * Checks how NPCs take paths from a shared pool, give them back, and turn spawn and walk targets
 * into positions. A path that is handed out stays taken until it is released, so most tests ask
 * the pool for it again to see whether it is free. The fixture fills the pool with a few short
 * paths and creates one NPC, Mia. SpawnAt and WalkAlong pass her targets that may claim a path,
 * and a target that can't be used shows in the result or in the log.
 */
#include "characters/agents/agent_data.h"
#include "characters/npcs/npc_data.h"
#include "characters/npcs/waypoint_pool.h"
#include "core/game/world_scene_data.h"
#include "core/resources/layer_def.h"
#include "drawn_map.h"
#include "engine/physics/collider.h"
#include "protocol/dweller.h"
#include "protocol/shop.h"
#include "state/town_test.h"

namespace {
class NpcDataTest : public TownTest {
protected:
    using MoveType = CharacterBase::MoveType;
    using Path = Reactive::TargetWaypoint;
    static constexpr int32_t outdoors = 0, room = 12;
    WaypointPool pool;
    NpcData npc{{IdentifierType::Npc, 1}, MakeRecord<Blueprint::Npc>("'ID':1")};

    NpcDataTest() {
        SetRows<Blueprint::L10N::Npc>({"'ID':1,'ExtName':'Mia'"});
        // The arguments are the group, the interior, the ID within the group and the points. IDs
        // are looked up per interior: "fixed" has path 1 outdoors and path 3 in the room.
        pool.Add("walk", outdoors, 1, {{1, 1, 0}, {2, 1, 0}});
        pool.Add("walk", outdoors, 2, {{5, 5, 0}});
        pool.Add("fixed", outdoors, 1, {{7, 7, 0}});
        pool.Add("fixed", room, 3, {{9, 9, 0}});
    }
    // Without an interior the location is outdoors, as the indoor flag is derived from the ID.
    // Returns false if the NPC can't appear there.
    bool SpawnAt(Ref<Reactive::TargetBase> target, InstanceID interiorID = {}) {
        auto location = New<AgentLocation>();
        location->indoor = interiorID != InstanceID::InvalidID;
        location->interiorID = interiorID;
        location->targetPos = target;
        npc.SetSpawnLoc(location);
        return npc.UpdatePositionFromSpawnLoc(pool);
    }
    // With connectStartPos the walk begins at the NPC's own position, followed by the points of
    // the path.
    void WalkAlong(Path path) {
        npc.SetMoveAlongMode(CharacterBase::WaypointPlayMode::Once, /*connectStartPos=*/true, path, pool);
    }
};
}

TEST_F(NpcDataTest, APathIsUsedByOneNpcAtATime) {
    auto path = pool.Get(outdoors, {"walk"}, /*level=*/9, 2);
    EXPECT_FALSE(pool.Get(outdoors, {"walk"}, 0, 2));
    // The second release must not add the path to the pool again, or two NPCs could get it. That
    // is why the last Get of this test has to fail.
    for (int twice = 0; twice < 2; ++twice) pool.Release(path->waypointID);
    // The path is free here, so it is the level of -1 that rules it out.
    EXPECT_FALSE(pool.Get(outdoors, {"walk"}, /*level=*/-1, 2));
    EXPECT_EQ(pool.Get(outdoors, {"walk"}, 0, 2), path);
    EXPECT_FALSE(pool.Get(outdoors, {"walk"}, 0, 2));
}

TEST_F(NpcDataTest, ARoomHasItsOwnPaths) {
    EXPECT_FALSE(pool.Get(outdoors, {"fixed"}, 0, 3));
    auto path = pool.Get(room, {"fixed"}, 0, 3);
    EXPECT_TRUE(pool.IsWaypointInGroup(path->waypointID, room, {"fixed"}, 0));
    pool.ClearInterior(room);
    // An NPC may still hold a path when its room is cleared. Releasing it afterwards must not
    // bring it back, and the outdoor group of the same name must be untouched.
    pool.Release(path->waypointID);
    EXPECT_FALSE(pool.Get(room, {"fixed"}, 0, 3));
    EXPECT_TRUE(pool.Get(outdoors, {"fixed"}, 0, 1));
}

TEST_F(NpcDataTest, RandomPathsAreChosenFromAllThatAreFreeAndNotBlocked) {
    auto blocked = pool.Get(outdoors, {"fixed"}, 0, 1);
    blocked->invalid = true;
    // Released again so that only its invalid flag, and not being taken, can keep it out of the
    // draw.
    pool.Release(blocked->waypointID);
    for (bool validOnly : {true, false}) {
        std::set<int32_t> drawn;
        // Each path is released after its draw, otherwise the pool would run out after two or
        // three. With 100 draws from at most three paths, missing one by chance is practically
        // impossible if they are equally likely.
        for (int draw = 0; draw < 100; ++draw) {
            auto path = pool.GetRandom(outdoors, {"walk", "fixed"}, 0, validOnly);
            ASSERT_TRUE(path);
            drawn.insert(path->waypointID);
            pool.Release(path->waypointID);
        }
        EXPECT_EQ(drawn.size(), validOnly ? 2u : 3u);
    }
}

TEST_F(NpcDataTest, AShortOutdoorPathIsBlockedByObjectsOnIt) {
    LoadOpenLand(10);
    pool.Add("long", outdoors, 1, {{2, 1, 0}, {2, 2, 0}, {2, 3, 0}, {2, 4, 0}});
    pool.Add("far", outdoors, 1, {{99, 99, 0}});
    auto taken = pool.Get(outdoors, {"walk"}, 0, 1);
    // The object at 2,1 stands on the second point of "walk" 1. "long" crosses the same cell but
    // has four points and stays valid, and so does "far", whose point is at 99,99. The room's path
    // has its point at 9,9 too, but an outdoor object doesn't count there.
    for (GridPos cell : {GridPos(2, 1), GridPos(9, 9)})
        GridSystem::Instance().GetGrid(true, cell)->SetOccupant(GridOccupants::Farm);
    pool.CheckValidityAll(outdoors);
    // Paths in use are checked as well, so the flag reaches the NPC that holds this one.
    EXPECT_TRUE(taken->invalid);
    for (auto group : {"walk", "long", "far"})
        EXPECT_TRUE(pool.GetRandom(outdoors, {group}, 0, /*validOnly=*/true)) << group;
    EXPECT_TRUE(pool.GetRandom(room, {"fixed"}, 0, /*validOnly=*/true));

    GridSystem::Instance().GetGrid(true, 2, 1)->UnsetOccupant(GridOccupants::Farm);
    // The check sets the flag anew each time, so a path becomes valid again once the object is
    // gone.
    pool.CheckValidityAll(outdoors);
    EXPECT_FALSE(taken->invalid);
}

TEST_F(NpcDataTest, ATargetCellIsPlacedOnTheGround) {
    auto ground = SceneObject::Create("Ground");
    ground->layer = LayerDef::ground;
    // The box is 1 high and centred at 1.5, so its top is at 2, the height expected below. In a
    // position y is the depth and height is separate, hence the reordering into Vec3.
    ground->position = {0, 1.5f, 0};
    ground->Add<BoxCollider>([](auto& box) { box.size = {20, 1, 20}; });
    RunFrames(1);
    ASSERT_TRUE(SpawnAt(New<Reactive::TargetGrid>(3, 4)));
    EXPECT_NEAR(Length(Vec3(npc.pos.x, npc.pos.height, npc.pos.y) - Vec3(3, 2, 4)), 0, 0.01);
    Vec3 goal = npc.SetMoveToMode(/*runs=*/true, /*looksAtPlayer=*/false, Reactive::TargetPos(-1.5f, 6));
    EXPECT_NEAR(Length(goal - Vec3(-1.5f, 2, 6)), 0, 0.01);
    EXPECT_TRUE(npc.moveType == MoveType::Fixed && npc.run);
}

TEST_F(NpcDataTest, AnNpcAppearsOnItsPathAndReleasesThePreviousOne) {
    ASSERT_TRUE(SpawnAt(New<Path>("walk", 2)));
    EXPECT_EQ(Vec2(npc.pos.x, npc.pos.y), Vec2(5, 5));
    // An ID of 0 accepts any path of the group. Taking it gives back "walk" 2, which the pool can
    // then hand out again.
    ASSERT_TRUE(SpawnAt(New<Path>("fixed", 0)));
    EXPECT_TRUE(pool.Get(outdoors, {"walk"}, 0, 2));
    EXPECT_FALSE(SpawnAt(New<Path>("none", 0)));
    EXPECT_EQ(TakeLog(), Texts{"[NPC:Mia] Path not found: GroupID=none"});
}

TEST_F(NpcDataTest, AnNpcReleasesItsPathOnlyOnce) {
    ASSERT_TRUE(SpawnAt(New<Path>("fixed", 1)));
    npc.ReleaseWaypoints(pool);
    EXPECT_TRUE(pool.Get(outdoors, {"fixed"}, 0, 1)) << "another NPC can use it";
    // By now the path belongs to someone else. The NPC must have forgotten it at the first
    // release, or this call would free it under its new user.
    npc.ReleaseWaypoints(pool);
    EXPECT_FALSE(pool.Get(outdoors, {"fixed"}, 0, 1));
}

TEST_F(NpcDataTest, AKeeperAppearsOnlyInShopsOfTheirOwnKind) {
    SetRows<Blueprint::Shop>({"'ID':1", "'ID':2", "'ID':3,'ShopType':'FurnitureShop'"});
    auto shop = [](int no) { return InstanceID{IdentifierType::ShopInterior, no}; };
    auto middle = New<Reactive::TargetBase>(Reactive::Targets::Room);
    // The player is in shop 2, which has the same kind as shop 1, while shop 3 sells furniture and
    // shop 9 has no row. So Mia is refused outdoors, in 3 and in 9, but a spawn location in shop 1
    // puts her into shop 2.
    data.SceneInfo->InteriorID = shop(2);
    npc.SetStandMode(true, true, 1);
    EXPECT_FALSE(SpawnAt(middle) || SpawnAt(middle, shop(3)) || SpawnAt(middle, shop(9)));
    // A failed spawn leaves the stand mode as it was; only a successful one resets the move type.
    EXPECT_EQ(npc.moveType, MoveType::Fixed);
    EXPECT_TRUE(SpawnAt(middle, shop(1)));
    EXPECT_EQ(npc.pos.interiorID, shop(2));
    EXPECT_EQ(npc.moveType, MoveType::Undefined);
}

TEST_F(NpcDataTest, AWalkStartsWhereTheNpcStandsAndReusesAPathOfTheSameGroup) {
    npc.SetPosition({3, 4}, 0, 0);
    WalkAlong({"walk", 1});
    std::vector<Vec3> way = {{3, 4, 0}, {1, 1, 0}, {2, 1, 0}};
    // Neither an ID of 0 nor an empty group picks a new path: both reuse "walk" 1, taken above.
    // Had "walk" 2 been chosen, the way would go to 5,5.
    for (auto group : {"walk", ""}) {
        WalkAlong({group, 0});
        EXPECT_EQ(npc.waypoints, way);
        EXPECT_EQ(npc.moveType, MoveType::Waypoint);
    }
    // The failed search also gives up the path held so far, so the empty group then finds nothing
    // to reuse, and the pool can hand out "walk" 1 at the end.
    WalkAlong({"walk", 9});
    WalkAlong({"", 0});
    npc.SetMoveToMode(true, true, Reactive::TargetSpawnPoint("Door"));
    EXPECT_EQ(npc.moveType, MoveType::Undefined);
    EXPECT_EQ(TakeLog(),
        (Texts{"[NPC:Mia] Path not found: GroupID=walk ID=9", "[NPC:Mia] No preallocated path", "Not implemented!"}));
    EXPECT_TRUE(pool.Get(outdoors, {"walk"}, 0, 1));
}
