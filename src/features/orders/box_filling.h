// Filling all boxes that the player has the goods for, on the screens of the raft and of the dragon boats.
#pragma once
#include "engine/routine/routine.h"
#include "features/orders/box_slot.h"
#include <vector>

class NetMessageContext;

// Of two who fill the same box, the slower one keeps his goods, and is told why. So is who comes after it has left.
Ref<NetMessageContext> TellTheSlower(Ref<NetMessageContext> request);

// How a screen deals with its boxes.
class BoxFilling : public Obj {
public:
    virtual bool IsOpen(int16_t boxNo) const = 0;                      // still
    virtual Ref<NetMessageContext> Send(List<int16_t> boxNumbers) = 0; // null: another request is under way
};

// In the order of the boxes, and never more than is in store. Before the last seeds of a crop go, what has been chosen so
// far is sent, and the player is asked; a crop that he keeps isn't asked for again.
Routine FillBoxes(std::vector<DeliveryBox> boxes, Ref<BoxFilling> filling);
