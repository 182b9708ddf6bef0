#pragma once
#include "core/game/manager_base.h"
#include "engine/rx/value.h"

class WorldEventManager final : public ManagerBase<WorldEventManager> { // TODO the other events
public:
    Subject<Unit> ResetPhysicsOutdoors;
    Stream<Unit> OnResetPhysicsOutdoorsAsObservable() { return ResetPhysicsOutdoors.AsStream(); }
};
