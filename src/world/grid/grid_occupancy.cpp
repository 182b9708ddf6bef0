/*
 * Records what occupies the cells of the town and of rooms, and answers whether cells can be
 * walked on or built on. Rectangles go straight to the cells and, outdoors, to the image of
 * occupied cells. Footprints of objects first turn their local points into world positions, then
 * mark cells, refresh the path graph over the touched area and move avatars away. The image only
 * exists between OpenOccupantTexture and CloseOccupantTexture; changes to it wait behind a dirty
 * flag until UpdateOccupantTexture applies them.
 */
#include "characters/movement/spawn_points.h"
#include "characters/presence/avatar_manager.h"
#include "core/game/game_manager.h"
#include "core/resources/layer_def.h"
#include "engine/physics/physics.h"
#include "foundation/math/math_functions.h"
#include "protocol/town.h"
#include "state/data_manager.h"
#include "world/graph/t_grid_graph.h"
#include "world/grid/grid_system.h"
#include "world/grid/prop_grids.h"

static GridRect RectAround(int gridX, int gridY, Blueprint::Direction direction, Ref<Orvo::GrSize> area) {
    return MathFunctions::GetGridRectBySize(gridX, gridY, direction, area, Vec2{});
}

static void SetCellTaken(Grid& cell, GridOccupants occupant, bool taken) {
    if (taken)
        cell.SetOccupant(occupant);
    else
        cell.UnsetOccupant(occupant);
}

// ---- rectangles

void GridSystem::SetOccupied(bool outdoor, GridRect rect, GridOccupants occupant) {
    Mark(outdoor, rect, occupant, /*taken=*/true);
}

void GridSystem::UnsetOccupied(bool outdoor, GridRect rect, GridOccupants occupant) {
    Mark(outdoor, rect, occupant, /*taken=*/false);
}

void GridSystem::SetOccupied(const PlacementData& placement, GridOccupants occupant) {
    SetOccupied(placement.IsOutdoor, placement.Cells(), occupant);
}

void GridSystem::UnsetOccupied(const PlacementData& placement, GridOccupants occupant) {
    UnsetOccupied(placement.IsOutdoor, placement.Cells(), occupant);
}

// Both edges of the rectangle are included, so 2 to 4 marks three columns, and a rectangle whose
// maximum is below its minimum marks nothing. Unlike the versions for footprints, this one neither
// updates the path graph nor moves avatars.
void GridSystem::Mark(bool outdoor, GridRect rect, GridOccupants occupant, bool taken) {
    for (int y = rect.yMin; y <= rect.yMax; ++y)
        for (int x = rect.xMin; x <= rect.xMax; ++x) {
            Grid* cell = GetGrid(outdoor, x, y);
            // The rectangle may reach past the edge of the grid; the part outside is skipped.
            if (!cell) continue;
            SetCellTaken(*cell, occupant, taken);
            // The pixel follows all occupants of the cell, so a cell that loses one of two stays
            // grey. Indoor cells are not part of the image.
            if (outdoor) SetOccupantValueToTexture(x, y, cell->HasOccupant());
        }
}

// ---- footprints

namespace {
// Converts the points of a footprint to world positions and remembers which cells they are in.
class FootprintPlace {
public:
    explicit FootprintPlace(const SceneObject& object)
        : origin(object.WorldPosition()), direction(MathFunctions::GetDirectionFromAngle(object.WorldAngles().y)) {}

    // Returns the world x and z of the point, not the middle of its cell, because marking a
    // quarter needs the offset within the cell. Each call also grows `touched`, so Touched and
    // TouchedCells are only complete after the last point.
    Vec2 ToLogicPos(Vec3 local) {
        constexpr float withinCell = 0.4f; // reaches all nodes of the cell, but none of the neighbouring cells
        Vec3 world = origin + MathFunctions::RotateOffset(direction, local);
        Vec2 cell = MathFunctions::GetLogicPosByGridPos(GridPos(Vec2{world.x, world.z}));
        // A cell whose logic position is 3, 5 adds the range 2.6 to 3.4 in x and 4.6 to 5.4 in z.
        // The heights 0 and 1 keep the box from being flat.
        touched.Include(Vec3{cell.x - withinCell, 0, cell.y - withinCell});
        touched.Include(Vec3{cell.x + withinCell, 1, cell.y + withinCell});
        return {world.x, world.z};
    }
    const Bounds& Touched() const { return touched; }
    // Gives the rectangle around all touched cells, so for an L-shaped footprint it also contains
    // cells that no point is in.
    GridRect TouchedCells() const {
        GridPos least(Vec2{touched.min.x, touched.min.z}), most(Vec2{touched.max.x, touched.max.z});
        return {least.gridX, most.gridX, least.gridY, most.gridY};
    }

private:
    Vec3 origin;
    Blueprint::Direction direction;
    Bounds touched;
};
}

