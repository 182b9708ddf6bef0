#pragma once
#include "world/landmarks/watchful_prop.h"

// The roadside stall. A bird sits on it while there is something for the owner to collect or for a guest to buy. Its
// curtain is closed until the owner reaches the level for it.
class RoadShop final : public WatchfulProp {
public:
    static Blueprint::PermitActionType Permit(); // the permit to sell at home, or to buy in other towns
    void CheckActionMark();
    void Start() override;
    void OnDisable() override;

private:
    void Watch() override;
    void Refresh() override;
    void UpdateCurtain();

    Child<SceneObject> curtain{"Curtain"};
};
