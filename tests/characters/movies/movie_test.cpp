/*
 * Plays movies in the launched game and checks what they do to the camera, the UI, NPCs, effects
 * and shops, and what remains afterwards. Most tests list their steps with Do and hand them to
 * Plays, which starts the movie through Begin and waits for its end. That end is seen in a counter
 * which the callback set by Begin raises. The other ways to start a movie, by name and from a
 * template, don't touch this counter. Where steps are meant to fail, the test collects the errors
 * with TakeErrors and the movie has to go on regardless.
 */
#include "characters/agents/nt_agent_helper.h"
#include "characters/movies/movie_controller.h"
#include "characters/players/player_helper.h"
#include "engine/object/template.h"
#include "engine/render/particle_system.h"
#include "full_game_test.h"
#include "protocol/lookup.h"
#include "protocol/outfit.h"
#include "protocol/shop.h"
#include "protocol/town.h"
#include "services/rules/player.h"
#include "state/town/shop_data.h"
#include "ui/states/manager/ui_manager.h"
#include "world/buildings/building_manager.h"
#include "world/buildings/shop_controller.h"
#include "world/buildings/workshop_controllers.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/camera/camera_states.h"
#include "world/camera/player_camera.h"

class MovieTest : public FullGameTest {
protected:
    using enum E_MOVIE_ACTION;
    static constexpr int Guide = 2001, ClothesShop = 501;
    // Counts the ends of movies that were started with Begin. It grows during the whole test, so
    // compare it with an earlier value or a known total.
    int finished = 0;

    void SetUp() override {
        Serve({.grown = true});
        Launch();
        // A fatal failure in SetUp keeps the test's body from running, so the tests can rely on
        // being in town.
        ASSERT_TRUE(ReachesTown());
        // Cinematic mode must be over first, because tests take it as a sign that their own movie
        // is playing.
        ASSERT_TRUE(Until([] { return UI().IsBasicState() && !UI().IsCinematicMode(); }));
        Play(3); // until the camera has stopped
    }
    static UIManager& UI() { return UIManager::Instance(); }
    static Ptr<CameraController> View() { return GameManager->Scene->CameraController; }
    // The designated initializers have to follow the order in which MovieSetting declares its
    // fields.
    static MovieSetting Do(E_MOVIE_ACTION action, std::string value = "", Vec3 at = {}, int npc = 0) {
        return {.action = action, .npcRefID = npc, .position = at, .value = std::move(value)};
    }
    // Measures on the ground only and ignores the height: from 0, 5, 0 to 3, 0, 4 it is 5.
    static float Away(Vec3 from, Vec3 to) { return std::hypot(from.x - to.x, from.z - to.z); }

    Ptr<MovieController> Begin(std::vector<MovieSetting> steps) {
        auto movie = SceneObject::Create("Movie")->Add<MovieController>();
        movie->movies = std::move(steps);
        movie->onFinish = GOAction<>::New()->OnAlways([this] { ++finished; });
        // Comes last, so that the steps and the callback are in place when the movie may start.
        movie->playNow = true;
        return movie;
    }
    [[nodiscard]] bool Plays(std::vector<MovieSetting> steps) {
        // Read before Begin, so that even a movie that ends at once is noticed. The end of an
        // earlier movie that is still running would count as well, so don't call this while one
        // plays.
        int before = finished;
        Begin(std::move(steps));
        return Until([&] { return finished > before; });
    }
};

TEST_F(MovieTest, MoviesPlayOneAfterAnotherAndRestoreTheUIAndTheCamera) {
    const Vec3 square{-27, 0, -8};
    // Kept for comparison, because the first movie changes the speed to 0.5.
    const auto usualSpeed = View()->currentSetting.speed.value;
    Begin({Do(Camera_LookAt, "", square), Do(Camera_ZoomSpeed, "3"), Do(Camera_Speed, "0.5"), Do(Camera_Zoom),
        Do(Camera_Angle, "left"), Do(Speak, "Hello", {}, 99), Do(Wait_ForSecond, "2")});
    // Has to wait for its turn: after 1.5 seconds the zoom speed is still 3 from the first movie,
    // not 5. Its long wait keeps it playing until it is destroyed.
    auto second = Begin({Do(Camera_ZoomSpeed, "5"), Do(Wait_ForSecond, "100")});
    Play(1.5f);
    EXPECT_TRUE(UI().IsCinematicMode());
    EXPECT_LT(Away(View()->GetLookAtPos(), square), 0.01f);
    EXPECT_EQ(View()->zoomMoveSpeed, 3);
    EXPECT_EQ(View()->currentSetting.speed.value, 0.5f);
    EXPECT_EQ(TakeErrors().size(), 2u) << "for the invalid angle and the unknown NPC";

    Play(3);
    EXPECT_EQ(finished, 1);
    // The second movie doesn't set this speed, so the usual value shows that the end of the first
    // one restored it.
    EXPECT_EQ(View()->currentSetting.speed.value, usualSpeed);
    EXPECT_EQ(View()->zoomMoveSpeed, 5);
    // Destroyed in the middle of its wait, the movie must still release the UI, but it doesn't
    // count as finished.
    Destroy(second->object);
    Play(0.2f);
    EXPECT_FALSE(UI().IsCinematicMode());
    EXPECT_EQ(finished, 1);
}

