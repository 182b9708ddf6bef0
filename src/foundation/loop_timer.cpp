/*
 * Runs timers from one list that is checked every frame. Starting a timer sets its start time and
 * puts it on the list; Update calls those whose time has passed and then drops those that are
 * over. The remaining time is computed from the clock on demand, so nothing is counted down.
 */
#include "foundation/loop_timer.h"
#include "engine/object/guard.h"
#include "engine/object/per_game.h"
#include "engine/rx/stream.h"
#include "engine/time/time.h"
#include "foundation/time_util.h"
#include <algorithm>
#include <vector>

namespace {
struct RunningTimers final : Obj { // in the order in which they began
    RunningTimers() {
        EveryFrame().Subscribe(this, [this](int) { Update(); });
    }

    void Own(Ref<Disposable> d) { frames.Add(std::move(d)); }

    void Add(Ref<LoopTimer> timer) {
        // A timer restarted while it is still on the list must not be listed twice.
        if (!std::ranges::count(timers, timer)) timers.push_back(std::move(timer));
    }

    void Update() {
        for (auto& timer : std::vector(timers)) // they start others, and themselves again
            if (timer->SurplusTime() < 0) timer->Call();
        // Checked after the calls, so a timer that its callback has started again stays.
        std::erase_if(timers, [](auto& timer) { return timer->IsOver(); });
    }

    std::vector<Ref<LoopTimer>> timers;
    Bag frames;
};

PerGame<RunningTimers> running;
}

double LoopTimer::Now() const {
    return clock == Clock::Game   ? Time::now
           : clock == Clock::Real ? Time::unscaled
                                  : double(TimeUtil::GetDateTime()) / 1000;
}

Ref<LoopTimer> LoopTimer::ResetCheckLength(float newLength) {
    return newLength > 0 ? ResetLength(newLength) : Ref(this);
}

Ref<LoopTimer> LoopTimer::ResetPassLength(float newLength, float passTime) {
    // Moves the start into the past. ResetLastLength(10, 3) passes 7 here, which leaves a
    // SurplusTime of 3.
    startTime = Now() - double(passTime);
    length = newLength;
    isPause = isOver = false;
    running->Add(this);
    return this;
}

void LoopTimer::Pause() {
    // A second Pause must not move pauseTime, or the time in between would count as run.
    if (std::exchange(isPause, true)) return;
    pauseTime = Now();
}

void LoopTimer::Play() {
    // Shifts the start by the length of the pause: begun at 10, paused at 14 and resumed at 20, it
    // now starts at 16 and has still run for 4.
    if (std::exchange(isPause, false)) startTime += Now() - pauseTime;
}

void LoopTimer::Call() {
    // Set before the callback, so that a restart inside it can clear the flag again.
    if (std::exchange(isOver, true)) return;
    Guard("TimeCallBack", [&] { ::Call(callBack, Ref(this)); });
}

float LoopTimer::LastTime() const { return float((isPause ? pauseTime : Now()) - startTime); }

Ref<LoopTimer> AddGameTimer(float length, LoopTimer::CallBack callBack) {
    return New<LoopTimer>(LoopTimer::Clock::Game, std::move(callBack))->ResetLength(length);
}

Ref<LoopTimer> AddRealTimer(float length, LoopTimer::CallBack callBack) {
    return New<LoopTimer>(LoopTimer::Clock::Real, std::move(callBack))->ResetLength(length);
}

Ref<LoopTimer> AddClockTimer(float length, LoopTimer::CallBack callBack) {
    return New<LoopTimer>(LoopTimer::Clock::Device, std::move(callBack))->ResetLength(length);
}
