#pragma once
#include "engine/object/component.h"
#include "engine/object/template.h"

// On the root of a house's room: when that wakes, it makes the pieces of its floor and walls and the slots of its
// partitions, as RoomLayout numbers them.
class RoomSlots final : public Component {
public:
    int side = 0; // in cells
    Ref<Template> floorPiece;
    Ref<Template> wallPiece;

    void Awake() override;
};
