/*
 * Keeps track of which height steps of a room cell are taken and how high its stack is. Setting a
 * piece adds an entry for each step and may raise currentHeight; removing it reverses both. The
 * intersection tests read these entries, so a piece must be removed with the height and type it
 * was set with.
 */
#include "world/grid/grid_indoor_place.h"
#include <algorithm>
#include <cmath>

// What the placement types of the furniture table mean for a cell.
static bool HangsFreely(int16_t placementType) { return placementType == 3 || placementType == 6; }
// Type 0 takes up steps like a stacked piece but adds no height, so others can stand at the same
// level.
static bool RaisesStack(int16_t placementType) { return placementType != 0 && !HangsFreely(placementType); }
static bool BlocksPartition(int16_t placementType) { return placementType == 1 || placementType == 2; }

// Returns how many steps of UnitGridHeight a height takes up. Heights are sums of tenths, and a rounding error must not
// add another step.
static int HeightSteps(float height) {
    constexpr float roundingError = 0.001f;
    // A height of 0.6 gives ceil(1.2 - 0.001) = 2 steps, while 1.0000001 still gives 2 instead of
    // 3.
    return int(std::ceil(height / GridIndoorPlace::UnitGridHeight - roundingError));
}

void GridIndoorPlace::SetOccupyAttribute(
    InstanceID propId, float objHeight, float targetHeight, int16_t placementType) {
    // A stacked piece of height 0.7 on a stack of height 1 takes steps 2 and 3.
    int first = HeightSteps(HangsFreely(placementType) ? targetHeight : currentHeight);
    for (int step = first; step < first + HeightSteps(objHeight); ++step)
        gridObjAttibute.push_back({placementType, step, propId});
    if (RaisesStack(placementType)) currentHeight += objHeight;
}

void GridIndoorPlace::RemoveOccupyAttribute(
    InstanceID propId, float objHeight, float /*targetHeight*/, int16_t placementType) {
    bool wasHere = std::erase_if(gridObjAttibute, [&](auto& taken) { return taken.propId == propId; });
    // The limit at 0 absorbs rounding errors from repeated adding and subtracting.
    if (wasHere && RaisesStack(placementType)) currentHeight = std::max(0.f, currentHeight - objHeight);
}

bool GridIndoorPlace::IsIntersectIndex(float objHeight, float targetHeight) const {
    int first = HeightSteps(targetHeight);
    int end = first + HeightSteps(objHeight);
    if (end <= first) return false;
    return std::ranges::any_of(gridObjAttibute, [&](auto& taken) {
        // For a piece that doesn't hang, the height of the whole stack decides, not its own step.
        if (!HangsFreely(taken.placementType)) return targetHeight < currentHeight;
        return first <= taken.occupyIndex && taken.occupyIndex < end;
    });
}

bool GridIndoorPlace::IsIntersectFurniture(const GridIndoorPlace& neighbour) const {
    return std::ranges::any_of(gridObjAttibute, [&](auto& taken) {
        return BlocksPartition(taken.placementType) &&
               std::ranges::count(neighbour.gridObjAttibute, taken.propId, &GridObjectAttribute::propId) > 0;
    });
}
