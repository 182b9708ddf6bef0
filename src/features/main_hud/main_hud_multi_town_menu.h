#pragma once
#include "features/main_hud/hud_pop_up_menu.h"

// The button in the HUD's lower left corner that leads to the town's other areas, and to buying one more.
class MainHUDMultiTownMenu final : public HUDPopUpMenu {
public:
    void UpdateView(bool lbActive); // opens the row again if it was open, unless the corner is hidden
    void UpdateViewInPosition();
    // Returns the area's button if it is visible, otherwise the menu's.
    Ptr<SceneObject> GetTarget(const std::string& townRefID) const;

    void Awake() override;

private:
    Growth RowGrowth() const override { return Growth::Rightwards; }
    void UpdateSlotActivation();

    Child<SceneObject> firstTown{"LB/Towns/1"}, plus{"LB/Towns/Plus"};
    std::optional<int> minLevelToAddTown; // nullopt: no area is for sale
};
