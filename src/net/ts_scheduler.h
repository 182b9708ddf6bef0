#pragma once
#include "engine/time/scheduler.h"

// Streams wait by the server's clock, and only while a town is loaded.
class TSScheduler final : public Scheduler {
public:
    DateTime Now() override;
    Ref<Disposable> Schedule(Action<> f) { return Schedule(TimeSpan(), std::move(f)); }
    Ref<Disposable> Schedule(TimeSpan after, Action<> f) override; // null, and never done, while no town is loaded
};
