#pragma once
#include "engine/object/component.h"

// Stands beside the DialogWidget: what the seller of Willow's orders says when one has been bought.
class WillowOrderDialog final : public Component {
public:
    void OnQuestBuyCompleted(int32_t willowOrderRefID);
};
