/*
 * Checks when TimerManager runs its actions and when it drops them. Timers are due by the server's
 * clock, which the tests move by hand through After; due actions run in Update and write into ran.
 * Timers also depend on a loaded town and on the time since the player returned to the
 * application.
 */
#include "core/events/timer_manager.h"
#include "core/game/game_manager.h"
#include "core/game/server_clock.h"
#include "engine/time/local_clock.h"
#include "game_test.h"
#include "net/network_manager.h"
#include "state/data_manager.h"
#include "state/town/town_data.h"

namespace {
struct TimerManagerTest : GameTest {
    TimerManager& timers = TimerManager::Instance();
    Texts ran;

    TimerManagerTest() {
        // Puts the last return far in the past, so that the wait after a return holds up no test
        // that doesn't ask for it.
        GameManager->applicationFocusedAt = {};
        DataManager::Instance().Town = New<TownData>();
    }

    static DateTime In(double sec) { return ServerClock->Now() + Seconds(sec); }

    Action<> Say(std::string s) {
        return [this, s] { ran.push_back(s); };
    }

    // Moves the clock on from its present time, so calls add up: After(0), After(1) and After(2)
    // end 3 seconds after the start. Emptying ran leaves each call with its own results.
    Texts After(double sec) {
        NetworkManager::Instance().UpdateServerTime(In(sec));
        timers.Update();
        return std::exchange(ran, {});
    }
};
}

TEST_F(TimerManagerTest, TimersRunInTheOrderOfTheirTimes) {
    timers.RunAfter(2, Say("late"));
    timers.RunAt(In(1), Say("first"));
    timers.RunAt(In(1), [] { throw std::runtime_error("broken"); });
    timers.RunAt(In(1), Say("second"));
    // Due at 1 like the others, but a lazy timer does not run in that update; it follows "late" in
    // the next one.
    timers.LazyRunAt(In(1), GOAction<>::New()->OnAlways(Say("lazy")));
    timers.RunAt(In(-5), [this] {
        ran.push_back("past");
        timers.RunAfter(0.1, Say("added"));
    });
    EXPECT_EQ(ran, Texts()) << "none before the next frame";
    EXPECT_EQ(After(0), Texts{"past"});
    EXPECT_EQ(After(1), (Texts{"added", "first", "second"}));
    EXPECT_EQ(After(2), (Texts{"late", "lazy"}));
    EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(TimerManagerTest, TimersStopWhenDisposedOrWhenTheirTownIsUnloaded) {
    auto cancelled = timers.RunAfter(1, Say("cancelled")), kept = timers.RunAfter(1, Say("kept"));
    cancelled->Dispose();
    EXPECT_EQ(After(2), Texts{"kept"});
    EXPECT_TRUE(kept->IsDisposed());
    auto ofTown = timers.RunAfter(1, Say("of the town"));
    timers.UnloadTown(true);
    EXPECT_TRUE(ofTown->IsDisposed());
    DataManager::Instance().Town = nullptr;
    // Without a town no timer is created and the result is null, so callers must check it.
    EXPECT_FALSE(timers.RunAfter(1, Say("nowhere")));
    EXPECT_EQ(After(2), Texts());
}

TEST_F(TimerManagerTest, TimersWaitForASecondAfterThePlayerReturns) {
    timers.RunAfter(1, Say("due"));
    GameManager->applicationFocusedAt = LocalClock::Now();
    // The wait goes by the local clock, so moving the server's time by 100 seconds does not end
    // it, and the due timer is kept.
    EXPECT_EQ(After(100), Texts());
    GameManager->applicationFocusedAt = LocalClock::Now() + Seconds(-1);
    EXPECT_EQ(After(0), Texts{"due"});
}
