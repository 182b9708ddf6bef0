// The places of a map where something may appear: the markers of its template "FieldSlot01".
#pragma once
#include "engine/object/component.h"
#include "foundation/math/grid_pos.h"
#include "protocol/names.h"

// A marker for a site, flower, shellfish or treasure box. The row of the table FieldSlot with this slotIndex says
// which.
class FieldSlot final : public Component {
public:
    int slotIndex = 0;
    int levelLimit = 1; // minimum level of the town's owner
    int grade = 1;
    Vec2 dimension{1, 1};
    Blueprint::Direction direction = Blueprint::Direction::South;
    bool customPivot = false;
    Vec2 pivotOffset;
    bool isOutdoor = true;

    GridPos GetGridPos() const;
};

// A marker that a wild animal roams around.
class AnimalSlot final : public Component {
public:
    int slotIndex = 0;
    int levelLimit = 1;
    bool isOutdoor = true;

    GridPos GetGridPos() const;
};
