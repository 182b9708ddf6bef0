// Replaying another player's routes on their character.
#include "characters/attachments/pond_fishingrod.h"
#include "characters/character_test.h"
#include "characters/presence/avatar_manager.h"
#include "characters/presence/character_net_sync_playback.h"
#include "characters/test_props.h"
#include "core/game/game_manager.h"
#include "core/jobs/job_helper.h"
#include "features/rewards/floating_message.h"
#include "foundation/math/protocol_extensions.h"
#include "jobs/social/peer_jobs.h"
#include "protocol/fish.h"
#include "protocol/interior.h"
#include "protocol/town.h"
#include "requests/social/peer_routes.h"
#include "state/town/house_data.h"
#include "world/action_points/trait_prop_action_point.h"
#include "world/action_points/trait_prop_fx_actor_co_play.h"
#include "world/effects/trait_prop_fx_dice.h"
#include "world/fish/fish_manager.h"
#include "world/fish/pond_fish_object.h"
#include "world/interiors/furniture_manager.h"
#include "world/objects/identity.h"

namespace {
// Places another player's character on an open meadow and feeds routes to its playback component.
// The tests then watch what the character does while frames run. The number passed with a route is
// its sync ID.
struct RoutePlaybackTest : CharacterTest {
    static constexpr int64_t PropNo = 7;
    // Members are initialised before the constructor's body runs, so the ground exists when the
    // visitor is placed on it.
    Meadow meadow = Meadow::Open(21);
    Ptr<CharacterBase> figure;
    Ptr<CharacterNetSyncPlayback> playback;
    Ptr<SceneObject> prop;

    RoutePlaybackTest() {
        GameManager->SetCurrentTownScenePhase(TownScenePhase::Loaded);
        auto visitor = New<AvatarData>(2);
        visitor->Appearence->CopyFrom(*CharacterHelper::LookOfPreset(*Row<Blueprint::PcPreset>(Girl)));
        // The visitor has to be in the same town as the player to be shown.
        visitor->Position.TownRefID = DataManager::Instance().Town->TownRefID;
        AvatarManager::Instance().PlaceAvatar(visitor, /*onTrain=*/false, /*onBalloon=*/false);
        // PlaceAvatar creates the character, so it can't be read earlier.
        figure = visitor->Character;
        playback = figure->Get<CharacterNetSyncPlayback>();
    }

