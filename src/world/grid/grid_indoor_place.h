#pragma once
#include "core/game/instance_id.h"
#include "world/grid/grid.h"
#include <vector>

// A height step of a cell, occupied by a piece of furniture.
struct GridObjectAttribute {
    int16_t placementType; // the Placement in the furniture's table row
    int32_t occupyIndex;   // steps of UnitGridHeight from the floor
    InstanceID propId;
};

// A cell of a room. Depending on its placement type, a piece of furniture is stacked on the cell, or hangs above it at
// its own height (`targetHeight`).
class GridIndoorPlace final : public Grid {
public:
    static constexpr float MaxGridHeight = 3, UnitGridHeight = 0.5f;
    using Grid::Grid;

    void SetOccupyAttribute(InstanceID propId, float objHeight, float targetHeight, int16_t placementType);
    // Does nothing if that piece of furniture isn't on this cell.
    void RemoveOccupyAttribute(InstanceID propId, float objHeight, float targetHeight, int16_t placementType);

    // Returns whether a piece of furniture at that height would overlap another.
    bool IsIntersectIndex(float objHeight, float targetHeight) const;
    // Returns whether a piece of furniture covers both cells, so that no partition fits between them.
    bool IsIntersectFurniture(const GridIndoorPlace& neighbour) const;

    float CurrentHeight() const { return currentHeight; } // height of the furniture stacked on the cell
    const std::vector<GridObjectAttribute>& GridObjAttibute() const { return gridObjAttibute; }

private:
    float currentHeight = 0;
    std::vector<GridObjectAttribute> gridObjAttibute;
};
