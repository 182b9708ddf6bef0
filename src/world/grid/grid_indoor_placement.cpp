/*
 * Decides where furniture and partitions may go in a room, and records placed furniture in the
 * cells it covers. A check walks the piece's rectangle through AllAreFloorAnd, which looks up the
 * cells and stops at the first that doesn't fit. SetIndoorPlaceGridAttr doesn't check anything
 * itself, so a check has to come before it. The entries it adds are what later checks read, until
 * RemoveIndoorPlaceGridAttr takes them out.
 */
#include "world/grid/grid_system.h"
#include <climits>

namespace {
// Values of Placement in the furniture table.
enum PlacementType : int16_t { Carpet = 0, Table = 2, OnWall = 3, OnCeiling = 6 };
}

static bool IsRoomFloor(const GridIndoorPlace* cell) {
    // One of the two attributes is enough.
    return cell && cell->TestGridAttribute(GridAttributes::Walkable | GridAttributes::Movable);
}

static bool HasWall(const Grid& cell, Blueprint::Direction side) {
    return cell.TestEdgeAttribute(side, EdgeAttributes::WallMountable);
}

static bool HasAnyWall(const Grid& cell) {
    using enum Blueprint::Direction;
    return HasWall(cell, South) || HasWall(cell, East) || HasWall(cell, North) || HasWall(cell, West);
}

// The bounds are inclusive. Since the walk stops at the first failure, variables captured by
// `fits` keep the state of the cell that failed it.
template<class F> static bool AllAreFloorAnd(GridSystem& grids, GridRect rect, F fits) {
    for (int y = rect.yMin; y <= rect.yMax; ++y)
        for (int x = rect.xMin; x <= rect.xMax; ++x) {
            GridIndoorPlace* cell = grids.GetPlaceGridByGridPos(x, y);
            if (!IsRoomFloor(cell) || !fits(*cell)) return false;
        }
    return true;
}

// The pointer leads into indoorPlaceGrids and is invalid once that container reallocates.
// Positions outside the room give null.
GridIndoorPlace* GridSystem::GetPlaceGridByGridPos(int gridX, int gridY) {
    int index = GridPosToIndex(/*outdoor=*/false, gridX, gridY);
    return index < 0 ? nullptr : &indoorPlaceGrids[size_t(index)];
}

// Positions outside the room are left out, so there can be fewer cells than the rectangle has.
std::vector<GridIndoorPlace*> GridSystem::FindIncludeGrids(GridRect rect) {
    std::vector<GridIndoorPlace*> cells;
    for (int y = rect.yMin; y <= rect.yMax; ++y)
        for (int x = rect.xMin; x <= rect.xMax; ++x)
            if (auto* cell = GetPlaceGridByGridPos(x, y)) cells.push_back(cell);
    return cells;
}

void GridSystem::SetIndoorPlaceGridAttr(
    InstanceID propId, GridRect placeRect, float objHeight, float targetHeight, int16_t placementType) {
    for (auto* cell : FindIncludeGrids(placeRect))
        cell->SetOccupyAttribute(propId, objHeight, targetHeight, placementType);
}

void GridSystem::RemoveIndoorPlaceGridAttr(
    InstanceID propId, GridRect placeRect, float objHeight, float targetHeight, int16_t placementType) {
    for (auto* cell : FindIncludeGrids(placeRect))
        cell->RemoveOccupyAttribute(propId, objHeight, targetHeight, placementType);
}

// PartitionV lies on the cell's side towards lower x, PartitionR on the side towards higher y. On
// the outline of the rectangle they don't matter: for x 2 to 4, a PartitionV at 2 is fine, but at
// 3 it cuts the piece.
static bool PartitionRunsThrough(GridRect rect, const Grid& cell) {
    return (cell.GridX() != rect.xMin && cell.TestOccupant(GridOccupants::PartitionV)) ||
           (cell.GridY() != rect.yMax && cell.TestOccupant(GridOccupants::PartitionR));
}