TEST_F(MovieTest, TutorialMoviesEndWithTheCameraCloseToTheirSubject) {
    const std::pair<const char*, Vec3> movies[] = {
        {"T_Animal", {-5, 0, 50}}, {"T_Advertisement", {-38, 0, 1}}, {"T_Boat", {-9, 0, -5}}};
    for (auto& [name, subject] : movies) {
        auto movie = MovieController::PlayByName(name, /*multiPlay=*/true, nullptr);
        ASSERT_TRUE(movie) << name;
        // There is no callback here; the pointer becomes null when the movie is gone.
        ASSERT_TRUE(Until([&] { return !movie; })) << name;
        EXPECT_LT(Away(View()->GetLookAtPos(), subject), 3) << name;
    }
}

TEST_F(MovieTest, TheTownsViewReturnsAfterAMovieThatPlaysOnArrival) {
    // Puts the camera back into its initial outdoor state, so that the movie begins there and not
    // in the settled view that SetUp waited for.
    GameManager->Scene->GetPlayerCamera()->ChangeState(New<CameraStateOutdoorInit>());
    View()->FlushCamera();
    ASSERT_TRUE(Plays({Do(Touch_Guide)}));
    Play(2);
    EXPECT_EQ(View()->CurrentPreset(), E_CAMERA_STATE::Outdoor);
}

TEST_F(MovieTest, AShakeStopsAndAnEffectFadesOut) {
    const Vec3 square{-27, 0, -8};
    const std::string glitter = "FX_BuffA01_S";
    // Unloading an effect that was never loaded must not stop the movie. The shake is the last
    // step and goes on after the movie's end, where the loop below measures it.
    ASSERT_TRUE(
        Plays({Do(Camera_ZoomSpeed, "3"), Do(Camera_SetPositionAndZoom, "1", square), Do(Effect_Load, glitter, square),
            Do(Effect_Unload, "Nothing"), Do(Effect_Unload, glitter), Do(Camera_Shake, "0.3", {40, 0, 0})}));
    // The effect is still there after its unloading step, because it fades first: it is half
    // transparent or so after 80 frames and gone 1.5 seconds later.
    auto effect = GameManager->Scene->FXGroup->Find(glitter);
    ASSERT_TRUE(effect);
    EXPECT_EQ(View()->zoomMoveSpeed, 1);
    EXPECT_EQ(effect->WorldPosition(), square);

    // Keeps the largest distance of all frames, since a single look could catch the swinging
    // camera near the centre.
    float widest = 0;
    for (int frame = 0; frame < 80; ++frame) {
        Step();
        widest = std::max(widest, Away(View()->GetLookAtPos(), square));
    }
    EXPECT_GT(widest, 0.2f);
    EXPECT_LT(Away(View()->GetLookAtPos(), square), 0.01f);
    EXPECT_LT(effect->GetInChildren<ParticleSystem>()->startColor.a, 0.6f);
    Play(1.5f);
    EXPECT_FALSE(effect);
}

TEST_F(MovieTest, AnNpcWalksBelowSpeedTwoAndOtherwiseRuns) {
    const Vec3 west{-22, 0, -8}, east{-30, 0, -8};
    ASSERT_TRUE(Plays({Do(Npc_SetPosition, "", west, Guide), Do(Wait_ForSecond, "1")}));
    auto secondsTo = [&](Vec3 goal, std::string speed) {
        double start = Time::now;
        // Without the waiting step the movie would end before the NPC arrives, and the time would
        // say nothing about the speed.
        EXPECT_TRUE(Plays({Do(Npc_MoveTo, speed, goal, Guide), Do(Wait_NpcArrive, "", {}, Guide)}));
        EXPECT_LT(Away(NTAgentHelper::GetNpc(Guide)->object->WorldPosition(), goal), 0.5f);
        return Time::now - start;
    };
    // Each trip starts where the last one ended and is 8 long, so the times can be compared. Keep
    // the directions alternating.
    double walk = secondsTo(east, "1.5");
    EXPECT_LT(secondsTo(west, "2"), walk - 0.4);
    EXPECT_LT(secondsTo(east, ""), walk - 0.4);

    ASSERT_TRUE(Plays({Do(Npc_Disappear, "", {}, Guide), Do(Wait_ForSecond, "1")}));
    EXPECT_FALSE(NTAgentHelper::GetNpc(Guide));
}

