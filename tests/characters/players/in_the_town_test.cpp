// The player and the NPCs of the starter data, tested with the whole game running.
#include "app/startup/game_flow.h"
#include "characters/agents/nt_agent_helper.h"
#include "characters/dialogs/talk/bubble_widget.h"
#include "characters/movement/spawn_points.h"
#include "characters/npcs/npc_manager.h"
#include "characters/presence/avatar_manager.h"
#include "core/resources/resource_helper.h"
#include "engine/render/camera.h"
#include "full_game_test.h"
#include "jobs/session/login_contexts.h"
#include "protocol/dweller.h"
#include "protocol/table.h"
#include "services/rules/player.h"
#include "state/avatar/my_avatar_data.h"
#include "state/town/house_data.h"
#include "state/town/shop_data.h"
#include "ui/states/manager/ui_manager.h"
#include "world/buildings/building_manager.h"
#include "world/buildings/house_controller.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/grid/grid_system.h"

namespace {
// Runs each test in a grown town from a simulated server, starting when the player can act. Places
// are ground coordinates, whose y is the world's z.
class InTheTownTest : public FullGameTest {
protected:
    void SetUp() override {
        Serve({.grown = true});
        Launch();
        ASSERT_TRUE(IsFreeToPlay());
    }
    // The short wait lets a scene change that was just requested begin. Otherwise the old scene,
    // still loaded and in its normal state, could satisfy both conditions at once.
    [[nodiscard]] bool IsFreeToPlay() {
        Play(0.2f);
        return ReachesTown() && Until([] { return UIManager::Instance().GetCurrentState() == UIState::Normal; });
    }
    static Ptr<PlayerCharacter> Player() { return AvatarManager::Instance().GetPlayerCharacter(); }
    static float DistanceTo(Vec2 place) { return Length(Player()->currentPosition - place); }
    // Warps the player, points the camera at the character again and waits for the view to settle,
    // because PixelOf depends on where the camera is.
    void StandAt(Vec2 place) {
        Player()->WarpTo(place);
        GameManager->Scene->CameraController->SetLookAtTarget(Player()->object);
        Play(4);
    }
    // Valid for the current view only, so it has to be worked out right before the tap. The point
    // is taken at height 0.
    static Vec2 PixelOf(Vec2 place) {
        Vec3 pixel = Camera::Main()->WorldToScreen({place.x, 0, place.y});
        return {pixel.x, pixel.y};
    }
    // Press and release each get a frame of their own, so that the game sees both.
    void TapGround(Vec2 place) {
        Input->Press(PixelOf(place));
        Step();
        Input->Release();
        Step();
    }
    void StartGameAgain() {
        SceneHelper::BackToFrontendMenu();
        ASSERT_TRUE(ReachesScene("FrontendMenu"));
        ASSERT_TRUE(IsFreeToPlay());
    }
};
}

TEST_F(InTheTownTest, ThePlayerArrivesAtTheStationAndWalksToATappedPoint) {
    EXPECT_LT(DistanceTo({-16, -24.5f}), 2.5f);
    EXPECT_FALSE(Player()->onRiding);
    // With the view at rest, the tapped pixel matches the ground point closely enough for the
    // limit of 0.3 below. The next test taps earlier and has to allow 1.
    Play(3);
    TapGround({-13, -21});
    EXPECT_TRUE(Until([] { return UIManager::Instance().IsInTouchMove(); }));
    Play(4);
    EXPECT_LT(DistanceTo({-13, -21}), 0.3f);
    EXPECT_FALSE(UIManager::Instance().IsInTouchMove());
}

TEST_F(InTheTownTest, ATapWhileGettingOffTheTrainIsFollowedAfterwards) {
    auto arriveIn = [this](int64_t town) {
        GameFlow::VisitAnotherTown(New<AuthCtxVisitTown>(town, Rules::MainTownRef, /*tryVisitHouse=*/false));
        ASSERT_TRUE(Until([] {
            // Player() comes first because there may be no character while the towns are being
            // exchanged. The normal UI state is needed too, or the tap would not be accepted.
            return Player() && Player()->IsInState({E_CHARACTER_STATE::TRAIN_GET_OFF}) &&
                   UIManager::Instance().GetCurrentState() == UIState::Normal;
        }));
    };
    arriveIn(Rules::Neighbours[0]);
    TapGround({-13, -21});
    // The tap is remembered but must not cut the arrival short.
    EXPECT_TRUE(Player()->IsInState({E_CHARACTER_STATE::TRAIN_GET_OFF}));
    EXPECT_TRUE(Until([] { return DistanceTo({-13, -21}) < 1; })) << "less exact, because the camera was moving, too";

    constexpr int james = 1000;
    // A different neighbour, so that the player arrives by train once more.
    arriveIn(Rules::Neighbours[1]);
    TapGround(NPCManager::Instance().GetNPC(james)->currentPosition);
    EXPECT_TRUE(Until([] { return UIManager::Instance().GetCurrentState() == UIState::Dialog; }))
        << "the player is still on the rails, which are walled off";
}

