#pragma once
#include "engine/object/component.h"

// Shows what the seller says when the player has bought one of Willow's orders. Belongs on the DialogWidget's object.
class WillowOrderDialog final : public Component {
public:
    void OnQuestBuyCompleted(int32_t willowOrderRefID);
};
