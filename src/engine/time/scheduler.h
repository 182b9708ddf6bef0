#pragma once
#include "engine/object/date_time.h"
#include "engine/object/disposable.h"

// The clock that Timer(DateTime) uses. The game replaces the device's clock with that of its server:
//   Scheduler::Use(New<TSScheduler>());
struct Scheduler : Obj {
    virtual DateTime Now() = 0;
    virtual Ref<Disposable> Schedule(TimeSpan after, Action<> f) = 0; // null: `f` can't be scheduled, and won't run
    static void Use(Ref<Scheduler> s);
    static Ref<Scheduler> Current();
};