bool GridSystem::IsPlaceableIndoor(GridRect placeRect, float objHeight, float& checkHeight) {
    const bool isSmall = placeRect.sizeX() == 1 && placeRect.sizeY() == 1;
    float standsAt = 0;
    bool fits = AllAreFloorAnd(*this, placeRect, [&](const GridIndoorPlace& cell) {
        // On a stack of height 1, a piece of height 2 just fits under the limit of 3.
        if (cell.CurrentHeight() + objHeight > GridIndoorPlace::MaxGridHeight) return false;
        if (PartitionRunsThrough(placeRect, cell)) return false;
        for (auto& there : cell.GridObjAttibute()) {
            bool hangs = there.placementType == OnWall || there.placementType == OnCeiling;
            // Carpets are never in the way, and hanging pieces are only if they reach into the
            // steps above the stack that the new piece needs.
            if (there.placementType == Carpet || (hangs && !cell.IsIntersectIndex(objHeight, cell.CurrentHeight())))
                continue;
            // Only a piece of one cell can stand on a table; anything else on the floor refuses
            // it.
            if (there.placementType != Table || !isSmall) return false;
            standsAt = cell.CurrentHeight();
        }
        return true;
    });
    // A table may have set standsAt before another entry refused the cell, so the height is reset
    // on failure.
    checkHeight = fits ? standsAt : 0;
    return fits;
}

// Other furniture doesn't matter, since a carpet lies under it.
bool GridSystem::IsPlaceableIndoorCarpet(GridRect placeRect) {
    return AllAreFloorAnd(*this, placeRect, [](const GridIndoorPlace& cell) {
        return std::ranges::count(cell.GridObjAttibute(), Carpet, &GridObjectAttribute::placementType) == 0;
    });
}

bool GridSystem::IsPlaceableIndoorHangable(
    GridRect placeRect, float objHeight, float targetHeight, float& checkHeight) {
    bool collides = false;
    bool fits = AllAreFloorAnd(*this, placeRect, [&](const GridIndoorPlace& cell) {
        collides = cell.IsIntersectIndex(objHeight, targetHeight);
        return !collides;
    });
    // After a collision the caller still gets the wanted height; 0 means that a cell wasn't part
    // of the floor.
    checkHeight = fits || collides ? targetHeight : 0;
    return fits;
}

bool GridSystem::isEdgeGird(int gridX, int gridY) {
    auto* cell = GetPlaceGridByGridPos(gridX, gridY);
    return cell && HasAnyWall(*cell);
}

GridIndoorPlace* GridSystem::GetIndoorClosestEdge(int gridX, int gridY, Direction currentDir, Direction& targetDir) {
    if (indoorPlaceGrids.empty()) return nullptr;
    // Cells without a wall count as infinitely far. If no cell has a wall, the first cell is
    // returned and targetDir stays unchanged.
    auto nearest = std::ranges::min_element(indoorPlaceGrids, {}, [start = Grid(gridX, gridY)](auto& cell) {
        return HasAnyWall(cell) ? GetSqrGridDistance(start, cell) : INT_MAX;
    });

    using enum Direction;
    struct {
        Direction wall, facing;
    } constexpr walls[] = {{South, North}, {North, South}, {East, West}, {West, East}};
    bool found = false;
    for (auto [wall, facing] : walls) {
        if (!HasWall(*nearest, wall)) continue;
        // A piece faces away from its wall. In a corner with walls to the south and west,
        // currentDir East is kept, while currentDir South gives North, the first match in the
        // table.
        if (!found || facing == currentDir) targetDir = facing;
        found = true;
    }
    return &*nearest;
}

bool GridSystem::IsIndoorPartitionGrid(int gridX, int gridY, Direction currentDir) {
    auto* cell = GetPlaceGridByGridPos(gridX, gridY);
    if (!cell || (currentDir == Direction::East && HasWall(*cell, Direction::East))) return false;
    // East looks at the neighbour with lower x, South at the one with higher y. For other
    // directions, or at the edge of the room, there is no neighbour and nothing can be in the way.
    GridIndoorPlace* across = nullptr;
    if (currentDir == Direction::East) across = GetPlaceGridByGridPos(gridX - 1, gridY);
    if (currentDir == Direction::South) across = GetPlaceGridByGridPos(gridX, gridY + 1);
    return !across || !cell->IsIntersectFurniture(*across);
}