TEST_F(InTheTownTest, ADragPansTheCameraAndDoesNotMoveThePlayer) {
    constexpr float way = 150; // pixels; without gliding on, the view would move by less than 4 cells
    auto camera = GameManager->Scene->CameraController;
    // A swipe within one frame ends before the game has seen it move.
    for (int frames : {1, 5}) {
        // Each round starts from the same place with the camera back on the player, since the
        // previous drag has moved it away.
        StandAt({0, -1});
        const Vec3 before = camera->GetLookAtPos();
        const Vec2 pixel = PixelOf({3, -1});
        Input->Press(pixel);
        for (int frame = 1; frame <= frames; ++frame) {
            Step();
            // With 5 frames the finger moves 30 pixels at a time, with 1 frame all 150 at once.
            // The last move is followed by the release without a frame in between.
            Input->Move(pixel + Vec2{way * float(frame) / float(frames), 0});
        }
        Input->Release();
        Play(2);
        EXPECT_GT(Length(camera->GetLookAtPos() - before), 4) << "the camera glides on";
        EXPECT_LT(DistanceTo({0, -1}), 0.01f);
        // The drag starts and ends on the ground near the player and must not count as a tap that
        // selects something.
        EXPECT_FALSE(UIManager::Instance().GetSelectedTarget());
    }
    // The drag still counts 2 seconds after the release and expires with time.
    EXPECT_TRUE(Player()->IsCameraDragging());
    Skip(Seconds(8));
    EXPECT_FALSE(Player()->IsCameraDragging());

    auto isFollowed = [=] {
        Vec3 seen = camera->GetLookAtPos();
        return DistanceTo({seen.x, seen.z}) < 1;
    };
    // The end of the drag state alone doesn't bring the camera back. It takes a new order to the
    // player.
    EXPECT_FALSE(isFollowed());
    TapGround({-1, -1}); // further from the centre of the screen
    Play(2);
    EXPECT_TRUE(isFollowed());
}

TEST_F(InTheTownTest, ATapOnTheWaterIsRejectedUntilFishingIsUnlocked) {
    // At this level fishing is still locked, whatever level the served player has.
    DataManager::Instance().MyAvatar->Level = 1;
    StandAt({-3, 23});
    TapGround({-3, 27});
    EXPECT_TRUE(Scene::Find("FX_TargetFishingA02"));
    for (int askedTwice = 0; askedTwice < 2; ++askedTwice) {
        EXPECT_TRUE(Until([] { return Player()->IsInState({E_CHARACTER_STATE::PLAY_ANIM}); }));
        Play(1);
        EXPECT_TRUE(Scene::Find(BubbleWidget::Id)) << "the player's character says why";
        // In the first round this tap asks for the second refusal. In the last it arrives during
        // the refusal, and the marker must still be gone 4 seconds later.
        TapGround({-3, 27});
    }
    Play(4);
    EXPECT_LT(DistanceTo({-3, 23}), 0.01f);
    EXPECT_FALSE(Scene::Find("FX_TargetFishingA02"));
}

TEST_F(InTheTownTest, APlayerWhoQuitsInTheHouseReturnsThereAndLeavesByItsDoor) {
    SceneHelper::VisitHouse(nullptr);
    ASSERT_TRUE(IsFreeToPlay());
    EXPECT_FALSE(Player()->isOutdoor);
    // The place is kept on the server side of the test, so the restarted game has to load it again
    // and begin indoors.
    StartGameAgain();
    EXPECT_FALSE(DataManager::Instance().IsOutdoor());

    SceneHelper::LeaveBuilding(nullptr);
    ASSERT_TRUE(IsFreeToPlay());
    auto house = BuildingManager::Instance().FindHouse()->GetSceneObject();
    // The expected place is read from the house itself, so the test doesn't depend on where the
    // house stands.
    Vec3 door = SceneHelper::GetBuildingSpawnPoint(house)->WorldPosition();
    EXPECT_LT(DistanceTo({door.x, door.z}), 0.1f);
    EXPECT_TRUE(NTAgentHelper::GetAgent(1000)->isTargetActive);
}

TEST_F(InTheTownTest, APlayerWhoQuitsInAShopReturnsToTheSameSpotAndKeeper) {
    SceneHelper::VisitBuilding(DataManager::Instance().GetBuilding<ShopData>()->BuildingId, nullptr);
    ASSERT_TRUE(IsFreeToPlay());
    // A spot away from the entrance, so that returning to the door instead would be noticed.
    Player()->WarpTo({1, 1});
    StartGameAgain();
    Play(1);
    EXPECT_LT(DistanceTo({1, 1}), 0.01f);
    // The search starts at the origin, close to the keeper's place at {0, -3}.
    auto keeper = NPCManager::Instance().FindNearestNPC({});
    ASSERT_TRUE(keeper);
    EXPECT_EQ(keeper->GetNpcData()->npcRef->DefaultAgentState, "IndoorShopkeeper_Default");
    EXPECT_EQ(keeper->currentPosition, (Vec2{0, -3})); // behind the counter
}

TEST_F(InTheTownTest, EveryNpcHasAPortraitAndCanStandAtItsWaypoint) {
    for (auto [id, row] : Table<Blueprint::Npc>()) EXPECT_TRUE(ResourceHelper::GetNpcIconTexture(row->Name));
    for (int32_t id : {1000, 1053, 2001, 2004, 2007, 5000, 6033}) {
        auto agent = NTAgentHelper::GetAgent(id);
        agent->isTargetExists = true; // even if the NPC lives in another town
        // This state puts the NPC at its fixed waypoint outdoors, and the grid must allow walking
        // there. The NPC is looked up afterwards because the change of state may create it.
        NTAgentHelper::ChangeState(agent, "OutdoorFixed_Default");
        auto npc = NTAgentHelper::GetNpc(id);
        ASSERT_TRUE(npc) << id;
        EXPECT_TRUE(GridSystem::Instance().GetGrid(true, npc->CurrentGridPos())->IsWalkable()) << id;
    }
}
