#pragma once
#include "core/game/manager_base.h"
#include "engine/object/enum_type.h"

NAMED_ENUM(E_SKY_STATE, None, Indoor_ClearDay, Indoor_ClearNight, Indoor_RainyDay, Indoor_RainyNight, Indoor_SnowyDay,
    Indoor_SnowyNight, Indoor_SakuraDay, Indoor_SakuraNight, Outdoor_ClearDay, Outdoor_ClearNight, Outdoor_RainyDay,
    Outdoor_RainyNight, Outdoor_SnowyDay, Outdoor_SnowyNight, Outdoor_SakuraDay, Outdoor_SakuraNight,
    WizardHouse_ClearDay, WizardHouse_ClearNight, WizardHouse_RainyDay, WizardHouse_RainyNight, WizardHouse_SnowyDay,
    WizardHouse_SnowyNight, WizardHouse_SakuraDay, WizardHouse_SakuraNight, CameraBooth = 40, SceneAvatar = 50, Max)

// Day, night and weather.
class SkyManager final : public ManagerBase<SkyManager>, public IUpdatable { // TODO day, night and weather
public:
    void UpdateSky() {}
    void ChangeSky(E_SKY_STATE state, float /*variationTime*/) { skyState = state; }
    E_SKY_STATE GetCurrentSkyState() const { return skyState; }
    void HideRoseRain() {}
    void Update() override {}

private:
    E_SKY_STATE skyState = E_SKY_STATE::None;
};
