#pragma once
#include "core/game/manager_base.h"

// Spreads the loading of assets over the frames.
class ResourceManager final : public ManagerBase<ResourceManager>, public IUpdatable { // TODO
public:
    void Activate() {}
    void Update() override {}
};
