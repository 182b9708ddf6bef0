/*
 * Checks single cells without a map or scene: what stops a walk, what the sides of a cell record,
 * how furniture piles up, and which shape a floor or fence piece takes from its neighbours. An
 * indoor cell keeps a list of records, each with an id, a height, the level where it starts and a
 * type, and answers questions about free space from them.
 */
#include "foundation/math/grid_pos.h"
#include "world/grid/grid_indoor_place.h"
#include "world/grid/grid_pieces.h"
#include <algorithm>
#include <gtest/gtest.h>

namespace GridCellTests {
using enum Blueprint::Direction;
constexpr InstanceID table{IdentifierType::Furniture, 1}, vase{IdentifierType::Furniture, 2};
constexpr int16_t rug = 0, standing = 1, hanging = 3;

TEST(GridCellTest, OnlyObstaclesStopAWalk) {
    Grid cell(0, 0, GridAttributes::MatGrass | GridAttributes::Walkable);
    EXPECT_EQ(cell.MatrialAttribute(), GridAttributes::MatGrass);
    cell.SetOccupant(GridOccupants::WaterWay | GridOccupants::PathObstacle_2);
    EXPECT_FALSE(cell.IsWalkable());
    // PathObstacle covers the bits of PathObstacle_2, so this clears it. WaterWay stays and
    // doesn't stop a walk.
    cell.UnsetOccupant(GridOccupants::PathObstacle);
    EXPECT_TRUE(cell.IsWalkable() && cell.HasOccupant());
    EXPECT_FALSE(Grid(0, 0).IsWalkable());
}

TEST(GridCellTest, EachSideOfACellHasItsOwnAttributes) {
    Grid cell(0, 0);
    cell.SetEdgeAttribute(East, EdgeAttributes::Blocked | EdgeAttributes::WallMountable);
    cell.SetEdgeAttribute(North, EdgeAttributes::WallMountable);
    EXPECT_TRUE(cell.TestEdgeAttribute(East, EdgeAttributes::Blocked));
    EXPECT_TRUE(cell.TestEdgeAttribute(North, EdgeAttributes::WallMountable));
    EXPECT_FALSE(cell.TestEdgeAttribute(North, EdgeAttributes::Blocked));
    EXPECT_FALSE(cell.TestEdgeAttribute(West, EdgeAttributes::Blocked | EdgeAttributes::WallMountable));
}

TEST(GridCellTest, FurnitureIsStacked) {
    GridIndoorPlace cell(0, 0), neighbour(1, 0);
    for (auto* covered : {&cell, &neighbour}) {
        covered->SetOccupyAttribute({IdentifierType::Furniture, 9}, 0.1f, 0, rug);
        covered->SetOccupyAttribute(table, 1, 0, standing);
    }
    // The table ends at 1 and the vase on it at 1.3, as the rug adds no height. So a thing 0.5
    // tall collides at 1.2 but fits at 1.5.
    cell.SetOccupyAttribute(vase, 0.3f, 0, standing);
    EXPECT_EQ(cell.GridObjAttibute().back().occupyIndex, 2);
    EXPECT_TRUE(cell.IsIntersectFurniture(neighbour));
    EXPECT_TRUE(cell.IsIntersectIndex(0.5f, 1.2f));
    EXPECT_FALSE(cell.IsIntersectIndex(0.5f, 1.5f));
    // The second removal finds no such record and must change nothing.
    for (int twice = 0; twice < 2; ++twice) cell.RemoveOccupyAttribute(table, 1, 0, standing);
    EXPECT_FLOAT_EQ(cell.CurrentHeight(), 0.3f);
    EXPECT_FALSE(cell.IsIntersectFurniture(neighbour)) << "a partition can cross a rug";
    cell.SetOccupyAttribute(table, 1, 0, standing);
    EXPECT_TRUE(cell.IsIntersectFurniture(neighbour)) << "even if the vase was recorded first";
}

TEST(GridCellTest, HangingThingsOccupyOnlyTheirOwnHeight) {
    GridIndoorPlace cell(0, 0);
    cell.SetOccupyAttribute(vase, 0.5f, 2, hanging);
    EXPECT_EQ(cell.CurrentHeight(), 0);
    // The vase takes 2 to 2.5. Ranges that merely touch it, such as 1.5 to 2, are free, and so is
    // one without height.
    EXPECT_TRUE(cell.IsIntersectIndex(1, 1.5f));
    EXPECT_FALSE(cell.IsIntersectIndex(0.5f, 1.5f) || cell.IsIntersectIndex(0.5f, 2.5f) || cell.IsIntersectIndex(0, 2));
    EXPECT_FALSE(cell.IsIntersectFurniture(cell));
}

TEST(GridCellTest, TheShapeOfAPieceFitsItsNeighbours) {
    auto at = [](std::vector<GridPos> cells) {
        return [cells](int x, int y) { return std::ranges::count(cells, GridPos(x, y)) > 0; };
    };
    EXPECT_EQ(GridFloor::NeighbourBits(0, 0, 1, at({{1, 1}, {-1, -1}})), 0u) << "corners alone don't count";
    // A corner counts if a straight neighbour next to it is filled: (1,-1) goes with (0,-1), while
    // (-1,1) has neither (-1,0) nor (0,1). That leaves two bits.
    EXPECT_EQ(GridFloor::NeighbourBits(0, 0, 1, at({{0, -1}, {1, -1}, {-1, 1}})), 3u);
    // A piece of size 2 covers 0 to 1, so its neighbours lie at -1 and at 2. The three cells give
    // 8 + 16 + 32.
    EXPECT_EQ(GridFloor::NeighbourBits(0, 0, 2, at({{2, 0}, {2, 2}, {-1, 0}})), 56u);
    EXPECT_EQ(GridFloor::FloorAttrList[GridFloor::NeighbourBits(0, 0, 1, [](int, int) { return true; })],
        GridFloorAttr(14, North));
    EXPECT_EQ(GridFence::FenceAttrList[GridFence::NeighbourBits(0, 0, at({{0, -1}, {0, 1}}))], GridFenceAttr(2, West));
}
}
