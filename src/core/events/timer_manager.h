#pragma once
#include "core/game/manager_base.h"
#include "engine/object/date_time.h"
#include "foundation/go_action.h"
#include <map>

// An action that will run once, unless it is disposed first.
class JobTimer final : public Disposable {
public:
    JobTimer(DateTime dueTime, Action<> handler) : DueTime(dueTime), handler(std::move(handler)) {}
    void Run() { Call(std::exchange(handler, nullptr)); }
    void Dispose() override { handler = nullptr; }
    bool IsDisposed() const { return !handler; } // true: the action has run, or never will
    bool IsOver() const override { return IsDisposed(); }

    const DateTime DueTime;

private:
    Action<> handler;
};

// Runs actions at a given server time:
//   waterTimer = TimerManager::Instance().RunAt(due, [SELF] { Refill(); });
// All timers are disposed when the town is unloaded. While no town is loaded, the functions return null and do nothing.
class TimerManager final : public ManagerBase<TimerManager>, public IUpdatable {
public:
    ~TimerManager() override;

    Ref<JobTimer> RunAfter(double sec, Action<> action);
    Ref<JobTimer> RunAfter(double sec, Ref<GOAction<>> action);
    Ref<JobTimer> RunAt(DateTime dueTime, Action<> action);
    Ref<JobTimer> RunAt(DateTime dueTime, Ref<GOAction<>> action);
    // Runs the action 1.5 seconds after `dueTime`, so that the server is sure to have applied its own changes by then.
    template<class A> Ref<JobTimer> LazyRunAt(DateTime dueTime, A action) {
        return RunAt(dueTime + Seconds(1.5), std::move(action));
    }

    void Update() override;
    void UnloadTown(bool switchTown) override;

private:
    std::multimap<DateTime, Ref<JobTimer>> timers; // equal times are in the order they were added
};
