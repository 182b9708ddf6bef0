/*
 * Searches the cells for places: the nearest cell that passes a test, a way out of an enclosed
 * spot, room for an object, or good positions around a point. It also picks the floor, water or
 * fence piece that fits the neighbours of a cell. The searches only read the cells. Enclosed spots
 * are measured by spreading from cell to cell with ConnectedCells, and room for objects is found
 * by trying IsPlaceable at one position after another.
 */
#include "foundation/math/math_functions.h"
#include "protocol/town.h"
#include "world/grid/grid_system.h"
#include <algorithm>

// The square is enough to compare distances and avoids a root: 3 cells along x and 4 along y give
// 25.
int GridSystem::GetSqrGridDistance(const Grid& a, const Grid& b) {
    int alongX = a.GridX() - b.GridX(), alongY = a.GridY() - b.GridY();
    return alongX * alongX + alongY * alongY;
}

// Calls `fits` only for cells nearer than the best one so far. Of several equally near cells the
// first in the list wins, and the result is null if none fits. The start only supplies coordinates
// and need not be a cell of the grid.
Grid* GridSystem::SearchNearest(bool outdoor, const Grid& start, const Fn<bool(const Grid&)>& fits) {
    Grid* nearest = nullptr;
    for (Grid& cell : TownOrRoom(outdoor).cells)
        if ((!nearest || GetSqrGridDistance(start, cell) < GetSqrGridDistance(start, *nearest)) && fits(cell))
            nearest = &cell;
    return nearest;
}

Grid* GridSystem::SearchLetterDroppableGrid(bool outdoor, int gridX, int gridY) {
    return SearchNearest(outdoor, {gridX, gridY}, [](const Grid& cell) { return cell.IsDroppable(); });
}

Grid* GridSystem::SearchWalkableGrid(bool outdoor, int gridX, int gridY) {
    return SearchNearest(outdoor, {gridX, gridY},
        [=](const Grid& cell) { return cell.IsWalkable() && cell.GridX() != gridX && cell.GridY() != gridY; });
}

// Spreads out breadth first, with `cells` as both result and queue, so the result is ordered by
// the number of steps from `from`. That first cell is included without being tested. `most` must
// be at least 1; a result of that size means that there may be more cells.
std::vector<GridPos> GridSystem::ConnectedCells(GridPos from, size_t most, const Fn<bool(GridPos)>& isOpen) {
    std::vector<GridPos> cells{from};
    // Uses an index because push_back can move the elements and would invalidate iterators.
    for (size_t i = 0; i < cells.size(); ++i)
        for (auto [x, y] : {std::pair{1, 0}, {-1, 0}, {0, 1}, {0, -1}}) {
            GridPos next{cells[i].gridX + x, cells[i].gridY + y};
            if (cells.size() == most) return cells;
            if (isOpen(next) && !std::ranges::count(cells, next)) cells.push_back(next);
        }
    return cells;
}

// Looks for a walkable cell in a larger connected space than the one around `from`. The result is
// empty both if `from` is already in open land and if no such cell is found.
std::optional<GridPos> GridSystem::FindWayOut(bool outdoor, GridPos from) const {
    constexpr size_t openLand = 100, farthest = 400; // cells
    auto isWalkable = [&](GridPos pos) { return IsWalkable(outdoor, pos.gridX, pos.gridY); };
    auto isLand = [&](GridPos pos) {
        return GetGridOrDefault(outdoor, pos.gridX, pos.gridY).TestGridAttribute(GridAttributes::Walkable);
    };
    const size_t room = ConnectedCells(from, openLand, isWalkable).size();
    if (room == openLand) return {};
    // Spreads over land regardless of occupants and thus passes through obstacles, nearest cells
    // first. If the enclosed space has 6 cells, its own cells also count 6 and are rejected; the
    // first walkable cell that connects to at least 7 is returned.
    for (GridPos pos : ConnectedCells(from, farthest, isLand))
        if (isWalkable(pos) && ConnectedCells(pos, openLand, isWalkable).size() > room) return pos;
    return {};
}

// Returns the first position where an object of that size fits. Searches column by column from `start` to the edge of
// the grid, in steps of `step` along both axes.
static std::optional<GridPos> FirstFit(const GridSystem& grids, GridPos start, int step, int width, int height) {
    auto size = New<Orvo::GrSize>();
    size->Width = int16_t(width);
    size->Height = int16_t(height);
    // The rectangle is computed once around 0, 0 and then shifted by x and y for each position.
    const GridRect shape = MathFunctions::GetGridRectBySize(0, 0, Blueprint::Direction::South, size, Vec2{});
    const GridRect area = grids.GetCells(/*outdoor=*/true);
    auto goesOn = [=](int at, int first, int last) { return step > 0 ? at <= last : at > first; };
    for (int x = start.gridX; goesOn(x, area.xMin, area.xMax); x += step)
        for (int y = start.gridY; goesOn(y, area.yMin, area.yMax); y += step)
            if (grids.IsPlaceable(/*outdoor=*/true, {x + shape.xMin, x + shape.xMax, y + shape.yMin, y + shape.yMax}))
                return GridPos(x, y);
    return {};
}