// The avatar manager gets the cells without the grid they belong to. A change to the grid that is
// not the current one must therefore stop here, or avatars would leave cells that only share the
// coordinates.
static void MoveEverybodyOff(const FootprintPlace& place, bool outdoor) {
    const bool isSeen = GameManager->IsTownActive() && outdoor == DataManager::Instance().IsOutdoor();
    if (isSeen) AvatarManager::Instance().MoveEverybodyOff(place.TouchedCells());
}

void GridSystem::SetOccupied(bool outdoor, Ptr<PropGrids> footprint) { Mark(outdoor, *footprint, /*taken=*/true); }
void GridSystem::UnsetOccupied(bool outdoor, Ptr<PropGrids> footprint) { Mark(outdoor, *footprint, /*taken=*/false); }
void GridSystem::SetOccupied(bool outdoor, Ptr<PropSubGrids> footprint) { Mark(outdoor, *footprint, /*taken=*/true); }
void GridSystem::UnsetOccupied(bool outdoor, Ptr<PropSubGrids> footprint) {
    Mark(outdoor, *footprint, /*taken=*/false);
}

void GridSystem::Mark(bool outdoor, const PropGrids& footprint, bool taken) {
    // Without town cells nothing is marked, not even indoors.
    if (town.cells.empty()) return;
    FootprintPlace place(*footprint.object);
    // The point is converted before its cell is looked up, so points outside the grid still
    // enlarge the touched area.
    for (Vec3 local : footprint.OccupiedLocalPoints())
        if (Grid* cell = GetGrid(outdoor, GridPos(place.ToLogicPos(local))))
            SetCellTaken(*cell, footprint.gridOccupant, taken);
    // Runs once after the loop, when the box covers all points and the cells have their new
    // occupants.
    UpdateWalkability(outdoor, place.Touched());
    if (taken) MoveEverybodyOff(place, outdoor);
}

// Marks quarters of cells, and only for footprints that obstruct paths; those with another
// occupant are ignored. In the cell 3, 5 a point at 3.25, 4.75 has the offset 0.25, -0.25 and
// marks PathObstacle_3.
void GridSystem::Mark(bool outdoor, const PropSubGrids& footprint, bool taken) {
    if (town.cells.empty() || footprint.gridOccupant != GridOccupants::PathObstacle) return;
    FootprintPlace place(*footprint.object);
    for (Vec3 local : footprint.OccupiedLocalPoints()) {
        Vec2 at = place.ToLogicPos(local);
        if (Grid* cell = GetGrid(outdoor, GridPos(at)))
            SetCellTaken(
                *cell, GetSubPathObstableByOffset(at.x - float(cell->GridX()), at.y - float(cell->GridY())), taken);
    }
    UpdateWalkability(outdoor, place.Touched());
    if (taken) MoveEverybodyOff(place, outdoor);
}

// The area is empty if a footprint has no points, and a grid may have no graph; in both cases
// nothing is updated.
void GridSystem::UpdateWalkability(bool outdoor, const Bounds& area) {
    if (auto graph = PathGraphOf(outdoor); graph && !area.Empty()) graph->UpdateArea(TGraphUpdateObject(area));
}

// Picks the quarter of a cell from the signs of the offset: -0.25, 0.25 gives PathObstacle_0 and
// 0.25, 0.25 gives PathObstacle_1. An offset of exactly 0 on either axis belongs to no quarter and
// gives PathObstacle. Marking and IsWalkable both use this function, so they agree on the
// quarters.
GridOccupants GridSystem::GetSubPathObstableByOffset(float offsetX, float offsetY) {
    using enum GridOccupants;
    if (offsetX == 0 || offsetY == 0) return PathObstacle;
    if (offsetY > 0) return offsetX < 0 ? PathObstacle_0 : PathObstacle_1;
    return offsetX < 0 ? PathObstacle_2 : PathObstacle_3;
}

// ---- the image of occupied cells

void GridSystem::OpenOccupantTexture() {
    if (!occupantTexture) occupantTexture = New<gfx::Image>(OccupantTextureSize, OccupantTextureSize);
    // Everything starts white, so that pixels without a town cell look free.
    std::ranges::fill(occupantTexture->pixels, 255);
    for (const Grid& cell : town.cells) SetOccupantValueToTexture(cell.GridX(), cell.GridY(), cell.HasOccupant());
    UpdateOccupantTexture();
}

void GridSystem::CloseOccupantTexture() { occupantTexture = nullptr; }

Ref<gfx::Image> GridSystem::OccupantTexture() const { return occupantTexture; }

// Applies any number of changed pixels at once, and does nothing if none changed since the last
// call.
void GridSystem::UpdateOccupantTexture() {
    if (occupantTexture && std::exchange(occupantDirty, false)) occupantTexture->Apply();
}

