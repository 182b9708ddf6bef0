// The places on a map where something can appear: the markers of a template such as "FieldSlot01".
#pragma once
#include "engine/object/component.h"
#include "foundation/math/grid_pos.h"
#include "protocol/names.h"

// A marker for a site, flower, shellfish or treasure box, as defined by the FieldSlot row with this slotIndex.
class FieldSlot final : public Component {
public:
    int slotIndex = 0;
    int levelLimit = 1; // for a treasure box: minimum level of the town's owner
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