bool GridSystem::FindEmptyOutdoorGrid(int width, int height) const {
    return FirstFit(*this, {town.area.xMin, town.area.yMin}, +1, width, height).has_value();
}

// Tries the positions ahead on both axes first, then those behind on both. If neither search
// succeeds it returns startPos, so the result alone does not prove that the object fits there.
GridPos GridSystem::GetRecommendPos(GridPos startPos, int width, int height) const {
    if (auto ahead = FirstFit(*this, startPos, +1, width, height)) return *ahead;
    return FirstFit(*this, startPos, -1, width, height).value_or(startPos);
}

// Scores the free cells in a square around gridPos by adding up penalties. With gridPos 10, 10,
// radius 5 and optimalDist 3, the cell 10, 13 is at the optimal distance and adds 0, its row adds
// 8 * 0.2 = 1.6, and one obstacle beside it adds 0.1, which makes 1.7.
std::vector<GridSystem::ScoredCell> GridSystem::GenerateEmptinessHeatMapForCharacter(
    bool isOutdoor, Vec2 gridPos, int radius, int optimalDist) const {
    constexpr float perRow = 0.2f, perObstacleBeside = 0.1f;
    const GridRect window{
        int(gridPos.x) - radius, int(gridPos.x) + radius, int(gridPos.y) - radius, int(gridPos.y) + radius};
    // Cells outside the window or the grid do not count as obstacles, so a cell at the border gets
    // no penalty for them.
    auto isObstacle = [&](int x, int y) {
        if (!window.IsInRect({x, x, y, y}) || !IsInArea(isOutdoor, x, y)) return false;
        Grid cell = GetGridOrDefault(isOutdoor, x, y);
        return !cell.TestGridAttribute(GridAttributes::Walkable | GridAttributes::Movable) || cell.HasOccupant();
    };

    std::vector<ScoredCell> heatMap;
    for (int y = window.yMin; y <= window.yMax; ++y)
        for (int x = window.xMin; x <= window.xMax; ++x) {
            // The test of the area is needed here as well, because isObstacle returns false
            // outside it.
            if (!IsInArea(isOutdoor, x, y) || isObstacle(x, y)) continue;
            float offOptimum = std::abs(Length(Vec2{float(x), float(y)} - gridPos) - float(optimalDist));
            float row = float(y) - (gridPos.y - float(radius));
            int beside = isObstacle(x - 1, y) + isObstacle(x + 1, y) + isObstacle(x, y - 1) + isObstacle(x, y + 1);
            heatMap.push_back({{x, y}, offOptimum + row * perRow + float(beside) * perObstacleBeside});
        }
    return heatMap;
}

// `pos` is the corner with the lowest coordinates. For a size of 2 at 4, 4 the sides are tested at
// 3, 4 and 6, 4 and at 4, 3 and 4, 6.
GridFloorAttr GridSystem::FloorPiece(bool outdoor, GridPos pos, int areaSize, GridOccupants kind) const {
    auto hasPiece = [&](int x, int y) { return GetGridOrDefault(outdoor, x, y).TestOccupant(kind); };
    return GridFloor::FloorAttrList[GridFloor::NeighbourBits(pos.gridX, pos.gridY, areaSize, hasPiece)];
}

GridFloorAttr GridSystem::CheckNearFloorGrid(bool outdoor, int gridX, int gridY, int areaSize) const {
    return FloorPiece(outdoor, {gridX, gridY}, areaSize, GridOccupants::FloorTile);
}

GridFloorAttr GridSystem::CheckNearWaterGrid(bool outdoor, int gridX, int gridY, int areaSize) const {
    return FloorPiece(outdoor, {gridX, gridY}, areaSize, GridOccupants::WaterWay);
}

GridFenceAttr GridSystem::CheckNearFenceGrid(bool outdoor, int gridX, int gridY) const {
    auto hasPiece = [&](int x, int y) { return GetGridOrDefault(outdoor, x, y).TestOccupant(GridOccupants::Fence); };
    return GridFence::FenceAttrList[GridFence::NeighbourBits(gridX, gridY, hasPiece)];
}
