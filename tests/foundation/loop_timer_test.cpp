/*
 * Checks timers on game, real and device time, work handed over from other threads, and threads
 * that stop cleanly. Callbacks note their names in `calls`, and frames are run by hand, so each
 * expectation belongs to a known moment.
 */
#include "engine/time/local_clock.h"
#include "engine/time/time.h"
#include "foundation/time/loop_timer.h"
#include "foundation/time/looper_manager.h"
#include "foundation/time/thread_pool.h"
#include "game_test.h"
#include <atomic>

namespace {
struct LoopTimerTest : GameTest {
    LoopTimerManager& timers = LoopTimerManager::GetInstance();
    Texts calls;

    TimerCallBack Say(const char* s) {
        return [this, s](Ref<LoopTimer>) { calls.push_back(s); };
    }
};

TEST_F(LoopTimerTest, EachClockHasItsOwnPace) {
    LocalClock::Set({Seconds(1e9).ticks});
    // At half speed, one second of game time takes two real ones. The timers are therefore due
    // after 1, 1.5 and 2 seconds, and the checks come at 1.3, 1.7 and 2.3.
    Time::scale = 0.5f;
    timers.AddGameTimer(1, Say("game"));
    timers.AddRealTimer(1, Say("real"));
    timers.AddClockTimer(1.5f, Say("device"));
    Run(1.3f);
    EXPECT_EQ(calls, Texts{"real"});
    Run(0.4f);
    EXPECT_EQ(calls, (Texts{"real", "device"}));
    Run(0.6f);
    EXPECT_EQ(calls.size(), 3u);
}

TEST_F(LoopTimerTest, ATimerPausesAndStartsAgain) {
    int rounds = 0;
    auto timer = timers.AddGameTimer(1, [&](Ref<LoopTimer> t) {
        // A new length starts the timer again from within its callback. Rounds 1 and 2 do so and
        // round 3 doesn't, which ends it. The exception afterwards is logged each time but must
        // not undo the restart.
        if (++rounds < 3) t->ResetLength(0.5f);
        throw std::runtime_error("it goes on");
    });
    Run(0.5f);
    timer->Pause();
    Run(5);
    EXPECT_NEAR(timer->SurplusTime(), 0.5, 0.01);
    timer->Play();
    Run(0.6f);
    EXPECT_EQ(rounds, 1);
    Run(2);
    EXPECT_EQ(rounds, 3);
    EXPECT_TRUE(timer->IsOver());
    EXPECT_EQ(TakeErrors().size(), 3u);
    // Sets a length of 10 with 3 left to go. `Shutdown` then has to prevent a fourth round.
    timer->ResetLastLength(10, 3);
    EXPECT_NEAR(timer->SurplusTime(), 3, 0.01);
    timer->Shutdown();
    Run(4);
    EXPECT_EQ(rounds, 3);
}

TEST_F(LoopTimerTest, TimersOfOneTypeStopTogether) {
    timers.AddGameTimer(1, Say("game"));
    timers.AddRealTimer(1, Say("real"));
    timers.Pause(TimerType::Game);
    Run(2);
    EXPECT_EQ(calls, Texts{"real"});
    timers.Play();
    // Still has half a second to go when all real timers are shut down, whereas the game timer
    // merely resumes.
    timers.AddRealTimer(0.5f, Say("never"));
    timers.Shutdown(TimerType::Real);
    Run(2);
    EXPECT_EQ(calls, (Texts{"real", "game"}));
}

TEST_F(LoopTimerTest, OtherThreadsCanScheduleWorkForALaterFrame) {
    // The thread is joined before any frame runs, so the callbacks and `calls` stay on the test's
    // thread.
    std::jthread([this] {
        auto looper = LooperManager::GetInstance();
        looper.MainLooper([this] { calls.push_back("third"); }, 3);
        // Queued ahead of "next", which must still run in spite of the exception.
        looper.MainLooper([] { throw std::runtime_error("it goes on"); });
        looper.MainLooper([this] { calls.push_back("next"); });
    }).join();
    RunFrames(2);
    EXPECT_EQ(calls, Texts{"next"});
    RunFrames(1);
    EXPECT_EQ(calls, (Texts{"next", "third"}));
    EXPECT_EQ(TakeErrors(), Texts{"LooperData is error stack : it goes on"});
}

TEST_F(LoopTimerTest, AThreadRunsUntilItIsDestroyed) {
    std::atomic<int> runs = 0;
    auto thread = ThreadPool::CreatePeriodicThread([&] { ++runs; }, 0);
    while (runs < 3) std::this_thread::yield();
    thread->Destroy();
    // `Destroy` has to wait for a run in progress, since the thread writes to a local variable of
    // this test.
    int last = runs;
    std::this_thread::yield();
    EXPECT_EQ(runs, last);
    // Nobody keeps the thread, yet its run must be over when this statement ends, or the next line
    // could read the old count.
    ThreadPool::CreateThread([&] { runs = -1; });
    EXPECT_EQ(runs, -1) << "it finishes its only run first";
}
}
