// Components for the floor and the walls of a room. Both are on the root of its template:
//   @IndoorGrids cells=#####*4,..#.. offset=2,2  @IndoorEdges walls=North,East,West blocked=South
//   grids.LoadIndoor(floor->Data(), floor->offset, edges->Data(), edges->Offset());
#pragma once
#include "engine/object/cell_rows.h"
#include "engine/object/component.h"
#include "foundation/math/grid_pos.h"
#include "protocol/names.h"

// The cells where a room has a floor. The first row has the smallest z.
class IndoorGrids final : public Component {
public:
    CellRows cells;
    Vec2 offset; // index = cell + offset

    Ref<CData::GridByteData> Data() const; // a byte for each cell; 1: it has a floor
    Vec2 GridPosToIndexPos(int gridX, int gridY) const { return Vec2{float(gridX), float(gridY)} + offset; }
    Vec3 IndexPosToPhysicPos(int x, int y) const { return {float(x) - offset.x, 0, float(y) - offset.y}; }
    static Vec3 GridPosToPhysicPos(int gridX, int gridY) { return {float(gridX), 0, float(gridY)}; }
    static GridPos PhysicToGridPos(Vec3 position) { return GridPos(Vec2{position.x, position.z}); }
};

// Which sides of the floor cells are closed. Uses the cells of the IndoorGrids on the same object. Things can hang on a
// wall, but not on a side that is only blocked.
class IndoorEdges final : public Component {
public:
    using Direction = Blueprint::Direction;
    NESTED_ENUM(EdgeAttr, None, Wall, Blocked);
    static constexpr Direction Sides[] = {Direction::East, Direction::West, Direction::South, Direction::North};

    std::vector<Direction> walls, blocked; // sides where the floor's edge is a wall, or is only blocked
    struct Edge {
        int gridX = 0, gridY = 0;
        Direction side = Direction::South;
        EdgeAttr attr = EdgeAttr::None;
    };
    std::vector<Edge> edges; // exceptions, such as beside the door: edges=[0,2,East,Blocked]

    Ref<CData::GridByteData> Data() const; // a byte for each cell: two bits for each side, Sides[0] in the lowest ones
    Vec2 Offset() const { return Get<IndoorGrids>()->offset; }

    static uint8_t GetDirectionMask(Direction direction); // 0: the direction isn't one of the Sides
    static EdgeAttr GetAttribute(uint8_t value, Direction direction);
    static uint8_t SetAttribute(uint8_t value, Direction direction, EdgeAttr attr);
};
