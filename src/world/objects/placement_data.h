#pragma once
#include "engine/math/vec2.h"
#include "foundation/math/grid_pos.h"
#include "protocol/names.h"

// Where a thing is on the grid of the town or of a room, even while the player is dragging it.
class PlacementData {
public:
    PlacementData() = default;
    PlacementData(bool isOutdoor, ::GridPos gridPos, Blueprint::Direction direction);

    bool IsOutdoor = false;
    ::GridPos GridPos; // the cell of the thing's pivot
    Blueprint::Direction Direction = {};
    Vec2 PlacePos; // where the thing is shown while it is dragged
    // AreaSize and PivotOffset apply to a thing that faces South. They may be shared with the table row.
    Ref<Orvo::GrSize> AreaSize;
    Ref<Orvo::Vector2f> PivotOffset; // from the centre to the pivot
    ::GridPos OriginPos;             // last position that the server has confirmed
    Blueprint::Direction OriginDir = {};
    float OriginHeight = 0;

    void SetIsOutdoor(bool isOutdoor) { IsOutdoor = isOutdoor; }
    void SetGridPos(::GridPos gridPos) { GridPos = gridPos; }
    void SetDirection(Blueprint::Direction direction) { Direction = direction; }
    void SetPlacePos(Vec2 placePos) { PlacePos = placePos; }
    void SetOriginHeight(float height) { OriginHeight = height; }
    void SetOrigin(::GridPos originPos, Blueprint::Direction originDir);
    void SetSizeOffset(Ref<Orvo::GrSize> areaSize, Ref<Orvo::Vector2f> pivotOffset);
    void SetSizeOffset(Ref<Orvo::Vector2f> areaSize, Ref<Orvo::Vector2f> pivotOffset);
    void SetSizeOffset(Ref<Orvo::Vector3f> areaSize, Ref<Orvo::Vector2f> pivotOffset); // ignores Z
    void SetSizeOffset(int areaWidth, int areaHeight, float offsetX, float offsetY);
    void SetGridPosToPlacePos() { PlacePos = GetLogicPos(); }

    GridRect Cells() const;   // the cells that the thing covers
    Vec2 GetLogicPos() const; // the thing's centre
    Vec2 GetRotatedPivotOffset() const;
    Ref<Orvo::GrPos> GetGrPosbyGrid() const; // the grid position, in the form that requests use
};
