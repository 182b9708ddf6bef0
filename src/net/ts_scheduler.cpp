/*
 * Reads the time from the ServerClock and leaves the waiting to the TimerManager, in seconds.
 */
#include "net/ts_scheduler.h"
#include "core/events/timer_manager.h"
#include "core/game/server_clock.h"

DateTime TSScheduler::Now() { return ServerClock->Now(); }

Ref<Disposable> TSScheduler::Schedule(TimeSpan after, Action<> f) {
    return TimerManager::Instance().RunAfter(after.Seconds(), std::move(f));
}
