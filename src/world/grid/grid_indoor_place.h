#pragma once
#include "core/game/instance_id.h"
#include "world/grid/grid.h"
#include <vector>

// One step of a cell's height that a piece of furniture takes.
struct GridObjectAttribute {
    int16_t placementType; // the Placement of its row
    int32_t occupyIndex;   // counted from the floor, in UnitGridHeight
    InstanceID propId;
};

// A cell of a room. Furniture is stacked on it, or hangs above it at a height of its own (`targetHeight`); which of
// the two, the piece's placement type says.
class GridIndoorPlace final : public Grid {
public:
    static constexpr float MaxGridHeight = 3, UnitGridHeight = 0.5f;
    using Grid::Grid;

    void SetOccupyAttribute(InstanceID propId, float objHeight, float targetHeight, int16_t placementType);
    // Does nothing when the piece is not here.
    void RemoveOccupyAttribute(InstanceID propId, float objHeight, float targetHeight, int16_t placementType);

    bool IsIntersectIndex(float objHeight, float targetHeight) const; // whether a piece hung there would meet another
    int64_t IsIntersectFurniture() const; // the number of the first piece that is in a partition's way; 0: none

    float CurrentHeight() const { return currentHeight; } // of the stack
    const std::vector<GridObjectAttribute>& GridObjAttibute() const { return gridObjAttibute; }

private:
    float currentHeight = 0;
    std::vector<GridObjectAttribute> gridObjAttibute;
};
