#pragma once
#include "engine/object/component.h"
#include "protocol/names.h"
#include "state/grid_pos.h"

// Where a thing stands on the grid.
struct PlacementData { // TODO the footprint turned by the direction
    bool IsOutdoor = true;
    ::GridPos GridPos;
    Blueprint::Direction Direction = {};
    Ref<Orvo::GrSize> Area;
    Ref<Orvo::Vector2f> PivotOffset;
    Vec3 PlacePos;       // while the player drags it
    ::GridPos OriginPos; // as last confirmed by the server
    Blueprint::Direction OriginDirection = {};

    void SetOrigin(::GridPos pos, Blueprint::Direction direction) {
        OriginPos = pos;
        OriginDirection = direction;
    }
    Vec3 GetLogicPos() const { return {float(GridPos.gridX), 0, float(GridPos.gridY)}; }
};
