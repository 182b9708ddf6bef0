/*
 * Checks how the characters of the player, friends and NPCs are shown, hidden, seated, placed and
 * removed while the player changes scenes. The tests act on objects set up by the PeopleTest
 * fixture, such as avatars, player and me, and compare the characters with the stored data. GoInto
 * enters a building or, with an empty ID, goes outdoors, while Play and Until let game time pass
 * so that state changes can finish. Steps within a test build on each other, so their order
 * matters.
 */
#include "characters/base/character_helper.h"
#include "characters/movement/spawn_points.h"
#include "characters/people_test.h"
#include "characters/players/friend_character.h"
#include "characters/players/player_helper.h"
#include "characters/states/character_state_idle.h"
#include "characters/test_props.h"
#include "core/events/scene_changed_event_args.h"
#include "core/resources/layer_def.h"
#include "engine/animation/clip_player.h"
#include "engine/object/scene.h"
#include "engine/physics/collider.h"
#include "state/session/warp_context.h"
#include "world/action_points/trait_prop_action_point.h"
#include "world/objects/identity.h"

namespace {
class AvatarsTest : public PeopleTest {
protected:
    using Arrival = PlayerCharacter::Arrival;
    static constexpr InstanceID Home{IdentifierType::HouseInterior, 101};

    // Calls the arrival logic directly, without loading a scene. The event names the scene that
    // was left, and the default stands for one without a building. The result is the kind of
    // arrival, while the place is written to me->Position.
    Arrival Arrive(WorldSceneData from = {}) {
        return player->UpdatePositionDataAtBeginningScene(me, New<OutdoorSceneChangedEventArgs>(from));
    }
    Vec2 StoredPlace() const { return {me->Position.x, me->Position.y}; }
    // The box is 2 wide and centred, so it reaches 1 unit from its position to each side. The
    // approach distances tested below depend on that.
    static Ptr<SceneObject> AddCrate(Vec3 place) {
        auto crate = SceneObject::Create("Crate");
        crate->position = place;
        crate->layer = LayerDef::collision;
        crate->Add<BoxCollider>([](auto& box) { box.size = {2, 2, 2}; });
        return crate;
    }
};
}

// ---- other players

TEST_F(AvatarsTest, AFriendOnTheOtherSideOfADoorIsHiddenAndKeepsItsCharacter) {
    auto other = AddFriend(7, {4, -1});
    auto character = other->Character;
    EXPECT_EQ(GameManager->NetSync.Get(), NetSyncMode::Multi);
    EXPECT_NEAR(character->currentHeight, 0, 0.2f);
    // The second round shows that hiding can be repeated and that the same character object comes
    // back instead of a new one.
    for (int visit = 0; visit < 2; ++visit) {
        GoInto(Home);
        // The friend's record lets go of its character indoors. The local pointer still refers to
        // it, which shows that it was merely deactivated.
        EXPECT_FALSE(other->Character || avatars.HasActiveFriends() || character->object->Active());
        EXPECT_EQ(other->Identity->object->name, "Invisible friend");
        GoInto({});
        EXPECT_TRUE(other->Character == character && character->object->Active());
    }
    // Two of these three children belong to the friend, since a single one is left after its
    // removal.
    EXPECT_EQ(scene.CharacterGroup->Children().size(), 3u);

    avatars.RemoveAvatar(7);
    EXPECT_EQ(scene.CharacterGroup->Children().size(), 1u);
    EXPECT_FALSE(avatars.HasOnlineFriends() || avatars.GetAvatar(7));
}

TEST_F(AvatarsTest, FriendsAreKeptWhenTheAreaChangesButNotWhenTheTownDoes) {
    auto other = AddFriend(7, {4, -1});
    // Passing true removes the friend's identity object but keeps its record, from which the next
    // scene change restores the character at its old place. Passing false drops the record as
    // well.
    avatars.UnloadTown(/*switchTown=*/true);
    EXPECT_FALSE(other->Identity);
    GoInto({});
    EXPECT_TRUE(IsAt(other->Character, {4, -1}));
    avatars.UnloadTown(/*switchTown=*/false);
    EXPECT_FALSE(other->Identity || avatars.HasOnlineFriends());
}

