#pragma once
#include "foundation/flags.h"
#include "protocol/names.h"

// The kind of ground in a cell, and what is allowed there. In the town, this comes from the map's files.
enum class GridAttributes : uint32_t {
    None = 0,
    MatGround = 1,
    MatSand = 4,
    MatGrass = 8,
    MatRiver = 16,
    MatSea = 32,
    MatConcreate = 64,
    MatMask = MatGround | MatSand | MatGrass | MatRiver | MatSea | MatConcreate,
    Walkable = 1024,
    Movable = 2048,
    Estate = 0x400000,
    Estate2 = 0x800000,
    Droppable = 0x2000000,
};
FLAG_OPERATORS(GridAttributes)

// What currently stands on a cell.
enum class GridOccupants : uint32_t {
    None = 0,
    Site = 1,
    Farm = 4,
    Ranch = 8,
    Building = 16,
    Prop = 32,
    Tree = 64,
    Rock = 128,
    Relic = 256,
    Letter = 1024,
    FloorTile = 2048,
    Fence = 4096,
    PartitionV = 8192,
    PartitionR = 16384,
    Block = 32768,
    WaterWay = 65536,
    Reserved = 0x20000, // something was placed there, but the server hasn't responded yet
    PathObstacle_0 = 0x100000,
    PathObstacle_1 = 0x200000,
    PathObstacle_2 = 0x400000,
    PathObstacle_3 = 0x800000,
    PathObstacle = PathObstacle_0 | PathObstacle_1 | PathObstacle_2 | PathObstacle_3,
    Npc = 0x40000000,
};
FLAG_OPERATORS(GridOccupants)

// The properties of a side of a cell.
enum class EdgeAttributes : uint32_t { None = 0, Blocked = 1, WallMountable = 2 };
FLAG_OPERATORS(EdgeAttributes)

// A cell of the town or of a room. GridSystem stores the cells by value. The Test functions return true if any of the
// given bits is set. `dir` can combine several sides.
class Grid {
public:
    static constexpr int ShiftForBlocked = 0, ShiftForWallMountable = 4; // position of the sides' bits in edgeAttr

    Grid(int gridX, int gridY, GridAttributes attr = GridAttributes::None)
        : x(int16_t(gridX)), y(int16_t(gridY)), gridAttr(attr) {}
    int GridX() const { return x; }
    int GridY() const { return y; }

    GridAttributes MatrialAttribute() const { return gridAttr & GridAttributes::MatMask; }
    void SetGridAttribute(GridAttributes attr) { gridAttr |= attr; } // adds attributes; they are never removed
    bool TestGridAttribute(GridAttributes attr) const { return HasAny(gridAttr, attr); }

    void SetEdgeAttribute(Blueprint::Direction dir, EdgeAttributes attr) { edgeAttr |= EdgeBits(dir, attr); }
    bool TestEdgeAttribute(Blueprint::Direction dir, EdgeAttributes attr) const {
        return HasAny(edgeAttr, EdgeBits(dir, attr));
    }

    GridOccupants Occupants() const { return occupant; }
    bool HasOccupant() const { return occupant != GridOccupants::None; }
    void SetOccupant(GridOccupants occu) { occupant |= occu; }
    void UnsetOccupant(GridOccupants occu) { occupant &= ~occu; }
    bool TestOccupant(GridOccupants occu) const { return HasAny(occupant, occu); }

    bool IsDroppable() const { // whether a letter or a gift can be left there now
        return TestGridAttribute(GridAttributes::Droppable) && IsWalkable() && !HasOccupant();
    }
    bool IsWalkable() const {
        return TestGridAttribute(GridAttributes::Walkable) && !TestOccupant(GridOccupants::PathObstacle);
    }

private:
    static uint32_t EdgeBits(Blueprint::Direction dir, EdgeAttributes attr) {
        uint32_t bits = 0;
        if (HasAny(attr, EdgeAttributes::Blocked)) bits |= uint32_t(dir) << ShiftForBlocked;
        if (HasAny(attr, EdgeAttributes::WallMountable)) bits |= uint32_t(dir) << ShiftForWallMountable;
        return bits;
    }

    int16_t x, y;
    GridAttributes gridAttr;
    uint32_t edgeAttr = 0;
    GridOccupants occupant = GridOccupants::None;
};
