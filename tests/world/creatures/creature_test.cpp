/*
 * Tests a creature's gaits, idle clips, routine and removal. The fixture spawns one outdoors with
 * an idle and a walking clip; the tests give orders to its controller, let frames pass and then
 * read the clip player or the state kept in the controller's Object. CreatureManager creates the
 * controllers and numbers them.
 */
#include "built_town_test.h"
#include "engine/animation/clip_player.h"
#include "world/creatures/creature_controller.h"
#include "world/creatures/creature_manager.h"

namespace {
class CreatureTest : public BuiltTownTest {
protected:
    using enum CreatureObject::InternalAnimState;
    static constexpr Vec2 start{-30, 30};
    Ref<CreatureController> lemur = CreatureManager::Instance().New();

    CreatureTest() {
        lemur->Spawn(-1, "lemur01", "lemur", /*isOutdoor=*/true, start);
        lemur->SetAnimIdle("cement01", /*autoIdle=*/true);
        lemur->SetAnimWalk("jump_walk01", 2);
    }
    Ptr<ClipPlayer> Clips() const { return lemur->Object->Get<ClipPlayer>(); }
};

TEST_F(CreatureTest, ItRunsOverLongDistancesAndReportsItsArrivalOnce) {
    int arrivals = 0;
    // The 10 units ahead exceed runThreshold, so it runs, and it is to walk again once fewer than
    // 3 are left.
    lemur->SetAnimRun("move01", 5, /*runThreshold=*/8, /*walkThreshold=*/3);
    lemur->MoveTo(start + Vec2{10, 0}, [&] { ++arrivals; });

    std::vector<CreatureObject::InternalAnimState> gaits;
    float leftWhenItSlowed = 0;
    for (int frame = 0; frame < 100; ++frame) {
        RunFrames(1, 0.05f);
        if (!gaits.empty() && gaits.back() == lemur->Object->animState) continue;
        gaits.push_back(lemur->Object->animState);
        // The third gait is the second Walk, so this is the distance left on slowing down.
        if (gaits.size() == 3) leftWhenItSlowed = lemur->Object->DistanceToStop();
    }
    EXPECT_EQ(gaits, (std::vector{Walk, CreatureObject::InternalAnimState::Run, Walk, Idle}));
    // At speed 5 a frame covers 0.25 units, so the change is noticed with 2.75 to 3 units left.
    EXPECT_NEAR(leftWhenItSlowed, 2.8f, 0.25f);
    EXPECT_EQ(arrivals, 1);
    EXPECT_TRUE(Clips()->IsPlaying("cement01"));
}

TEST_F(CreatureTest, ItReturnsToItsIdleClipAfterOthers) {
    Clips()->State("shovel01")->wrap = WrapMode::Once;
    EXPECT_FLOAT_EQ(lemur->PlayAnimation("pickax01"), 1.1f) << "this clip is repeated";
    // The time reported for a clip that is played once is shorter by the cross-fade.
    EXPECT_FLOAT_EQ(lemur->PlayAnimation("shovel01"), 1.2f - CreatureObject::crossFadeTime);
    GameTest::Run(1);
    EXPECT_EQ(lemur->Object->animState, Custom);
    GameTest::Run(0.5f);
    EXPECT_EQ(lemur->Object->animState, Idle);

    lemur->SetAnimExtraIdle("shovel01");
    for (int frame = 0; frame < 2000 && lemur->Object->IdleIndex() == 0; ++frame) RunFrames(1);
    ASSERT_TRUE(Clips()->IsPlaying("shovel01"));
    GameTest::Run(1.1f);
    EXPECT_EQ(lemur->Object->IdleIndex(), 0);
}

// Holds its own share of the counter, which rises after each wait, so it is still 0 during the
// first second.
Routine CountSeconds(std::shared_ptr<int> seconds) {
    for (;; ++*seconds) YIELD(StateWaitForSeconds(1));
}

TEST_F(CreatureTest, ItsClipAndRoutineArePausedWhileThePlayerIsIndoors) {
    auto seconds = std::make_shared<int>();
    lemur->ChangeState(CountSeconds(seconds), /*tag=*/3);
    GameTest::Run(0.5f);
    float played = Clips()->State("cement01")->time;
    GoIndoors();
    GameTest::Run(5);
    GoOutdoors();
    RunFrames(1, 0.01f);
    EXPECT_EQ(*seconds, 0);
    EXPECT_TRUE(Clips()->IsPlaying("cement01"));
    EXPECT_NEAR(Clips()->State("cement01")->time, played, 0.07f);

    // 0.5 + 0.01 + 0.7 seconds outdoors contain one full second; the 5 seconds indoors must not
    // count.
    GameTest::Run(0.7f);
    EXPECT_EQ(*seconds, 1);
    EXPECT_EQ(lemur->Object->GetCurrentStateTag(), 3);
    lemur->ChangeState(nullptr);
    EXPECT_EQ(lemur->Object->GetCurrentState(), E_CREATURE_STATE::NONE);
}

TEST_F(CreatureTest, ACreatureOnAThingMovesWithIt) {
    auto roof = SceneObject::Create("Roof");
    auto bird = CreatureManager::Instance().New();
    bird->SpawnNonPhysics(-1, "Gonzales", "", /*isOutdoor=*/true, roof, /*attachAsChild=*/true);
    // Moved after the bird was attached, so a position remembered from spawning would be wrong.
    roof->position = {-20, 3, 30};
    GoIndoors();
    GoOutdoors();
    EXPECT_LT(Length(bird->GetSceneObject()->WorldPosition() - roof->position), 0.01f);
}

TEST_F(CreatureTest, CreaturesAreRemovedWithTheTownAndTheirNumbersAreNotReused) {
    auto figure = lemur->GetSceneObject();
    CreatureManager::Instance().UnloadTown(false);
    RunFrames(1);
    EXPECT_FALSE(figure);
    // The controller is still held by lemur, so its number can be compared after the unloading.
    EXPECT_GT(CreatureManager::Instance().New()->ID().No, lemur->ID().No);
}
}