TEST_F(AvatarsTest, CharactersWhoAppearTogetherDontSwayInSync) {
    Ptr<CharacterBase> people[] = {player, AddFriend(7, {4, -1})->Character, AddFriend(8, {-4, -1})->Character};
    // Going in and out makes all three characters appear again at the same moment, which is when
    // their idle clips could start in step.
    GoInto(Home);
    GoInto({});
    // A set drops equal values, so it reaches the number of people only if all their times differ.
    std::set<float> times;
    for (auto& person : people)
        times.insert(person->RootBone()->Get<ClipPlayer>()->State("m_idle01")->NormalizedTime());
    EXPECT_EQ(times.size(), std::size(people));
}

TEST_F(AvatarsTest, OfTwoEquallyNearFriendsTheFirstIsReturned) {
    // Friend 7 was added first but is further away. Friends 8 and 9 are both 3 units from x 0, so
    // the order of adding decides between them.
    AddFriend(7, {9, -1});
    auto first = AddFriend(8, {-3, -1});
    AddFriend(9, {3, -1});
    EXPECT_EQ(avatars.FindNearestFriend(), first);
}

TEST_F(AvatarsTest, AFriendWatchesOrFollowsItsTarget) {
    auto other = AddFriend(7, {3, -1})->Character;
    other->followTarget = player;
    Play(0.5f);
    EXPECT_TRUE(other->IsInState({IDLE_LOOK_AT}));
    // This puts 7 units between the two, so the distance below 2 can only come from following.
    player->WarpTo({-4, -1});
    Play(0.5f);
    other->Follow(player->object);
    EXPECT_TRUE(Until([&] { return other->DistanceTo(*player) < 2; }));
}

TEST_F(AvatarsTest, SeatedCharactersGetUpWhenTheirSeatIsNeededOrTheyLeaveTheTown) {
    const InstanceID benchID{IdentifierType::FieldDeco, 3}, anotherBench{IdentifierType::FieldDeco, 4};
    auto bench = Instantiate(ParseTemplate(TestProps::Bench));
    // ReleaseProp finds the bench by this ID. The second ID differs just in its number and belongs
    // to no object here.
    bench->Add<Identity>()->Set(benchID, 0);
    auto seats = bench->Get<TraitPropActionPoint>();
    auto other = AddFriend(7, {3, -1})->Character;
    auto sitDown = [&] {
        for (Ptr<CharacterBase> character : {Ptr<CharacterBase>(player), other})
            CharacterHelper::SetPropAttached(character, seats, nullptr);
    };
    auto bothSit = [&] { return seats->GetOccupantCount() == 2; };
    auto nobodySits = [&] { return seats->GetOccupantCount() == 0; };

    sitDown();
    // Neither call concerns this bench. Playing for 2 seconds afterwards gives a mistaken release
    // time to show.
    avatars.ReleaseProp(anotherBench);
    avatars.ReleaseAllProps(Home);
    Play(2);
    EXPECT_TRUE(bothSit());
    avatars.ReleaseProp(benchID);
    EXPECT_TRUE(Until(nobodySits, 3));
    sitDown();
    // The invalid ID stands for no building, and with it the bench outdoors is emptied, unlike
    // with the ID of the house.
    avatars.ReleaseAllProps(InstanceID::InvalidID);
    EXPECT_TRUE(Until(nobodySits, 3));
    sitDown();
    avatars.RemoveAvatar(7);
    // Checked without letting time pass: a removed friend must free its seat at once, while the
    // player stays seated.
    EXPECT_EQ(seats->GetOccupantCount(), 1);
}

TEST_F(AvatarsTest, ThePlayersLanternIsLitOutdoorsOnly) {
    auto isLit = [] { return bool(Scene::Find("FX_Flash_LanternA01")); };
    avatars.ApplyLuminance(/*pointLightValue=*/1, /*glowValue=*/1);
    EXPECT_TRUE(isLit());
    GoInto(Home);
    // The same values are applied again in each scene, so the place is all that differs between
    // the checks.
    avatars.ApplyLuminance(1, 1);
    EXPECT_FALSE(isLit());
    GoInto({});
    avatars.ApplyLuminance(1, 1);
    EXPECT_TRUE(isLit());
    avatars.UnloadGame();
    Step();
    EXPECT_FALSE(isLit());
}

