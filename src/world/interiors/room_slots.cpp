#include "world/interiors/room_slots.h"
#include "engine/object/component_type.h"
#include "foundation/math/math_functions.h"
#include "foundation/text/format.h"
#include "state/town/room_layout.h"

COMPONENT(RoomSlots, Component, (side, floorPiece, wallPiece))

// It is named by its number within its parent, and stands `ahead` of the middle of its cell.
static void AddRoomSlot(Ptr<SceneObject> parent, Ref<Template> piece, RoomLayout::Slot slot, float ahead) {
    auto made = piece ? Instantiate(piece, parent) : SceneObject::Create("", parent);
    made->name = Format("{0:000}", int(parent->Children().size()));
    Vec2 place = Vec2{float(slot.x), float(slot.y)} + MathFunctions::GetGridOffsetFromDirection(slot.facing) * ahead;
    made->position = {place.x, 0, place.y};
    made->SetAngles({0, MathFunctions::GetAngleFromDirection(slot.facing), 0});
}

static const char* WallThatFaces(Blueprint::Direction facing) {
    using enum Blueprint::Direction;
    return facing == East ? "Indoor/left_wall" : facing == West ? "Indoor/right_wall" : "Indoor/front_wall";
}

void RoomSlots::Awake() {
    RoomLayout layout{side / 2};
    for (auto slot : layout.Floor()) AddRoomSlot(Find("Indoor/floor"), floorPiece, slot, 0);
    for (auto slot : layout.Walls()) AddRoomSlot(Find(WallThatFaces(slot.facing)), wallPiece, slot, -0.5f);
    for (auto slot : layout.Partitions()) AddRoomSlot(Find("Indoor/partition"), nullptr, slot, 0.5f);
}
