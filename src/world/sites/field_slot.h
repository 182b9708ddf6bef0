// The places of a map where something may appear: the markers of its template "FieldSlot01".
#pragma once
#include "engine/object/component.h"
#include "foundation/math/grid_pos.h"
#include "protocol/names.h"

// For a site, a flower, a shellfish or a treasure box: which, the row of the table FieldSlot with its index says.
class FieldSlot final : public Component {
public:
    int slotIndex = 0;
    int levelLimit = 1; // of the town's owner
    int grade = 1;
    Vec2 dimension{1, 1};
    Blueprint::Direction direction = Blueprint::Direction::South;
    bool customPivot = false;
    Vec2 pivotOffset;
    bool isOutdoor = true;

    GridPos GetGridPos() const;
};

// Around which a wild animal roams.
class AnimalSlot final : public Component {
public:
    int slotIndex = 0;
    int levelLimit = 1;
    bool isOutdoor = true;

    GridPos GetGridPos() const;
};
