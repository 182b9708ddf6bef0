// Fills all boxes for which the player has the goods, on the screens of the raft and the dragon boats.
#pragma once
#include "engine/routine/routine.h"
#include "features/orders/box_slot.h"
#include <vector>

class NetMessageContext;

// Shows an alert if the request fails because another player has filled the box, because the raft or the boat has left,
// or because the player has filled enough boxes for neighbours. The player then keeps their goods. Returns `request`.
Ref<NetMessageContext> AlertIfRefused(Ref<NetMessageContext> request);

// What FillBoxes needs from a screen and its boxes.
class BoxFilling : public Obj {
public:
    virtual bool IsOpen(int16_t boxNo) const = 0;                      // whether the box can still be filled
    virtual Ref<NetMessageContext> Send(List<int16_t> boxNumbers) = 0; // null: the goods can't be sent now
};

// Fills the boxes in order and skips those for which the player doesn't have enough goods. Before it uses the last
// seeds of a crop, it sends the boxes chosen so far, and asks the player. If the player refuses, it skips all remaining
// boxes for that crop.
Routine FillBoxes(std::vector<DeliveryBox> boxes, Ref<BoxFilling> filling);
