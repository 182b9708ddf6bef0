#pragma once
#include "ui/framework/popups/popup_base_type1.h"

class AvatarData;

// Offers goods to one visitor, through a slot of the road shop.
class TradeWidget final : public PopupBaseType1 { // TODO the offer and its request
public:
    static constexpr char Id[] = "Trade Widget";
    Ref<AvatarData> visitorInfo;
    int slotNo = 0; // from 1
};
