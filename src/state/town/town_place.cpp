/*
 * Converts a position from the protocol into the grid position that a placed object keeps, and
 * creates a new one-cell size or pivot offset on each call.
 */
#include "state/town/town_place.h"
#include "foundation/math/protocol_extensions.h"
#include "protocol/town.h"

void TownPlace::SetPos(Ref<Orvo::GrPos> pos, Blueprint::Direction direction) {
    GridPos = ToGridPos(pos);
    Direction = direction;
}

Ref<Orvo::GrSize> OneCellFootprint::Area() {
    auto size = New<Orvo::GrSize>();
    size->Width = size->Height = 1;
    return size;
}

Ref<Orvo::Vector2f> OneCellFootprint::PivotOffset() { return New<Orvo::Vector2f>(); }
