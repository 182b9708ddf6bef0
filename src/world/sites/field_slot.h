#pragma once
#include "engine/object/component.h"
#include "foundation/math/grid_pos.h"
#include "protocol/names.h"

// A place in the town's field where a site, a flower, a treasure box ... may appear.
class FieldSlot final : public Component { // TODO its size and pivot
public:
    int slotIndex = 0;
    int levelLimit = 1; // of the town's owner
    Blueprint::Direction direction = Blueprint::Direction::South;

    GridPos GetGridPos() const;
};
