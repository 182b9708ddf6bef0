#pragma once
#include "core/game/manager_base.h"
#include "protocol/record.h"

struct GameTimer final : Disposable {
    DateTime due;
    Action<> action;
    void Dispose() override { action = nullptr; }
    bool IsDisposed() const { return !action; } // cancelled or fired
};

// Calls actions at a server time, while a town is loaded.
class TimerManager final : public ManagerBase<TimerManager>, public IUpdatable { // TODO focus, order of equal times
public:
    Ref<GameTimer> RunAt(DateTime dueTime, Action<> action); // null while no town is loaded
    void Update() override;
    void UnloadTown(bool switchTown) override;

private:
    std::vector<Ref<GameTimer>> timers;
};
