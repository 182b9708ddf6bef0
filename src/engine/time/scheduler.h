#pragma once
#include "engine/object/date_time.h"
#include "engine/object/disposable.h"

// The clock by which Timer(DateTime) waits. The game puts its server's in place of the device's:
//   Scheduler::Use(New<TSScheduler>());
struct Scheduler : Obj {
    virtual DateTime Now() = 0;
    virtual Ref<Disposable> Schedule(TimeSpan after, Action<> f) = 0; // null when it cannot: `f` will not run
    static void Use(Ref<Scheduler> s);
    static Ref<Scheduler> InUse();
};
