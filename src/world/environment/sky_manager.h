#pragma once
#include "core/game/manager_base.h"

// Day, night and weather.
class SkyManager final : public ManagerBase<SkyManager>, public IUpdatable { // TODO
public:
    void UpdateSky() {}
    void HideRoseRain() {}
    void Update() override {}
};
