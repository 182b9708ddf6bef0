#pragma once
#include "engine/object/component.h"

// Shows what the seller of Willow's orders says when one has been bought. On the same object as the DialogWidget.
class WillowOrderDialog final : public Component {
public:
    void OnQuestBuyCompleted(int32_t willowOrderRefID);
};