void GridSystem::SetOccupantValueToTexture(int gridX, int gridY, bool occupied) {
    constexpr std::array<uint8_t, 4> grey{128, 128, 128, 179}, white{255, 255, 255, 255};
    // Cell 0, 0 lands at half the texture size on both axes, which leaves room for negative
    // coordinates. Cells beyond the image are dropped by the test below.
    int column = gridX + OccupantTextureSize / 2, row = gridY + OccupantTextureSize / 2;
    if (!occupantTexture || std::min(column, row) < 0 || std::max(column, row) >= OccupantTextureSize) return;
    std::ranges::copy(occupied ? grey : white, occupantTexture->At(column, row));
    occupantDirty = true;
}

// ---- tests

bool GridSystem::IsWalkable(bool outdoor, int gridX, int gridY) const {
    return GetGridOrDefault(outdoor, gridX, gridY).IsWalkable();
}

// Tests one quarter of the cell, or PathObstacle if an offset is 0. Occupants other than path
// obstacles are not looked at.
bool GridSystem::IsWalkable(bool outdoor, int gridX, int gridY, float offsetX, float offsetY) const {
    Grid cell = GetGridOrDefault(outdoor, gridX, gridY);
    return cell.TestGridAttribute(GridAttributes::Walkable) &&
           !cell.TestOccupant(GetSubPathObstableByOffset(offsetX, offsetY));
}

bool GridSystem::IsLineOfWalk(bool outdoor, int fromX, int fromY, int toX, int toY) const {
    Vec2 from{float(fromX), float(fromY)}, to{float(toX), float(toY)};
    // Takes one step per cell along the longer axis: from 0, 0 to 4, 2 there are 4 steps and 5
    // tested points, both ends included. A diagonal step does not test the cells beside it. The 1
    // avoids a division by zero if both ends are the same cell.
    int steps = std::max({std::abs(toX - fromX), std::abs(toY - fromY), 1});
    for (int step = 0; step <= steps; ++step) {
        GridPos cell(Lerp(from, to, float(step) / float(steps)));
        if (!IsWalkable(outdoor, cell.gridX, cell.gridY)) return false;
    }
    return true;
}

bool GridSystem::IsMovable(bool outdoor, int gridX, int gridY) const {
    return GetGridOrDefault(outdoor, gridX, gridY).TestGridAttribute(GridAttributes::Movable);
}

bool GridSystem::IsInArea(bool outdoor, int gridX, int gridY, Direction direction, Ref<Orvo::GrSize> area) const {
    return GetCells(outdoor).IsInRect(RectAround(gridX, gridY, direction, area));
}

bool GridSystem::IsPlaceable(bool outdoor, GridRect placeRect) const {
    // An empty rectangle covers no cell, so it fits anywhere, even indoors.
    if (placeRect.xMax < placeRect.xMin || placeRect.yMax < placeRect.yMin) return true;
    // Must come before the loop, which indexes town.cells without checking bounds.
    if (!outdoor || !town.area.IsInRect(placeRect)) return false;
    auto isFreeEstate = [](const Grid& cell) {
        return cell.TestGridAttribute(GridAttributes::Estate | GridAttributes::Estate2) && !cell.HasOccupant();
    };
    for (int y = placeRect.yMin; y <= placeRect.yMax; ++y) {
        // Relies on the cells of a row being stored next to each other in order of x.
        auto row = town.cells.begin() + GridPosToIndex(outdoor, placeRect.xMin, y);
        if (!std::all_of(row, row + placeRect.sizeX(), isFreeEstate)) return false;
    }
    return true;
}

bool GridSystem::IsPlaceable(
    bool outdoor, int gridX, int gridY, Direction direction, Ref<Orvo::GrSize> buildArea) const {
    return IsPlaceable(outdoor, RectAround(gridX, gridY, direction, buildArea));
}

bool GridSystem::IsPlaceableBlock(bool outdoor, int gridX, int gridY) const {
    return outdoor && GetGridOrDefault(outdoor, gridX, gridY).TestOccupant(GridOccupants::Block);
}

bool GridSystem::IsPlaceableOnGround(
    bool outdoor, int gridX, int gridY, Direction direction, Ref<Orvo::GrSize> area) const {
    return IsInArea(outdoor, gridX, gridY, direction, area) &&
           SceneHelper::IsOnTheGround(outdoor, gridX, gridY, direction, area);
}

// Looks for a collider below a point over the cell. With a height of 3 the ray is 8 long, so that
// it reaches 5 units below height 0.
bool GridSystem::CheckValidGrid(bool isOutdoor, int gridX, int gridY, float height) {
    constexpr float belowGround = 5;
    Ray down{MathFunctions::GetWorldPhysicPosByGridPos(isOutdoor, {gridX, gridY}, height), {0, -1, 0}};
    return Physics::Raycast(down, height + belowGround, LayerDef::maskForAllCollision).has_value();
}