    // The piece is spawned through the manager, so that routes find it by PropNo. Its regular
    // model is then hidden and replaced by the template, whose components decide how it can be
    // used.
    void Put(const std::string& text) { // shows the template as a piece of furniture
        constexpr int32_t anyRow = 80003;
        auto data = New<FurnitureData>();
        data->Set({IdentifierType::Furniture, PropNo}, anyRow);
        data->SetPos(GridPos(-8, -8), Blueprint::Direction::South);
        auto piece = FurnitureManager::Instance().Spawn(data);
        piece->EnsureModelLoaded();
        piece->Object->Model()->SetActive(false);
        piece->Object->ModelObject = prop = Instantiate(ParseTemplate(text), piece->Object->object);
        // The furniture stands at another grid position, and the template is its child. Setting
        // the world position moves the prop to where the tests expect it.
        prop->SetWorldPosition({4, 0, 4});
        prop->SetWorldAngles({});
    }
    // The route carries just the number of the prop. Whether it exists and suits the route is
    // found out during playback.
    template<class Route> void Use(int64_t syncID) {
        auto route = New<Route>();
        route->FurnitureId = PropNo;
        playback->Add(syncID, route, /*spawnAction=*/false);
    }
    void Move(int64_t syncID, Vec2 place, float angle = 0) {
        auto move = New<Orvo::PositionMoveRoute>();
        move->TarPos = ToProtocolVector2(place);
        move->TarAngle = angle;
        playback->Add(syncID, move, /*spawnAction=*/false);
    }
    // Needs a prop from Put that has action points.
    int Occupants() const { return prop->Get<TraitPropActionPoint>()->GetOccupantCount(); }
};

TEST_F(RoutePlaybackTest, AMoveTurnsTheCharacterEvenIfItIsAlreadyThere) {
    Move(1, {3, 0}, 180); // before the character's first frame
    Run(4);
    EXPECT_AT(figure->currentPosition, Vec2{3, 0});
    EXPECT_NEAR(figure->currentAngle, 180, 1);
    // The place is unchanged and no step is needed, yet the new angle must still be applied.
    Move(2, {3, 0}, 45);
    Run(2);
    EXPECT_NEAR(figure->currentAngle, 45, 1);
}

TEST_F(RoutePlaybackTest, OnlyTheLatestMoveIsExecutedOnceTheCharacterHasSatDown) {
    Put(TestProps::Bench);
    Use<Orvo::FurnitureSitRoute>(5);
    // These moves arrive while the character is still on its way to the bench. Sitting down is
    // completed first, then 6 and 7 are skipped in favour of 8.
    Move(6, {-9, 0});
    Move(7, {0, -9});
    Move(8, {8, 8});
    ASSERT_TRUE(RunUntilState(figure, SIT_IDLE));
    ASSERT_TRUE(RunUntil([&] { return figure->IsOnItsWay(); }));
    Run(0.2f);
    EXPECT_AT(figure->GetPathTargetPosition(), Vec2{8, 8});
    Run(5);
    EXPECT_AT(figure->currentPosition, Vec2{8, 8});
    EXPECT_EQ(Occupants(), 0);
}

TEST_F(RoutePlaybackTest, EachKindOfPropCanBeUsedAndLeft) {
    auto unlie = New<Orvo::UnlieRoute>();
    unlie->Direction = PropActionPointDirection::Right;
    // Stored as actions so that the table can hold routes of different types. The routes in this
    // test share sync ID 0, so their order is that of adding them.
    Action<> lie = [&] { Use<Orvo::FurnitureLieRoute>(0); }, play = [&] { Use<Orvo::FurniturePlayRoute>(0); };
    struct Case {
        std::string prop;
        Action<> use;
        Ref<Record> leave;
        E_CHARACTER_STATE resting, ending;
    } cases[] = {
        {TestProps::Bed, lie, unlie, LIE_IDLE, LIE_END},
        {TestProps::Toy, play, New<Orvo::UnplayRoute>(), PLAY_IDLE, PLAY_END},
        {TestProps::Roundabout, play, New<Orvo::UnplayRoute>(), NPLAY_IDLE, NPLAY_END},
        {TestProps::Seesaw, play, New<Orvo::UnplayRoute>(), COPLAY_IDLE, COPLAY_END},
    };
    for (auto& [text, use, leave, resting, ending] : cases) {
        SCOPED_TRACE(Name(resting));
        Put(text);
        // Using, leaving and walking away are all queued before a frame runs. The playback must
        // still go through resting and ending before it moves to the origin.
        use();
        playback->Add(0, leave, /*spawnAction=*/false);
        Move(0, {0, 0});
        // The seesaw waits for a second player for a while, by the server's clock. This ends the wait.
        auto holdsNoLonger = [&] {
            // The other props have no such component and get null, but they don't enter the hold
            // state either, so the pointer is used on the seesaw alone.
            if (auto seesaw = prop->Get<TraitPropFXActorCoPlay>(); figure->IsInState({COPLAY_HOLD}))
                seesaw->OnHoldTimeOut();
            return figure->IsInState({resting});
        };
        ASSERT_TRUE(RunUntil(holdsNoLonger));
        ASSERT_TRUE(RunUntilState(figure, ending));
        ASSERT_TRUE(RunUntil([&] { return Length(figure->currentPosition) < 0.02f; }, 20));
        // The place must be free again before the next case brings its own prop.
        EXPECT_EQ(Occupants(), 0);
    }
}

TEST_F(RoutePlaybackTest, ImpossibleRoutesDoNotBlockLaterOnes) {
    Use<Orvo::FurnitureSitRoute>(1); // this prop doesn't exist
    Run(0.2f);
    Put(TestProps::Bed);
    // The bed offers places to lie, not to sit, so this route fails. The one after it then has
    // nothing to get up from, and neither may take a place.
    Use<Orvo::FurnitureSitRoute>(2);
    playback->Add(3, New<Orvo::UnsitRoute>(), /*spawnAction=*/false);
    EXPECT_EQ(Occupants(), 0);

    Use<Orvo::FurnitureLieRoute>(4);
    Move(5, {-2, 0});
    Run(0.5f);
    // The place is reserved while the character is still walking to the bed.
    EXPECT_EQ(Occupants(), 1);
    // Stopping cancels the approach and frees the reserved place immediately. The playback then
    // goes on with move 5.
    figure->StopPathMove(/*lookAtCamera=*/false);
    EXPECT_EQ(Occupants(), 0);
    Run(4);
    EXPECT_AT(figure->currentPosition, Vec2{-2, 0});
}

TEST_F(RoutePlaybackTest, AMoveWaitsWhileTheCharacterGetsUpForAnotherReason) {
    Put(TestProps::Bench);
    Use<Orvo::FurnitureSitRoute>(1);
    ASSERT_TRUE(RunUntilState(figure, SIT_IDLE));
    Run(1);
    // Getting up is started directly here and not by a route, so the playback has to notice from
    // the character's state that it must wait.
    figure->ReleasePropAndDoAction({}, nullptr, ReleasePropOptions::None);
    Move(2, {0, 0});
    Run(8);
    EXPECT_AT(figure->currentPosition, Vec2{0, 0});
}

TEST_F(RoutePlaybackTest, TheEndOfAFlushedRouteDoesNotEndTheNext) {
    Put(TestProps::Bench);
    Run(0.1f);
    Use<Orvo::FurnitureLieRoute>(1);
    // This action belongs to route 1. If it ended route 2 when called late, move 3 would start and
    // the character would not sit down.
    auto stale = playback->GetContinueAction();
    playback->Flush();
    Use<Orvo::FurnitureSitRoute>(2);
    Move(3, {-5, 0});
    stale();
    EXPECT_TRUE(RunUntilState(figure, SIT_IDLE));
}

TEST_F(RoutePlaybackTest, ACharacterFishesAtThePondUntilTheCatchIsReported) {
    constexpr int koi = 15005;
    // All calls describe one cast from {4, 0} with the cork at {4, 5}. They differ in the state
    // and, for a catch, in the fish.
    auto fish = [&](E_CHARACTER_STATE state, int fishRef = 0, bool spawnAction = false) {
        auto route = NetworkHelper::P2P::NewPondFishingCast(5, Name(state), fishRef, /*fishSize=*/1500, {4, 0}, {4, 5});
        playback->Add(5, route, spawnAction);
    };
    fish(POND_FISHING_CAST);
    fish(POND_FISHING_PULL);
    fish(POND_FISHING_RELEASE);
    // An unknown fish is ignored, so the character remains in the release state until the real
    // catch arrives.
    fish(POND_FISHING_CATCH, /*fishRef=*/999); // this fish doesn't exist
    ASSERT_TRUE(RunUntilState(figure, POND_FISHING_RELEASE));
    EXPECT_AT(figure->currentPosition, Vec2{4, 0});
    EXPECT_AT(PondFishingrod::Of(figure)->GetCorkPosition(), Vec3{4, 0, 5});
    fish(POND_FISHING_CATCH, koi);
    Move(6, {0, 0});
    ASSERT_TRUE(RunUntil([] { return bool(Scene::Find(FloatingMessage::Id)); }));
    // The size of 1500 is shown as 1.5.
    EXPECT_NE(TextOf(Scene::Find("Message")).find("has caught a Koi: 1.5"), std::string::npos);
    EXPECT_EQ(PondFishingrod::Of(figure)->GetFishObject()->identity()->refID, koi);
    ASSERT_TRUE(RunUntilState(figure, WALK));
    // Rod and fish must both be gone by the time the character walks off to the queued move.
    EXPECT_FALSE(figure->GetEquippedTool());
    EXPECT_EQ(FishManager::Instance().Count(), 0);

    figure->ChangeState(New<CharacterStateIdle>());
    // With spawnAction the character is shown in the middle of fishing: after 0.2 seconds it
    // already holds the rod out, without walking to the pond first.
    fish(POND_FISHING_CAST, koi, /*spawnAction=*/true);
    Run(0.2f);
    EXPECT_TRUE(figure->IsInState({POND_FISHING_HOLD}));
    EXPECT_TRUE(PondFishingrod::Of(figure));
    figure->ChangeState(New<CharacterStateIdle>()); // something else interrupts the fishing
    Run(0.2f);
    EXPECT_FALSE(figure->GetEquippedTool());
}

TEST_F(RoutePlaybackTest, AnInterruptionWhileTurningToThePondDoesNotBlockTheNextMove) {
    playback->Add(5, NetworkHelper::P2P::NewPondFishingCast(5, Name(POND_FISHING_CAST), 0, 0, {4, 0}, {4, 5}),
        /*spawnAction=*/false);
    ASSERT_TRUE(RunUntilState(figure, TURN));
    // The cast has not begun, so its normal end won't come. The route must be given up, or move 6
    // would wait for it.
    figure->ChangeState(New<CharacterStateIdle>());
    Move(6, {0, 0});
    EXPECT_TRUE(RunUntilState(figure, WALK));
}

TEST_F(RoutePlaybackTest, ADiceRollIsShownOnItsProp) {
    Put("Wheel  @TraitPropFXDice @TraitPropFXRotor target=.");
    // The number matches the prop but the type doesn't, so the roll must not reach it. The second
    // call has both right.
    JobHelper::Run(Jobs::SyncDice({IdentifierType::FieldDeco, PropNo}, 30));
    EXPECT_FALSE(prop->Get<TraitPropFXRotor>()->IsPlaying());
    JobHelper::Run(Jobs::SyncDice({IdentifierType::Furniture, PropNo}, 90));
    EXPECT_EQ(prop->Get<TraitPropFXRotor>()->finalAngle, 90);
}
}
