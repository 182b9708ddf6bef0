/*
 * Runs timers that compare a start time with one of three clocks. Starting a timer puts it on the
 * manager's list; each frame the manager calls those whose time has passed, then drops the ones
 * that are over. Pausing doesn't take a timer off the list but freezes its elapsed time.
 */
#include "foundation/time/loop_timer.h"
#include "engine/object/guard.h"
#include "engine/object/per_game.h"
#include "engine/rx/stream.h"
#include "engine/time/time.h"
#include "foundation/time/time_util.h"
#include <algorithm>

double LoopTimer::NowTime() const {
    switch (TimerType) {
    case TimerType::Game: return Time::now;
    case TimerType::Clock: return double(TimeUtil::GetDateTime()) / 1000;
    default: return Time::unscaled;
    }
}

Ref<LoopTimer> LoopTimer::ResetCheckLength(float newLength) {
    return newLength > 0 ? ResetLength(newLength) : Ref(this);
}

Ref<LoopTimer> LoopTimer::ResetPassLength(float newLength, float passTime) {
    startTime = NowTime() - double(passTime);
    length = newLength;
    isPause = isOver = false;
    // Needed on restarts too, because the manager removes timers that are over.
    LoopTimerManager::GetInstance().AddTimer(this);
    return this;
}

void LoopTimer::Pause() {
    if (!std::exchange(isPause, true)) pauseTime = NowTime();
}

void LoopTimer::Play() {
    // Moves the start by the length of the pause: started at 10, paused at 13 and resumed at 20,
    // it counts from 17 and still has 3 seconds behind it.
    if (std::exchange(isPause, false)) startTime += NowTime() - pauseTime;
}

void LoopTimer::Call() {
    // Set before the callback runs. Set afterwards, it would end a timer that the callback has
    // just restarted.
    if (std::exchange(isOver, true)) return;
    Guard("TimeCallBack is error stack ", [&] { ::Call(CallBack, Ref(this)); });
}

float LoopTimer::LastTime() const { return float((isPause ? pauseTime : NowTime()) - startTime); }

// ---- the manager
static PerGame<LoopTimerManager> loopTimerManager;

LoopTimerManager& LoopTimerManager::GetInstance() { return *loopTimerManager; }

LoopTimerManager::LoopTimerManager() {
    EveryFrame().Subscribe(this, [this](int) { OnUpdate(); });
}

Ref<LoopTimer> LoopTimerManager::AddGameTimer(float length, TimerCallBack callBack) {
    return New<LoopTimer>(TimerType::Game, std::move(callBack))->ResetLength(length);
}

Ref<LoopTimer> LoopTimerManager::AddRealTimer(float length, TimerCallBack callBack) {
    return New<LoopTimer>(TimerType::Real, std::move(callBack))->ResetLength(length);
}

Ref<LoopTimer> LoopTimerManager::AddClockTimer(float length, TimerCallBack callBack) {
    return New<LoopTimer>(TimerType::Clock, std::move(callBack))->ResetLength(length);
}

void LoopTimerManager::AddTimer(Ref<LoopTimer> timer) {
    if (timer && !std::ranges::count(timers, timer)) timers.push_back(std::move(timer));
}

void LoopTimerManager::DelTimer(Ref<LoopTimer> timer) { std::erase(timers, timer); }

void LoopTimerManager::OnUpdate() {
    for (auto& timer : std::vector(timers)) // a copy, because callbacks start timers
        if (timer->SurplusTime() < 0) timer->Call();
    // Comes after the callbacks, so that a timer restarted by its own callback stays on the list.
    std::erase_if(timers, [](auto& timer) { return timer->IsOver(); });
}

void LoopTimerManager::Tell(void (LoopTimer::*order)(), std::optional<TimerType> type) {
    for (auto& timer : timers)
        if (!type || timer->TimerType == type) (*timer.*order)();
}
