/*
 * Holds the game's current scheduler. Until Use installs another one, it is a DeviceScheduler,
 * which reads LocalClock and hands delayed calls to MainThread, so Current also works without any
 * setup.
 */
#include "engine/time/scheduler.h"
#include "engine/object/per_game.h"
#include "engine/rx/main_thread.h"
#include "engine/time/local_clock.h"

namespace {
struct DeviceScheduler final : Scheduler {
    DateTime Now() override { return LocalClock::Now(); }

    Ref<Disposable> Schedule(TimeSpan after, Action<> f) override {
        return MainThread::After(float(after.Seconds()), std::move(f));
    }
};

struct Chosen final : Obj {
    Ref<Scheduler> scheduler = New<DeviceScheduler>();
};

PerGame<Chosen> chosen;
}

void Scheduler::Use(Ref<Scheduler> s) { chosen->scheduler = std::move(s); }

Ref<Scheduler> Scheduler::Current() { return chosen->scheduler; }
