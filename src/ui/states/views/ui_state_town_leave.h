#pragma once
#include "ui/states/manager/ui_state_base.h"

// The player is on the way to another town.
class UIStateTownLeave final : public UIStateBase { // TODO the journey
public:
    UIStateTownLeave(int64_t visitTownID, int32_t activeTownRefID, bool tryVisitHouse)
        : UIStateBase(UIState::TownLeave), visitTownID(visitTownID), activeTownRefID(activeTownRefID),
          tryVisitHouse(tryVisitHouse) {}

    const int64_t visitTownID;
    const int32_t activeTownRefID; // 0: the town decides
    const bool tryVisitHouse;      // enter the house on arrival
};