TEST_F(MovieTest, ThePlayerEntersAShopAndLeavesItAgain) {
    auto& data = DataManager::Instance();
    ASSERT_TRUE(Plays({Do(Player_Enter_Building_AndWait, "shop"), Do(Player_Enter_Building_AndWait, "77")}));
    EXPECT_EQ(TakeErrors(), (Texts{"[value] Input building id", "[value] Shop not exist : 77"}));

    // Being indoors outlasts this movie; the next one starts in the shop and leads out.
    ASSERT_TRUE(Plays({Do(Player_Enter_Building_AndWait, std::to_string(ClothesShop))}));
    EXPECT_FALSE(data.IsOutdoor());
    ASSERT_TRUE(Plays({Do(Move_Outdoor)}));
    EXPECT_TRUE(data.IsOutdoor());
    EXPECT_FALSE(UI().IsCinematicMode());
}

TEST_F(MovieTest, ClosedShopsAreOpenedAndARejectedRequestDoesNotStopTheMovie) {
    constexpr int closedShop = 500, closedSalon = 700;
    auto& buildings = BuildingManager::Instance();
    auto building = As<ShopController>(buildings.FindByRefID(IdentifierType::Shop, closedShop));
    auto shop = building->Data;
    auto salon = buildings.FindBeautyShop()->Data;
    shop->ShopRef = Row<Blueprint::Shop>(closedShop);
    salon->BeautyShopRef = Row<Blueprint::BeautyShop>(closedSalon);
    // The service keeps its own records, so the shops are closed there as well as in the game's
    // data.
    service->ActAs(player, player, [&] {
        Rules::Find(Rules::MyTown().ShopList, &Orvo::Shop::ShopNo, int(building->ID().No))->ShopRef = closedShop;
        Rules::MyTown().BeautyShop->BeautyShopRef = closedSalon;
    });
    // The refusal comes first because it leaves both shops closed for the second round, which
    // opens them.
    for (bool refused : {true, false}) {
        for (auto* request : {"ShopUpgradeReq", "BeautyShopUpgradeReq"})
            service->Fail(request, refused ? Fault::Parse("BadAvatarLevel") : Fault());
        ASSERT_TRUE(Plays({Do(ShopOpen, std::to_string(closedShop)), Do(ShopOpen, "1")}));
        EXPECT_EQ(shop->ShopRef->Dummy, refused);
        EXPECT_EQ(salon->BeautyShopRef->Dummy, refused);
        EXPECT_EQ(salon->BuildingState, Orvo::BeautyShopState::Normal);
        EXPECT_EQ(TakeErrors().size(), refused ? 2u : 0u) << "the player gets a message with the reason";
    }
    // The second round opened the salon, so it is closed again on both sides. This time the
    // upgrade succeeds and only its completion is refused, which gives one error.
    salon->BeautyShopRef = Row<Blueprint::BeautyShop>(closedSalon);
    service->ActAs(player, player, [&] { Rules::MyTown().BeautyShop->BeautyShopRef = closedSalon; });
    service->Fail("BeautyShopCompleteReq", Fault::Parse("BadBuildTime"));
    ASSERT_TRUE(Plays({Do(ShopOpen, "1")}));
    EXPECT_TRUE(salon->IsUnfinished());
    EXPECT_EQ(salon->BuildState, BuildingBuildState::NONE) << "it keeps its scaffold";
    EXPECT_EQ(TakeErrors().size(), 1u);

    shop->ShopRef = Row<Blueprint::Shop>(closedShop);
    service->Fail("ShopUpgradeReq", Fault::Parse("cut"));
    EXPECT_TRUE(Plays({Do(ShopOpen, std::to_string(closedShop))})) << "even without a response, the movie continues";
    TakeErrors();
}

TEST_F(MovieTest, InAMovieAnNpcArrivesByTrainAndThePlayerWalksToMeetThem) {
    // The children are the steps, played from top to bottom. The wait of 100 seconds at the end
    // keeps the movie and its camera in place for the checks.
    auto movie = Instantiate(ParseTemplate("Welcome  @MovieController playNow\n"
                                           "  Arrive          @MovieStep action=Npc_Train npcRefID=2007\n"
                                           "  Leave  -24,0,-8 @MovieStep action=Player_SetPosition\n"
                                           "  Come   -30,0,-8 @MovieStep action=Player_MoveTo\n"
                                           "  Wait            @MovieStep action=Wait_PlayerArrive\n"
                                           "  Show            @MovieStep action=Camera_Npc npcRefID=2007\n"
                                           "  Hold            @MovieStep action=Wait_ForSecond value=100\n"),
        nullptr);
    ASSERT_TRUE(Until([] { return Away(PlayerHelper::GetPlayer()->object->WorldPosition(), {-30, 0, -8}) < 0.5f; }));
    Play(1);
    auto guest = NTAgentHelper::GetNpc(2007);
    ASSERT_TRUE(guest);
    EXPECT_FALSE(guest->onRiding);
    EXPECT_LT(Away(View()->GetLookAtPos(), guest->object->WorldPosition()), 0.5f);
    // Instantiated without a parent, the movie has been moved below a common root.
    EXPECT_EQ(movie->Path(), "Movie Root/Welcome");
}
