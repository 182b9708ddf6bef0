#include "core/events/timer_manager.h"
#include "core/game/game_manager.h"
#include "core/game/server_clock.h"
#include "engine/object/guard.h"
#include "engine/time/local_clock.h"

static Action<> ToAction(Ref<GOAction<>> action) {
    return [action] { action->Do(); };
}

// The game may end while a town is loaded. Disposing the timers breaks reference cycles, because an action may own the
// object that owns its timer.
TimerManager::~TimerManager() { UnloadTown(/*switchTown=*/false); }

Ref<JobTimer> TimerManager::RunAfter(double sec, Action<> action) {
    return RunAt(ServerClock->Now() + Seconds(sec), std::move(action));
}

Ref<JobTimer> TimerManager::RunAfter(double sec, Ref<GOAction<>> action) { return RunAfter(sec, ToAction(action)); }

Ref<JobTimer> TimerManager::RunAt(DateTime dueTime, Action<> action) {
    if (!GameManager->IsTownJobReady()) return nullptr;
    return timers.emplace(dueTime, New<JobTimer>(dueTime, std::move(action)))->second;
}

Ref<JobTimer> TimerManager::RunAt(DateTime dueTime, Ref<GOAction<>> action) { return RunAt(dueTime, ToAction(action)); }

void TimerManager::Update() {
    // When the player has just returned to the game, waits a second for the latest changes from the server.
    if (LocalClock::Now() - GameManager->applicationFocusedAt < Seconds(1)) return;
    if (timers.empty()) return;
    for (DateTime now = ServerClock->Now(); !timers.empty() && timers.begin()->first <= now;) {
        auto timer = timers.extract(timers.begin()).mapped();
        Guard("timer", [&] { timer->Run(); });
    }
}

void TimerManager::UnloadTown(bool) {
    for (auto& [due, timer] : std::exchange(timers, {})) timer->Dispose();
}
