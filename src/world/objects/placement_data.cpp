/*
 * Holds a thing's cell, direction and size, and derives the covered cells and the centre from
 * them. Size and pivot offset are stored unrotated, and the direction is applied when a result is
 * requested, so turning the thing needs no other update.
 */
#include "world/objects/placement_data.h"
#include "foundation/math/math_functions.h"
#include "foundation/math/protocol_extensions.h"
#include "protocol/town.h"

PlacementData::PlacementData(bool isOutdoor, ::GridPos gridPos, Blueprint::Direction direction)
    : IsOutdoor(isOutdoor), GridPos(gridPos), Direction(direction), OriginPos(gridPos), OriginDir(direction) {}

void PlacementData::SetOrigin(::GridPos originPos, Blueprint::Direction originDir) {
    OriginPos = originPos;
    OriginDir = originDir;
}

void PlacementData::SetSizeOffset(Ref<Orvo::GrSize> areaSize, Ref<Orvo::Vector2f> pivotOffset) {
    // Keeps the caller's objects instead of copying them, so a later change to their contents
    // would show here too.
    AreaSize = areaSize;
    PivotOffset = pivotOffset;
}

void PlacementData::SetSizeOffset(Ref<Orvo::Vector2f> areaSize, Ref<Orvo::Vector2f> pivotOffset) {
    // The conversion drops the fraction: a width of 2.9 becomes 2.
    SetSizeOffset(int(areaSize->X), int(areaSize->Y), pivotOffset->X, pivotOffset->Y);
}

void PlacementData::SetSizeOffset(Ref<Orvo::Vector3f> areaSize, Ref<Orvo::Vector2f> pivotOffset) {
    SetSizeOffset(int(areaSize->X), int(areaSize->Y), pivotOffset->X, pivotOffset->Y);
}

void PlacementData::SetSizeOffset(int areaWidth, int areaHeight, float offsetX, float offsetY) {
    // A new object is needed, because writing into the old one could change a shared size.
    AreaSize = New<Orvo::GrSize>();
    AreaSize->Width = int16_t(areaWidth);
    AreaSize->Height = int16_t(areaHeight);
    PivotOffset = ToProtocolVector2({offsetX, offsetY});
}

static Vec2 OffsetOrZero(Ref<Orvo::Vector2f> pivotOffset) {
    return pivotOffset ? ToEngineVector2(pivotOffset) : Vec2();
}

GridRect PlacementData::Cells() const {
    return MathFunctions::GetGridRectBySize(
        GridPos.gridX, GridPos.gridY, Direction, AreaSize, OffsetOrZero(PivotOffset));
}

Vec2 PlacementData::GetRotatedPivotOffset() const {
    return MathFunctions::RotateOffset(Direction, OffsetOrZero(PivotOffset));
}

Vec2 PlacementData::GetLogicPos() const {
    // The offset leads from the centre to the pivot, so it is subtracted: a pivot at (10, 5) with
    // a rotated offset of (0.5, 0) gives the centre (9.5, 5).
    return MathFunctions::GetLogicPosByGridPos(GridPos) - GetRotatedPivotOffset();
}

Ref<Orvo::GrPos> PlacementData::GetGrPosbyGrid() const { return ToProtocolPos(GridPos); }
