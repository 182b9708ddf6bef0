/*
 * Turns the drawn floor of a room and its lists of closed sides into byte grids of the same size,
 * which LoadIndoor takes. An edge byte holds two bits for each of four sides, and the static
 * functions read and write those bits. The general rules for sides are applied first and single
 * exceptions last.
 */
#include "world/grid/indoor_grids.h"
#include "engine/object/component_type.h"
#include "foundation/math/math_functions.h"
#include "protocol/town.h"
#include <algorithm>
#include <bit>

FIELDS(IndoorEdges::Edge, gridX, gridY, side, attr)
COMPONENT(IndoorGrids, Component, (cells, offset))
COMPONENT(IndoorEdges, Component, (walls, blocked, edges))

Ref<CData::GridByteData> IndoorGrids::Data() const {
    auto data = New<CData::GridByteData>();
    data->Initialize(cells.Width(), cells.Height());
    for (int y = 0; y < cells.Height(); ++y)
        for (int x = 0; x < cells.Width(); ++x) data->Set(x, y, cells.IsSet(x, y));
    return data;
}

Ref<CData::GridByteData> IndoorEdges::Data() const {
    auto floor = Get<IndoorGrids>();
    const CellRows& cells = floor->cells;
    auto data = New<CData::GridByteData>();
    data->Initialize(cells.Width(), cells.Height());
    auto set = [&](int x, int y, Direction side, EdgeAttr attr) {
        data->Set(x, y, SetAttribute(data->Get(x, y), side, attr));
    };
    auto closeWhereFloorEnds = [&](Direction side, EdgeAttr attr) {
        GridPos step(MathFunctions::GetGridOffsetFromDirection(side));
        // Only floor cells get a closed side, and only where the next cell has no floor. That cell
        // can lie outside the drawing, so IsSet is also asked about positions beyond its borders.
        for (int y = 0; y < cells.Height(); ++y)
            for (int x = 0; x < cells.Width(); ++x)
                if (cells.IsSet(x, y) && !cells.IsSet(x + step.gridX, y + step.gridY)) set(x, y, side, attr);
    };
    // Later steps overwrite earlier ones: a side listed in both becomes Blocked, and an entry in
    // edges replaces either, even with None to open the side.
    for (Direction side : walls) closeWhereFloorEnds(side, EdgeAttr::Wall);
    for (Direction side : blocked) closeWhereFloorEnds(side, EdgeAttr::Blocked);
    for (const Edge& edge : edges) {
        // Edges are given as cell positions, not indexes: with offset 2,2, the edge at 0,2 belongs
        // to index 2,4.
        GridPos index(floor->GridPosToIndexPos(edge.gridX, edge.gridY));
        set(index.gridX, index.gridY, edge.side, edge.attr);
    }
    return data;
}

uint8_t IndoorEdges::GetDirectionMask(Direction direction) {
    auto side = std::ranges::find(Sides, direction);
    // The second side, West, gets 0b11 << 2 = 0b1100.
    return side == std::end(Sides) ? 0 : uint8_t(0b11 << 2 * (side - Sides));
}

IndoorEdges::EdgeAttr IndoorEdges::GetAttribute(uint8_t value, Direction direction) {
    uint8_t mask = GetDirectionMask(direction);
    auto attr = EdgeAttr((value & mask) >> std::countr_zero(mask));
    // Two bits can also hold a value that is neither Wall nor Blocked; it counts as an open side.
    return attr == EdgeAttr::Wall || attr == EdgeAttr::Blocked ? attr : EdgeAttr::None;
}

uint8_t IndoorEdges::SetAttribute(uint8_t value, Direction direction, EdgeAttr attr) {
    uint8_t mask = GetDirectionMask(direction);
    // Clears the side's old bits before adding the new ones, and leaves the other three sides
    // alone. For a direction outside Sides the mask is 0, so the value comes back unchanged.
    return uint8_t((value & ~mask) | (int(attr) << std::countr_zero(mask) & mask));
}
