#pragma once
#include "features/main_hud/hud_pop_up_menu.h"

// The button in the HUD's lower left corner that leads to the town's other areas, and to buying one more.
class MainHUDMultiTownMenu final : public HUDPopUpMenu {
public:
    void UpdateView(bool lbActive); // a row that was open opens again, unless the corner is away
    void UpdateViewInPosition();
    Ptr<SceneObject> GetTarget(const std::string& townRefID) const; // its button while that is seen, else the menu's

    void Awake() override;

private:
    Growth RowGrowth() const override { return Growth::Rightwards; }
    void UpdateSlotActivation();

    Child<SceneObject> firstTown{"LB/Towns/1"}, plus{"LB/Towns/Plus"};
    std::optional<int> minLevelToAddTown; // none: no area is for sale
};
