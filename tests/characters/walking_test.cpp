// Paths, footsteps and the states that move a character.
#include "characters/attachments/character_foot_dust.h"
#include "characters/character_test.h"
#include "characters/movement/character_avoidance.h"
#include "characters/states/character_state_travel.h"
#include "core/game/server_clock.h"
#include "engine/audio/audio_source.h"
#include "engine/render/camera.h"
#include "engine/render/particle_system.h"
#include "world/landmarks/train.h"
#include <random>

namespace {
// Gives orders to walk and records their outcome in the log as text. In the maps, # is a building
// and ~ is water. Cells are centred on whole numbers, the middle of the map is the origin, and y
// grows from the first row to the last.
struct WalkingTest : CharacterTest {
    void Send(Ptr<CharacterBase> character, Vec2 goal, float stopDistance = 0) {
        character->MoveTo({goal.x, 0, goal.y}, stopDistance, Say("arrived"), Say("cancelled"));
    }
    // Any entry ends the wait, so the log must be empty when the order is given.
    bool RunUntilMoveEnds() {
        return RunUntil([&] { return !log.empty(); }, 30);
    }
};

// The parameter is the number of frames per second, because long frames mean long steps that could
// cut corners or overshoot a goal.
struct FrameRateTest : WalkingTest, testing::WithParamInterface<int> {};

TEST_P(FrameRateTest, FindsAPathAroundBuildingsAndWaterToEveryGoal) {
    Meadow meadow({"...............", "..###....~~~...", "..###....~~~~..", "..###.#...~~~..", "......#........",
        "#####.#..####..", "......#..#.....", ".~~...#..#..#..", ".~~.#....#..#..", "....#.####..#..",
        ".#..........#..", "...#.~.#.#####.", "..............."});
    auto mira = NewCharacter({-7, -6});
    // The fixed seed repeats the same trips, so a failure can be reproduced by its trip number.
    std::mt19937 dice(7);
    std::uniform_real_distribution<float> across(-7.3f, 7.3f), along(-6.3f, 6.3f);
    // Trips are counted below, after the check of the goal, so goals in walls or water are drawn
    // again without using up a trip.
    for (int trip = 0; trip < 60;) {
        Vec2 goal{across(dice), along(dice)};
        if (meadow.CellAt(goal) != '.') continue;
        // Every third trip is made at walking pace, since a run speed of 0 rules out running.
        mira->runSpeed = ++trip % 3 ? 5.5f : 0;
        Send(mira, goal);
        // Allows 40 seconds of game time, for example 800 frames at 20 frames per second. The cell
        // is checked after each frame, so that even a brief cut through a corner is found.
        for (int frame = 0; log.empty() && frame < 40 * GetParam(); ++frame) {
            Scene::RunFrame(1.f / float(GetParam()));
            ASSERT_EQ(meadow.CellAt(mira->currentPosition), '.') << "on trip " << trip;
        }
        // Takes the entries out and leaves the log empty for the next trip.
        ASSERT_EQ(std::exchange(log, {}), Texts{"arrived"})
            << "trip " << trip << " ended at " << mira->currentPosition.x << ", " << mira->currentPosition.y;
        EXPECT_LT(Length(mira->currentPosition - goal), 0.65f) << "characters don't fit directly beside a wall";
    }
}

TEST_P(FrameRateTest, StopsExactlyAtAGoalInFrontOfAWall) {
    Meadow meadow({".......", ".......", ".......", ".......", ".......", ".......", "#######"});
    auto mira = NewCharacter({0, -3});
    Send(mira, {0, 2});
    // Both rates cover 4 seconds, with 80 or 240 frames.
    RunFrames(4 * GetParam(), 1.f / float(GetParam()));
    EXPECT_EQ(log, Texts{"arrived"});
    EXPECT_AT(mira->object->WorldPosition(), Vec3{0, 0, 2});
    EXPECT_TRUE(mira->IsArrived(/*tolerant=*/false));
}

INSTANTIATE_TEST_SUITE_P(FramesPerSecond, FrameRateTest, testing::Values(20, 60));

TEST_F(WalkingTest, ReportsAMissingPathAndStays) {
    // The water at x 0 divides the meadow completely, so there is no path from -3 to 2.
    Meadow meadow({"...~...", "...~...", "...~..."});
    auto mira = NewCharacter({-3, 0});
    Send(mira, {2, 0});
    Run(1);
    EXPECT_EQ(log, Texts{"cancelled"});
    EXPECT_EQ(mira->waysNotFound, 1);
    EXPECT_EQ(mira->currentPosition, (Vec2{-3, 0}));

    // Without this the old entry would end the wait below before the character has moved.
    log.clear();
    // Stopping 3.5 units before x 2 means x -1.5, which is on the near bank.
    Send(mira, {2, 0}, /*stopDistance=*/3.5f); // the bank on this side is close enough
    RunUntilMoveEnds();
    EXPECT_EQ(log, Texts{"arrived"});
    EXPECT_NEAR(mira->currentPosition.x, -1.5f, 0.2f);
}

TEST_F(WalkingTest, WalksRunsAndStopsAtTheRequestedDistance) {
    auto meadow = Meadow::Open(31);
    auto mira = NewCharacter();
    std::vector<E_CHARACTER_STATE> states;
    auto watching = mira->GetCharacterStateManager()->StateID.Subscribe(
        mira->object, [&](int id) { states.push_back(E_CHARACTER_STATE(id)); });
    // Drops what was reported on subscribing, so that the list begins with the move.
    states.clear();
    Send(mira, {12, 0}, /*stopDistance=*/2);
    Run(4);
    // The character walks at the beginning and the end of a long way and runs in between. It stops
    // at 12 - 2 = 10.
    EXPECT_EQ(states, (std::vector{WALK, RUN, WALK, IDLE}));
    EXPECT_NEAR(mira->currentPosition.x, 10, 0.15f);
    EXPECT_NEAR(mira->currentAngle, 90, 1);
    EXPECT_EQ(mira->moveType, CharacterBase::MoveType::Fixed);
    EXPECT_TRUE(Plays(mira, "w_idle01"));
}

TEST_F(WalkingTest, ANewOrderCancelsTheOldOneFirst) {
    auto meadow = Meadow::Open(21);
    auto mira = NewCharacter();
    mira->MoveTo({9, 0, 0}, 0, Say("first arrived"), Say("first cancelled"), {}, MoveToOptions::FastMove);
    Run(0.3f);
    EXPECT_EQ(mira->MoveSpeed(), 1.5f);
    Send(mira, {0, 3});
    Run(0.3f);
    // The faster speed belongs to the first order and must not carry over to the next.
    EXPECT_EQ(mira->MoveSpeed(), 1);
    Run(3);
    // The order of the entries matters: the old order has to report its end before the new one can
    // report anything.
    EXPECT_EQ(log, (Texts{"first cancelled", "arrived"}));
}

TEST_F(WalkingTest, ClipsPlayFasterOnlyDuringAFastMove) {
    auto meadow = Meadow::Open(21);
    auto mira = NewCharacter();
    mira->MoveTo({3, 0, 0}, ReleasePropOptions::None, MoveToOptions::FastMove);
    Run(0.3f);
    // The clip is sped up by the same factor as the movement, so that the feet keep pace with the
    // ground.
    EXPECT_EQ(ClipPlayerOf(mira)->State("walk01")->speed, 1.5f);
    ASSERT_TRUE(RunUntilState(mira, IDLE));
    EXPECT_EQ(ClipPlayerOf(mira)->State("w_idle01")->speed, 1);
}

TEST_F(WalkingTest, ANewOrderAlsoCancelsWhatTheOldOneStartsWhenCancelled) {
    auto meadow = Meadow::Open(21);
    auto mira = NewCharacter();
    mira->MoveTo({9, 0, 0}, 0, nullptr, [&] {
        log.push_back("first cancelled");
        // This order is given while Send is still replacing the first one. It must be cancelled as
        // well, or it would take the place of the order that Send gives.
        mira->MoveTo({0, 0, 0}, 0, Say("went back"), Say("way back cancelled"));
    });
    Run(0.5f);
    Send(mira, {0, 3});
    Run(3);
    EXPECT_EQ(log, (Texts{"first cancelled", "way back cancelled", "arrived"}));
}

TEST_F(WalkingTest, AWarpCancelsAMoveWhosePathIsStillBeingSearched) {
    auto meadow = Meadow::Open(21);
    auto mira = NewCharacter();
    Send(mira, {9, 0});
    // No frame has run since the order, so the character has not yet set off when the warp comes.
    mira->WarpTo({-4, 4});
    Run(1);
    EXPECT_EQ(log, Texts{"cancelled"});
    EXPECT_AT(mira->object->WorldPosition(), Vec3{-4, 0, 4});
}

TEST_F(WalkingTest, AWallThatIsMissingInTheGridCancelsTheMove) {
    auto meadow = Meadow::Open(21);
    // The box is added to the physics but not to the grid, so the path leads straight through it.
    // It spans the whole meadow, and its near side is at x 2.5.
    Meadow::AddBox(LayerDef::collision, {3, 1, 0}, {1, 3, 21});
    auto mira = NewCharacter();
    Send(mira, {8, 0});
    Run(3);
    EXPECT_EQ(log, Texts{"cancelled"});
    EXPECT_LT(mira->currentPosition.x, 2.2f);
    EXPECT_EQ(mira->GetCurrentCharacterState(), IDLE);
}

TEST_F(WalkingTest, AMoveWithoutAPathStopsAtWaterAndWalls) {
    Meadow meadow({".......", "#.....~", "......."});
    auto mira = NewCharacter();
    // Heads straight for the point without searching for a path, so water and walls have to stop
    // the character on the way. The water begins at x 2.5.
    mira->UpdateTargetPosition(Vec2{3, 0});
    Run(3);
    EXPECT_NEAR(mira->currentPosition.x, 2.4f, 0.15f);
    mira->WarpTo({-2.3f, 0}); // already touches the wall
    mira->UpdateTargetPosition(Vec2{-3.2f, 0});
    Run(2);
    EXPECT_GT(mira->currentPosition.x, -2.5f);
    EXPECT_EQ(mira->GetCurrentCharacterState(), IDLE);
}

TEST_F(WalkingTest, ClimbsInstantlyAndFallsFasterAndFaster) {
    auto meadow = Meadow::Open(11);
    // Centred at 0.25 and 0.5 high, the box has its top at 0.5, which is where the character has
    // to stand.
    Meadow::AddBox(LayerDef::mountable, {2, 0.25f, 0}, {2, 0.5f, 2});
    auto mira = NewCharacter();
    Send(mira, {2, 0});
    Run(2);
    EXPECT_AT(mira->object->WorldPosition(), Vec3{2, 0.5f, 0});
    mira->SetHeight(3);
    RunFrames(2, 0.05f);
    // The fall gains 3.5 units per second with each frame of 0.05 seconds: 3.5 * 0.05 = 0.175 in
    // the first and 7 * 0.05 = 0.35 in the second.
    EXPECT_NEAR(mira->currentHeight, 3 - 0.175f - 0.35f, 0.01f);
    Run(1);
    EXPECT_AT(mira->object->WorldPosition(), Vec3{2, 0.5f, 0});
}

TEST_F(WalkingTest, TurnsToASocketOnArrivalAndReportsAnInterruptedTurn) {
    auto meadow = Meadow::Open(11);
    auto socket = Instantiate(ParseTemplate("Socket 2,0,0 angles=0,45,0"));
    auto mira = NewCharacter();
    mira->MoveToTransform(socket, /*turnToBackward=*/true, Say("arrived"), Say("cancelled"));
    Run(3);
    // Turned backward, the angle is the socket's 45 + 180 = 225.
    EXPECT_NEAR(mira->currentAngle, 225, 1);
    mira->TurnTo(0.f, Say("turned"), Say("broken"));
    RunFrames(1);
    EXPECT_TRUE(Plays(mira, "walk01"));
    // Stops the turn after one frame. The log must then hold the interruption and no completed
    // turn.
    mira->StopMove(/*lookAtCamera=*/false);
    Run(1);
    EXPECT_EQ(log, (Texts{"arrived", "broken"}));
}

TEST_F(WalkingTest, FollowsItsWaypointsOnce) {
    auto meadow = Meadow::Open(11);
    auto mira = NewCharacter();
    mira->waypointPlayMode = CharacterBase::WaypointPlayMode::Once;
    // Waypoints hold the ground coordinates in x and y, unlike MoveTo, which takes them from x and
    // z.
    mira->SetWaypointMoveType({{0, 0, 0}, {3, 0, 0}, {3, 3, 0}}, 0.5f);
    Run(2.2f);
    EXPECT_LT(Length(mira->currentPosition - Vec2{3, 0}), 0.8f);
    // The character is near the second waypoint, but arrival refers to the last one, even with
    // tolerance.
    EXPECT_FALSE(mira->IsArrived(/*tolerant=*/true));
    Run(5);
    EXPECT_LT(Length(mira->currentPosition - Vec2{3, 3}), 0.55f);
    EXPECT_TRUE(mira->IsArrived(/*tolerant=*/true));
}

TEST_F(WalkingTest, SkipsThePartOfItsPathThatNoCameraSees) {
    std::vector<std::string> rows(41, std::string(41, '.'));
    // Builds a wall at x -10 from y -20 to 15. The way to the goal must go round its upper end.
    for (size_t row = 0; row < 36; ++row) rows[row][10] = '#';
    Meadow meadow(rows);
    // The camera looks straight down from a height of 12 and sees about 3 units around the goal,
    // so nearly the whole path is out of view.
    Instantiate(ParseTemplate("Camera 15,12,-15 angles=90,0,0 @Camera main fieldOfView=30"));
    auto mira = NewCharacter({-18, -18});
    Send(mira, {15, -15});
    RunFrames(3, 0.02f);
    // From y -18 the character can't get here by walking in 0.06 seconds, so it must have skipped
    // ahead along its path.
    EXPECT_GT(mira->currentPosition.y, 0) << "near the end of the wall";
    RunUntilMoveEnds();
    EXPECT_EQ(log, Texts{"arrived"});
}

TEST_F(WalkingTest, FollowsItsLeaderAtADistanceAndStepsBackIfTooClose) {
    auto meadow = Meadow::Open(21);
    auto mira = NewCharacter(), leader = NewCharacter({6, 0});
    mira->ChangeState(New<CharacterStateFollow>(leader, 1.5f, 2.f));
    Run(0.2f);
    EXPECT_TRUE(Plays(mira, "run01"));
    ASSERT_TRUE(RunUntilState(mira, IDLE));
    // Following ends 1.5 units from the leader: 6 - 1.5 = 4.5.
    EXPECT_AT(mira->currentPosition, Vec2{4.5f, 0});

    // Now the two are just 0.5 apart, so the character backs off to 5 - 1.5 = 3.5.
    leader->WarpTo({5, 0});
    mira->ChangeState(New<CharacterStateStepAway>(leader, 1.5f, 2.f));
    Run(2);
    EXPECT_AT(mira->currentPosition, Vec2{3.5f, 0});
    EXPECT_NEAR(mira->currentAngle, 90, 1) << "faces the leader again";

    leader->WarpTo({9, 0});
    mira->ChangeState(New<CharacterStateFollow>(leader, 1.5f, 2.f));
    // A follower whose leader vanishes must end its state by itself instead of using the destroyed
    // object.
    DestroyNow(leader->object);
    RunFrames(1);
    EXPECT_EQ(mira->GetCurrentCharacterState(), IDLE);
}

TEST_F(WalkingTest, DoesNotStepBackIntoWater) {
    Meadow meadow({"~~...", "~~...", "~~..."});
    auto mira = NewCharacter(), other = NewCharacter({0.5f, 0});
    // Keeping 1.5 units away would mean standing at x -1, which is water, so the character stays
    // where it is.
    mira->ChangeState(New<CharacterStateStepAway>(other, 1.5f, 2.f));
    Run(1);
    EXPECT_EQ(mira->currentPosition, Vec2());
    // At a distance of 2 there is no more need to step back, and the state ends.
    other->WarpTo({2, 0});
    RunFrames(1);
    EXPECT_EQ(mira->GetCurrentCharacterState(), IDLE);
}

TEST_F(WalkingTest, KeepsFacingTheWatchedCharacterUntilItWalks) {
    auto meadow = Meadow::Open(11);
    auto mira = NewCharacter(), other = NewCharacter({-3, 0});
    mira->ChangeState(New<CharacterStateIdleLookAt>(other));
    Run(1.5f);
    EXPECT_NEAR(mira->currentAngle, 270, 1);
    // An order to move has priority over watching, which would otherwise keep the character in
    // place.
    mira->UpdateTargetPosition(Vec2{0, 1});
    EXPECT_TRUE(RunUntilState(mira, WALK));
}

TEST_F(WalkingTest, IdleCharactersMakeRoomForEachOther) {
    auto meadow = Meadow::Open(11);
    auto mira = NewCharacter(), other = NewCharacter({3, 0});
    // Characters notice each other through these colliders, so without them they would stand
    // inside one another.
    for (auto character : {mira, other}) CharacterHelper::AddAvoidanceCollider(character->object);
    Run(0.5f);
    other->WarpTo({0.1f, 0});
    Run(2);
    EXPECT_AT(mira->currentPosition, Vec2{-0.5f, 0});
    // The character looks in its old direction again after stepping aside. Wrapping keeps an angle
    // just below 360 from failing the comparison with 0.
    EXPECT_NEAR(WrapAngle(mira->currentAngle), 0, 1);
}

TEST_F(WalkingTest, TwoCharactersSentToOnePlaceStandBesideEachOther) {
    auto meadow = Meadow::Open(11);
    auto mira = NewCharacter({3, 0}), other = NewCharacter({3, 0.3f});
    CharacterHelper::AddAvoidanceCollider(mira->object);
    // With one of them standing firm, it is certain who gets the exact goal and who has to stand
    // half a unit beside it.
    CharacterHelper::AddAvoidanceCollider(other->object)->givesWay = false;
    for (auto character : {mira, other}) Send(character, {-3, 0});
    Run(8);
    EXPECT_AT(other->currentPosition, Vec2(-3, 0));
    EXPECT_NEAR(Length(mira->currentPosition - other->currentPosition), 0.5f, 0.1f);
}

TEST_F(WalkingTest, ASpeedBoostCanLastLongerThanAnHour) {
    auto meadow = Meadow::Open(3);
    auto mira = NewCharacter();
    mira->moveSpeed = 2;
    mira->applyMoveSpeedMinute = 90;
    // After 89 of 90 minutes the boost still applies, and at exactly 90 it is over. The span
    // exceeds an hour, so the whole elapsed time must be compared and not just its minutes.
    mira->startSpeedTime = ServerClock->Now() - Minutes(89);
    RunFrames(1);
    EXPECT_EQ(mira->MoveSpeed(), 2);
    mira->startSpeedTime = ServerClock->Now() - Minutes(90);
    RunFrames(1);
    EXPECT_EQ(mira->MoveSpeed(), 1);
}

TEST_F(WalkingTest, WalkingStirsUpGrassUntilShortlyBeforeTheStop) {
    auto meadow = Meadow::Open(21);
    auto mira = NewCharacter();
    mira->object->Add<CharacterFootDust>();
    auto emits = [&](const char* effect) { return mira->Find("_FX")->Find(effect)->Get<ParticleSystem>()->emits; };
    Send(mira, {8, 0});
    Run(0.5f);
    // On this ground the second effect is used and the first must stay off.
    EXPECT_TRUE(emits("FX_CharacterWalk1"));
    EXPECT_FALSE(emits("FX_CharacterWalk0"));
    // One unit before the goal the character is still moving, but the effect has already been
    // switched off.
    RunUntil([&] { return mira->currentPosition.x > 7; });
    EXPECT_FALSE(emits("FX_CharacterWalk1"));
}

TEST_F(WalkingTest, OnlyThePlayersStepsAreAudible) {
    auto meadow = Meadow::Open(11);
    auto isHeard = [](Ptr<CharacterBase> character) {
        // Fetched before the first step, so that it is the source the step sound would take.
        auto source = SoundManager::Instance().GetUsableAudioSource();
        character->UpdateTargetPosition(Vec2{2, 0});
        return RunUntil([&] { return source->clip && source->clip->name == "3D-Step-Grass"; }, 2);
    };
    EXPECT_FALSE(isHeard(NewCharacter()));
    EXPECT_TRUE(isHeard(NewCharacter<PlayerCharacter>()));
}

TEST_F(WalkingTest, ThePlayerRidesTheTrainAndNotifiesTheServerOnThePlatform) {
    auto meadow = Meadow::Open(21);
    // The seat serves as the socket for the passenger and as the smoke emitter, which is why it
    // has a particle system.
    auto train = Instantiate(ParseTemplate("Train -8,0,0  @ClipPlayer  @Train socketObject=Seat smokeEmitter=Seat\n"
                                           "  Seat 0,1,0  @ParticleSystem"))
                     ->Get<Train>();
    auto player = NewCharacter<PlayerCharacter>();
    player->ChangeState(New<CharacterStateTrainRun>(train));
    // The train is moved by hand. The player must come along, sitting at the height of 1 given by
    // the seat.
    train->object->position = {4, 0, 0};
    RunFrames(2);
    EXPECT_EQ(player->object->WorldPosition(), (Vec3{4, 1, 0}));

    // The stop makes the player get off. Nothing may be sent until that is finished.
    train->trainState = Train::E_TRAIN_STATE::STOP;
    RunFrames(2);
    EXPECT_EQ(sent, Texts());
    ASSERT_TRUE(RunUntilState(player, IDLE));
    EXPECT_FALSE(player->object->Parent());
    // The player has left the rails at y 0 for the platform and is no longer a child of the train,
    // so the train can move on alone.
    EXPECT_GE(player->currentPosition.y, 2);
    ASSERT_EQ(sent.size(), 1u);
    EXPECT_NE(sent[0].find("TownLoadFinished"), std::string::npos);
}
}
