#pragma once
#include "ui/states/manager/ui_state_base.h"

// The player leaves for another town, or for another area of this one. The state lasts until the curtain falls.
class UIStateTownLeave final : public UIStateBase {
public:
    UIStateTownLeave(int64_t visitTownID, int32_t activeTownRefID, bool tryVisitHouse)
        : UIStateBase(UIState::TownLeave), visitTownID(visitTownID), activeTownRefID(activeTownRefID),
          tryVisitHouse(tryVisitHouse) {}

    void Enter() override;
    void GiveUp() override {} // does nothing, because the journey can't be cancelled
    bool HasCameraStateControl() const override { return true; }
    int GetTouchLayerMask() const override;

    const int64_t visitTownID;
    const int32_t activeTownRefID; // 0: the town's first area
    const bool tryVisitHouse;      // enter the house on arrival
};