TEST_F(AvatarsTest, NothingCanBePlacedWhereACharacterStands) {
    AddNpc(Wiz, "OutdoorFixed_Default");
    StartAgents();
    AddFriend(7, {9, -1});
    // Asks whether an object of 3 by 3 cells, facing south, could be put at this cell.
    auto isFree = [](int x, int y) {
        return SceneHelper::IsOnTheGround(
            true, x, y, Blueprint::Direction::South, MakeRecord<Orvo::GrSize>("'Width':3,'Height':3"));
    };
    // The first two cells are next to the player and the friend, the third is taken by the NPC.
    // The free cell lies between player and friend.
    EXPECT_FALSE(isFree(1, 0) || isFree(8, -2) || isFree(-25, -3));
    EXPECT_TRUE(isFree(4, -1));
}

// ---- the player's arrival

TEST_F(AvatarsTest, ThePlayerArrivesByTrainUnlessAPositionIsKnown) {
    EXPECT_EQ(Arrive(), Arrival::ByTrain);

    // The flag makes the stored position count for one arrival and is cleared by it.
    me->PositionChanged = true;
    EXPECT_EQ(Arrive(), Arrival::OnFoot);
    EXPECT_EQ(StoredPlace(), (Vec2{0, -1}));
    EXPECT_FALSE(me->PositionChanged);

    me->SpawnLoc = New<AgentLocation>();
    // The stored place becomes {-16, -25}, where the Platform marker is, and not 5, 5. The
    // location is used up, so it can't affect a later arrival.
    me->SpawnLoc->targetPos = New<Pos>(5, 5);
    EXPECT_EQ(Arrive(), Arrival::OnFoot);
    EXPECT_EQ(StoredPlace(), (Vec2{-16, -25}));
    EXPECT_FALSE(me->SpawnLoc);
}

TEST_F(AvatarsTest, AWarpLeadsToTheRoadShopOrHidesThePlayer) {
    me->WarpCtx = New<WarpToOpenRoadShop>();
    EXPECT_EQ(Arrive(), Arrival::OnFoot);
    // The shop's x may vary by 2 units to either side, whereas y is fixed.
    EXPECT_NEAR(StoredPlace().x, -34, 2.01f);
    EXPECT_EQ(StoredPlace().y, -21);

    // A plain context names no destination. The full scene change is needed here because Arrive by
    // itself reports only the data.
    me->WarpCtx = New<WarpContext>();
    GoInto({});
    EXPECT_FALSE(player->object->Active());
}

TEST_F(AvatarsTest, APlayerWhoLeavesABuildingWithoutADoorStandsOnThePlatform) {
    // A copy, so that the current scene's own data keeps its building ID.
    WorldSceneData inside = *data.GetWorldScene();
    inside.BuildingID = {IdentifierType::Shop, 5};
    EXPECT_EQ(Arrive(inside), Arrival::OnFoot);
    EXPECT_LT(Length(StoredPlace() - Vec2{-16, -24.5f}), 2);
}

// ---- scripts

