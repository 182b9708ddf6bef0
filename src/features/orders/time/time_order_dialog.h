#pragma once
#include "engine/object/component.h"

class TimeOrderData;

// The page of the dialog window on which an NPC offers a time order. It stands beside the DialogWidget.
// TODO the reward, and the buttons that accept the order, change its reward, or decline it
class TimeOrderDialog final : public Component {
public:
    void SetTimeOrder(Ref<TimeOrderData> order, int16_t boxNo); // which is 0
};
