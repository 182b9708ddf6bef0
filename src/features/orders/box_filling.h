// Filling all boxes that the player has the goods for, on the screens of the raft and of the dragon boats.
#pragma once
#include "engine/routine/routine.h"
#include "features/orders/box_slot.h"
#include <vector>

class NetMessageContext;

// Tells the player if they are too late, because another player has filled the box, or because the raft or the boat has
// left. They keep their goods.
Ref<NetMessageContext> TellTheSlower(Ref<NetMessageContext> request);

// What FillBoxes needs to know about a screen and its boxes.
class BoxFilling : public Obj {
public:
    virtual bool IsOpen(int16_t boxNo) const = 0;                      // whether the box is still open
    virtual Ref<NetMessageContext> Send(List<int16_t> boxNumbers) = 0; // null: another request is running
};

// Fills the boxes in their order, as far as the stored goods last. Before the last seeds of a crop would be used, it
// sends what has been chosen so far, and asks the player. If they keep a crop, it doesn't ask for it again.
Routine FillBoxes(std::vector<DeliveryBox> boxes, Ref<BoxFilling> filling);
