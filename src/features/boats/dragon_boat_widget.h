#pragma once
#include "ui/framework/widget_base.h"

// The boats at the delivery pot, and their boxes.
class DragonBoatWidget : public WidgetBase { // TODO the screen
public:
    static constexpr char Id[] = "DragonBoat Widget";
    void SetDragonBoatView(bool /*showsBoat*/, int32_t /*boatRef*/ = 0) {}
    void MoveOutBoatForSend(int32_t /*boatRef*/) {}
    void UpdateRewardCoolTime(int32_t /*boatRef*/) {}
};
