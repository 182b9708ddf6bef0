/*
 * Checks the job queue: plain actions and routines are pushed through JobHelper and run one at a
 * time by JobManager, frame by frame. Each job writes into ran, so its contents show both the
 * order and how far a routine got. The later tests cover failures, pausing, locking, unloading,
 * and the separate queues for towns and screens.
 */
#include "characters/base/character_base.h"
#include "characters/states/character_state_idle.h"
#include "core/game/game_manager.h"
#include "core/jobs/job_helper.h"
#include "core/jobs/job_manager.h"
#include "game_test.h"
#include "jobs/avatar/idle_jobs.h"
#include "state/data_manager.h"
#include "state/town/town_data.h"
#include "ui/states/manager/ui_job_manager.h"
#include <algorithm>

namespace {
Texts ran;

Action<> Say(std::string s) {
    return [s] { ran.push_back(s); };
}

// Writes on both sides of a yield, so a test can see that a routine was begun but not finished.
Routine TwoSteps(std::string s) {
    ran.push_back(s + "1");
    YIELD();
    ran.push_back(s + "2");
}

struct JobTest : GameTest {
    // The list outlives a single test and must be cleared. The frames let the manager's own loop
    // get going before the first push.
    JobTest() {
        ran.clear();
        JobManager::Instance().Awake();
        RunFrames(2);
    }
};

TEST_F(JobTest, JobsRunOneAfterAnotherInTheOrderOfPushing) {
    JobHelper::Push([] {
        ran.push_back("x");
        // Pushed while its parent runs, it goes to the end of the queue, behind "y".
        JobHelper::Push(Say("late"));
    });
    JobHelper::Push(TwoSteps("r"));
    // A call through an empty Ptr throws; the queue goes on with "y" in the same frame.
    JobHelper::Push([] { Ptr<Component>()->Awake(); });
    JobHelper::Push(Say("y"));
    RunFrames(2);
    EXPECT_EQ(ran, (Texts{"x", "r1"}));
    RunFrames(1);
    EXPECT_EQ(ran, (Texts{"x", "r1", "r2", "y"}));
    EXPECT_EQ(TakeErrors().size(), 1u) << "the failing job is dropped";
    RunFrames(2);
    EXPECT_EQ(ran.back(), "late");
}

Routine Broken() {
    YIELD();
    throw std::runtime_error("broken");
}

Routine Nesting() {
    // The exception of the inner routine passes through this yield and ends the outer one as well.
    YIELD(Broken());
    ran.push_back("never");
}

Routine WaitingForWhatIsGone() {
    YIELD(WaitForEndOfFrame());
    // Here the condition itself throws while the manager polls it, outside the routine's own code.
    YIELD(WaitUntil([] { return Ptr<Component>()->On(); }));
    ran.push_back("never");
}

TEST_F(JobTest, AFailureInANestedRoutineOrInAWaitEndsOnlyItsJob) {
    JobHelper::Push(Nesting());
    JobHelper::Push(WaitingForWhatIsGone());
    JobHelper::Push(Say("next"));
    RunFrames(5);
    EXPECT_EQ(ran, Texts{"next"});
    EXPECT_EQ(TakeErrors().size(), 2u);
}

TEST_F(JobTest, CanBePausedLockedAndUnloaded) {
    auto& m = JobManager::Instance();
    m.Pause();
    JobHelper::Push(Say("p"));
    RunFrames(4);
    EXPECT_TRUE(ran.empty());
    m.Resume();
    RunFrames(2);
    EXPECT_EQ(ran, Texts{"p"});
    // A locked queue drops new jobs instead of holding them back, except those pushed with true as
    // the second argument.
    m.Lock();
    JobHelper::Push(Say("no"));
    JobHelper::Push(TwoSteps("i"), true);
    m.Unlock();
    RunFrames(2);
    EXPECT_EQ(ran, (Texts{"p", "i1"}));
    // Unloading ends the routine between its steps, so "i2" never appears; jobs pushed afterwards
    // run as usual.
    m.UnloadGame();
    RunFrames(3);
    JobHelper::Push(Say("new"));
    RunFrames(2);
    EXPECT_EQ(ran, (Texts{"p", "i1", "new"}));
}

TEST_F(JobTest, ARoutineOfAClosedScreenRunsSafely) {
    struct Closing : Component {
        std::string text = "a text on the heap, long enough";

        Routine Fade() {
            YIELD();
            ran.push_back(text.substr(0, 6));
            YIELD();
            ran.push_back(object->name);
        }
    };

    auto o = SceneObject::Create("s");
    JobHelper::Push(o->Add<Closing>()->Fade());
    // Destroyed before the routine has taken a step. Its own fields must stay readable while the
    // routine exists, hence "a text", but reaching for the scene object fails and costs the one
    // error.
    DestroyNow(o);
    RunFrames(5);
    EXPECT_EQ(ran, Texts{"a text"});
    EXPECT_EQ(TakeErrors().size(), 1u);
    // Run goes through the whole routine at once, without waiting for frames.
    JobHelper::Run(TwoSteps("q"));
    EXPECT_EQ(ran.back(), "q2");
}

Routine Leaving() {
    // The running job still gets as far as its next yield. What it pushes after unloading belongs
    // to the new queue and is kept, whereas "dropped" was waiting in the old one.
    JobManager::Instance().UnloadGame();
    JobHelper::Push(Say("of the next game"));
    ran.push_back("left");
    YIELD();
    ran.push_back("never");
}

TEST_F(JobTest, AJobThatUnloadsTheGameIsItsLastOne) {
    JobHelper::Push(Leaving());
    JobHelper::Push(Say("dropped"));
    RunFrames(6);
    EXPECT_EQ(ran, (Texts{"left", "of the next game"}));
}

TEST_F(JobTest, AJobCanWaitUntilACharacterIsIdle) {
    struct Busy final : CharacterState {
        Busy() : CharacterState(IDLE_FOR_EMOTION) {}
    };

    auto character = SceneObject::Create("Mira")->Add<CharacterBase>();
    character->ChangeState(New<Busy>(), false);
    JobHelper::Push(Jobs::WaitForCharacterIdleJob(character, Say("now")));
    RunFrames(5);
    character->ChangeState(New<CharacterStateIdle>(), true);
    character->InitBones("human", Blueprint::Gender::Female);
    character->InitAnimation({"human_emotion"});
    // The state is idle again, but the job also waits for the emotion to end, so five more frames
    // are not enough.
    character->ExpressEmotion(E_EMOTION_STATE::SMILE, {});
    RunFrames(5);
    EXPECT_EQ(ran, Texts());
    Run(2);
    EXPECT_EQ(ran, Texts{"now"});
}

TEST_F(JobTest, TownJobsNeedATownAndUIJobsRunSeparately) {
    UIJobManager::Instance().Awake();
    GameManager->SetCurrentTownScenePhase(TownScenePhase::Loaded);
    JobHelper::PushTown(TwoSteps("nowhere"));
    // Both town jobs are pushed before this one has run. Only the second finds a town, so the
    // check is made when a job's turn comes, not when it is pushed.
    JobHelper::Push([] { DataManager::Instance().Town = New<TownData>(); });
    JobHelper::PushTown(TwoSteps("t"));
    JobHelper::PushUI(true, Say("behind"));
    JobHelper::PushUI(false, Say("screen"));
    JobHelper::PushIf(false, Say("never"));
    JobHelper::PushIf(Ref<Obj>(), Say("never"));
    RunFrames(4);
    // The queues do not wait for each other, so the order between their jobs is not fixed.
    std::ranges::sort(ran);
    EXPECT_EQ(ran, (Texts{"behind", "screen", "t1", "t2"}));
}
}
