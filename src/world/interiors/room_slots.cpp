/*
 * Builds a house's room from the cells that RoomLayout lists. Awake goes through floor, walls and
 * partitions in that order, and AddRoomSlot places and names each slot under its parent.
 */
#include "world/interiors/room_slots.h"
#include "engine/object/component_type.h"
#include "foundation/math/math_functions.h"
#include "foundation/text/format.h"

COMPONENT(RoomSlots, Component, (side, floorPiece, wallPiece))

// Creates a slot, named by its number within its parent. It is `ahead` units in front of the middle of its cell.
static void AddRoomSlot(Ptr<SceneObject> parent, Ref<Template> piece, RoomLayout::Slot slot, float ahead) {
    auto made = piece ? Instantiate(piece, parent) : SceneObject::Create("", parent);
    // The new object is already among the children, so under an empty parent the first name is
    // 001, not 000.
    made->name = Format("{0:000}", int(parent->Children().size()));
    // The cell's y becomes the scene's z. An `ahead` of -0.5 puts a wall piece half a cell behind
    // the middle, and 0.5 puts a partition half a cell in front.
    Vec2 place = Vec2{float(slot.x), float(slot.y)} + MathFunctions::GetGridOffsetFromDirection(slot.facing) * ahead;
    made->position = {place.x, 0, place.y};
    made->SetAngles({0, MathFunctions::GetAngleFromDirection(slot.facing), 0});
}

Ptr<SceneObject> RoomSlots::WallThatFaces(Blueprint::Direction facing) const {
    using enum Blueprint::Direction;
    // Pieces face into the room, so those on the left wall face east. Any direction other than
    // east or west goes to the front wall.
    return facing == East ? leftWall : facing == West ? rightWall : frontWall;
}

void RoomSlots::Awake() {
    // The layout takes half the side, so a side of 8 gives 4. An odd side is rounded down.
    RoomLayout layout{side / 2};
    for (auto slot : layout.Floor()) AddRoomSlot(floor, floorPiece, slot, 0);
    for (auto slot : layout.Walls()) AddRoomSlot(WallThatFaces(slot.facing), wallPiece, slot, -0.5f);
    for (auto slot : layout.Partitions()) AddRoomSlot(partitions, nullptr, slot, 0.5f);
}
