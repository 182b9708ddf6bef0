#include "core/events/timer_manager.h"
#include "engine/object/guard.h"
#include "net/network_manager.h"
#include "state/data_manager.h"
#include "state/town_data.h"

Ref<GameTimer> TimerManager::RunAt(DateTime dueTime, Action<> action) {
    if (!DataManager::Instance().Town) return nullptr;
    auto timer = New<GameTimer>();
    timer->due = dueTime;
    timer->action = std::move(action);
    return timers.emplace_back(timer);
}

void TimerManager::Update() {
    auto now = NetworkManager::Instance().Now();
    std::vector<Ref<GameTimer>> due;
    std::erase_if(timers, [&](auto& t) { return t->due <= now && (due.push_back(t), true); });
    for (auto& t : due)
        if (!t->IsDisposed()) Guard("timer", std::exchange(t->action, nullptr));
}

void TimerManager::UnloadTown(bool) {
    for (auto& t : std::exchange(timers, {})) t->Dispose();
}
