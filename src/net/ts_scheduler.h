#pragma once
#include "engine/time/scheduler.h"

// Schedules the delays of streams by the server's clock. Works only while a town is loaded.
class TSScheduler final : public Scheduler {
public:
    DateTime Now() override;
    Ref<Disposable> Schedule(Action<> f) { return Schedule(TimeSpan(), std::move(f)); }
    Ref<Disposable> Schedule(TimeSpan after, Action<> f) override; // null if no town is loaded: `f` never runs
};
