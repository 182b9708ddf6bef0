#include "net/ts_scheduler.h"
#include "core/events/timer_manager.h"
#include "net/network_manager.h"

DateTime TSScheduler::Now() { return NetworkManager::Instance().Now(); }

Ref<Disposable> TSScheduler::Schedule(TimeSpan after, Action<> f) {
    return TimerManager::Instance().RunAfter(after.Seconds(), std::move(f));
}
