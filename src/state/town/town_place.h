// What the models of things in a town's field share.
#pragma once
#include "foundation/math/grid_pos.h"
#include "protocol/names.h"

// Where a thing stands that the player has placed.
struct TownPlace {
    int32_t TownRefID = 0; // the area of the town
    ::GridPos GridPos;
    Blueprint::Direction Direction = {};

    void SetTownRefID(int32_t townRefID) { TownRefID = townRefID; }
    void SetPos(Ref<Orvo::GrPos> pos, Blueprint::Direction direction);
};

// The footprint of a thing whose row names none.
struct OneCellFootprint {
    static Ref<Orvo::GrSize> Area();
    static Ref<Orvo::Vector2f> PivotOffset();
};
