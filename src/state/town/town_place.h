// What the models of objects in a town's field have in common.
#pragma once
#include "foundation/math/grid_pos.h"
#include "protocol/names.h"

// The position of an object placed by the town's owner.
struct TownPlace {
    int32_t TownRefID = 0; // the area of the town
    ::GridPos GridPos;
    Blueprint::Direction Direction = {};

    void SetTownRefID(int32_t townRefID) { TownRefID = townRefID; }
    void SetPos(Ref<Orvo::GrPos> pos, Blueprint::Direction direction);
};

// The footprint of an object whose row doesn't have one.
struct OneCellFootprint {
    static Ref<Orvo::GrSize> Area();
    static Ref<Orvo::Vector2f> PivotOffset();
};
