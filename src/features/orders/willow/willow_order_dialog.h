#pragma once
#include "engine/object/component.h"

// Shows what the seller says after the player buys one of Willow's orders. Belongs on the DialogWidget's object.
class WillowOrderDialog final : public Component {
public:
    void OnQuestBuyCompleted(int32_t willowOrderRefID);
};
