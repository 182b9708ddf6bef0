#pragma once
#include "features/main_hud/hud_pop_up_menu.h"

// The menu in the HUD's lower left corner from which the player visits other areas of the current town. In their own
// town, they can also buy a new area there.
class MainHUDMultiTownMenu final : public HUDPopUpMenu {
public:
    // Updates the row. If it was open, it opens again, provided that the HUD's lower left group is shown (`lbActive`).
    void UpdateView(bool lbActive);
    void UpdateViewInPosition();
    // Returns the area's button if it is visible, otherwise the button that opens the menu.
    Ptr<SceneObject> GetTarget(const std::string& townRefID) const;

    void Awake() override;

private:
    Growth RowGrowth() const override { return Growth::Rightwards; }
    void UpdateSlotActivation();

    Child<SceneObject> firstTown{"LB/Towns/1"}, plus{"LB/Towns/Plus"};
    std::optional<int> minLevelToAddTown; // nullopt: no area is for sale
};
