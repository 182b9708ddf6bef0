#pragma once
#include "engine/object/component.h"
#include "engine/object/template.h"
#include "state/town/room_layout.h"

// The component on the root of a house's room. On Awake, it creates the pieces of the floor and the walls, and the
// slots for partitions. They are in the order of RoomLayout.
class RoomSlots final : public Component {
public:
    int side = 0; // in cells
    Ref<Template> floorPiece;
    Ref<Template> wallPiece;

    void Awake() override;

private:
    Ptr<SceneObject> WallThatFaces(Blueprint::Direction facing) const;

    Child<SceneObject> floor{"Indoor/floor"};
    Child<SceneObject> partitions{"Indoor/partition"};
    Child<SceneObject> leftWall{"Indoor/left_wall"};
    Child<SceneObject> frontWall{"Indoor/front_wall"};
    Child<SceneObject> rightWall{"Indoor/right_wall"};
};