TEST_F(AvatarsTest, ScriptsMoveTurnAndWarpThePlayer) {
    AddNpc(Wiz, "OutdoorFixed_Default");
    StartAgents();
    EXPECT_FALSE(PlayerHelper::WaitUntilArrive());
    PlayerHelper::WarpTo(New<Pos>(-18, -1));
    PlayerHelper::MoveTo(/*run=*/false, New<Reactive::TargetNpc>(Wiz));
    auto walk = PlayerHelper::WaitUntilArrive();
    // Until ends when the wait is over or the player starts to run. A walk that still exists at
    // that point means the player ran, which is wrong for run=false.
    EXPECT_FALSE(Until([&] { return !walk || player->IsInState({RUN}); }) && walk);
    // The player stops 2 units from the NPC on its -x side, so looking at it means an angle of 90
    // degrees.
    EXPECT_TRUE(IsAt(player, PlaceOfWiz + Vec2{-2, 0}));

    PlayerHelper::LookAt(/*step=*/true, New<Pos>(PlaceOfWiz));
    Play(1);
    EXPECT_NEAR(player->currentAngle, 90, 3);
    // This target names no door, so it can't be resolved and has to be reported exactly once.
    PlayerHelper::WarpTo(New<Reactive::TargetDoor>());
    EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(AvatarsTest, TheSpeedOfAScriptedWalkIsResetAfterwards) {
    const float own = player->runSpeed;
    auto send = [&](bool run) {
        PlayerHelper::MoveTo(run, New<Pos>(-6, -1));
        Play(0.3f);
    };
    send(/*run=*/false);
    // A run speed of 0 makes the character walk all the way. The script sets it for the duration
    // of its own order.
    EXPECT_EQ(player->runSpeed, 0);
    send(/*run=*/true);
    EXPECT_EQ(player->runSpeed, 4.5f);
    // An order from elsewhere ends the scripted one, and the player's own speed must be back at
    // once, before a frame runs.
    player->MoveTo({0, 0, -1});
    EXPECT_EQ(player->runSpeed, own) << "the player has been sent elsewhere";
    send(/*run=*/true);
    ASSERT_TRUE(Until([&] { return !player->IsOnItsWay(); }));
    EXPECT_EQ(player->runSpeed, own);
}

// ---- spawn points

TEST_F(AvatarsTest, AnObjectIsApproachedFromTheCharactersSide) {
    auto crate = AddCrate({10, 1, -1}), marker = SceneObject::Create("Marker");
    marker->position = {10, 1, -1};
    Step();
    // From the left, the crate's half width counts too: 10 - 1 - 1.5 = 7.5. The marker has no
    // collider, so from the right it is 10 + 1.5 = 11.5.
    EXPECT_LT(Length(SceneHelper::GetApproachPos(Vec3{0, 0, -1}, crate, 1.5f) - Vec3{7.5f, 1, -1}), 0.05f);
    EXPECT_LT(Length(SceneHelper::GetApproachPos(Vec3{20, 0, -1}, marker, 1.5f) - Vec3{11.5f, 1, -1}), 0.05f);
}

TEST_F(AvatarsTest, AFollowerStandsToTheLeftOfASpawnPoint) {
    // The spawn point faces 90 degrees, along +x, so its left is +z: -1 + 1.1 = 0.1. The angle is
    // passed on unchanged.
    auto spot = SceneHelper::ExtractPositionFromSpawnPoint(true, 1.1f, /*asFollower=*/true, {{4, 0, -1}, {0, 90, 0}});
    EXPECT_LT(Length(spot.position - Vec2{4, 0.1f}), 0.01f);
    EXPECT_EQ(spot.angle, 90);
}

TEST_F(AvatarsTest, AnNpcAppearsAtAMarkerOfTheMap) {
    AddNpc(Wiz, "Inactive");
    StartAgents();
    NTAgentHelper::SpawnAtOutdoor(Agent(Wiz), New<Reactive::TargetSpawnPoint>("Platform"), true);
    EXPECT_TRUE(IsAt(Npc(Wiz), {-16, -25}));
    EXPECT_FALSE(Npc(Wiz)->IsPartLoadingScheduled(EquipmentSocket::Body)) << "he is already dressed when he appears";
    // An unknown marker removes the NPC that is already there and deactivates its agent's target.
    NTAgentHelper::SpawnAtOutdoor(Agent(Wiz), New<Reactive::TargetSpawnPoint>("Nowhere"), true);
    EXPECT_FALSE(Npc(Wiz) || Agent(Wiz)->isTargetActive);
}

TEST_F(AvatarsTest, TheSailorIsListedOnlyWhileHisSeatIsActive) {
    AddNpc(NPCManager::SailorID, "");
    StartAgents();
    auto seat = SceneObject::Create("Seat");
    seat->SetActive(false);
    auto sailor = npcs.SpawnSailor(seat, New<CharacterStateIdle>());
    EXPECT_FALSE(sailor->object->Active() || Npc(NPCManager::SailorID));
    EXPECT_FALSE(sailor->IsPartLoadingScheduled(EquipmentSocket::Body)) << "he is already dressed when he appears";
    seat->SetActive(true);
    // A second call returns the existing sailor instead of creating another.
    EXPECT_EQ(npcs.SpawnSailor(seat, New<CharacterStateIdle>()), sailor);
    EXPECT_TRUE(sailor->object->Parent() == seat && Npc(NPCManager::SailorID));
    // The sailor is a child of the seat and goes with it, so the list must not keep an entry for
    // him.
    DestroyNow(seat);
    EXPECT_TRUE(npcs.GetNPCList().empty());
}
