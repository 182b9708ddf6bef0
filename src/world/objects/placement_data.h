#pragma once
#include "engine/math/vec2.h"
#include "foundation/math/grid_pos.h"
#include "protocol/names.h"

// Where a thing stands on the grid: in the town, in a room, or as the player drags it.
class PlacementData {
public:
    PlacementData() = default;
    PlacementData(bool isOutdoor, ::GridPos gridPos, Blueprint::Direction direction);

    bool IsOutdoor = false;
    ::GridPos GridPos; // of its pivot
    Blueprint::Direction Direction = {};
    Vec2 PlacePos;              // where it is seen while it is dragged
    Ref<Orvo::GrSize> AreaSize; // these two of a thing that faces South, and shared with the row that they come from
    Ref<Orvo::Vector2f> PivotOffset; // from the middle to the pivot
    ::GridPos OriginPos;             // as the server confirmed it last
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
    void SetSizeOffset(Ref<Orvo::Vector3f> areaSize, Ref<Orvo::Vector2f> pivotOffset); // its Z doesn't count
    void SetSizeOffset(int areaWidth, int areaHeight, float offsetX, float offsetY);
    void SetGridPosToPlacePos() { PlacePos = GetLogicPos(); }

    GridRect Cells() const;   // that it covers
    Vec2 GetLogicPos() const; // the middle
    Vec2 GetRotatedPivotOffset() const;
    Ref<Orvo::GrPos> GetGrPosbyGrid() const; // for requests
};
