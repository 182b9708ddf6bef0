#pragma once
#include "world/landmarks/watchful_prop.h"

// The stall at the road. A bird sits on it while the owner has something to collect there, or a guest something to buy. Until
// the owner's level opens it, its curtain is drawn.
class RoadShop final : public WatchfulProp {
public:
    static Blueprint::PermitActionType Permit(); // that a player needs here: to sell at home, to buy elsewhere
    void CheckActionMark();
    void Start() override;
    void OnDisable() override;

private:
    void Watch() override;
    void Refresh() override;
    void UpdateCurtain();

    Child<SceneObject> curtain{"Curtain"};
};
