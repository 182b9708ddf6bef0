#pragma once
#include "core/game/manager_base.h"
#include "engine/math/bounds.h"
#include "engine/object/fn.h"
#include "engine/render/rect.h"
#include "world/grid/grid_indoor_place.h"
#include "world/grid/grid_pieces.h"
#include "world/objects/placement_data.h"
#include <optional>

class PropGrids;
class PropSubGrids;
class TGridGraph;
struct MapFiles;
namespace gfx {
class Image;
}

// The grids of the town and of the current room: the ground of each cell, what stands on it, and the graphs that
// characters walk on. `outdoor` selects the town's grid; otherwise the room's is used. A cell outside the grid has no
// attributes and can't be occupied. Pointers to cells are valid until their grid is cleared or loaded again.
//   if (grids.IsPlaceable(true, x, y, direction, row->Area)) grids.SetOccupied(placement, GridOccupants::Farm);
class GridSystem final : public ManagerBase<GridSystem> {
public:
    using Direction = Blueprint::Direction;

    GridSystem();
    ~GridSystem() override;

    // ---- loading and looking up: grid_system.cpp
    // Reads the map, updates the parts of the scene that the town owner's level unlocks, marks the fixtures' cells and
    // scans the graph. Throws a SystemResultException if the map is missing or damaged; the town then has no cells.
    void LoadOutdoor(int mapType);
    void LoadOutdoor(const MapFiles& map);
    // Loads a room. gridSource says which cells have a floor, and edgeSource which of their sides are closed. A cell's
    // position is its index in the data minus the offset. Without gridSource, only logs a warning. Edge data that
    // doesn't match the floor is ignored, also with a warning.
    void LoadIndoor(
        Ref<CData::GridByteData> gridSource, Vec2 gridOffset, Ref<CData::GridByteData> edgeSource, Vec2 edgeOffset);
    void ClearIndoor();
    void ClearOutdoor(); // also removes the fixtures
    void UnloadIndoor() override { ClearIndoor(); }
    void UnloadTown(bool /*switchTown*/) override { ClearOutdoor(); }

    gfx::Rect GetDimension(bool outdoor) const { return TownOrRoom(outdoor).rect; }
    GridRect GetCells(bool outdoor) const { return TownOrRoom(outdoor).area; } // xMax < xMin: there are no cells
    int GridPosToIndex(bool outdoor, int gridX, int gridY) const; // counts row by row; -1: outside the grid
    GridPos IndexToGridPos(bool outdoor, int index) const;
    Grid* GetGrid(bool outdoor, int gridX, int gridY); // null outside the grid
    Grid* GetGrid(bool outdoor, GridPos pos) { return GetGrid(outdoor, pos.gridX, pos.gridY); }
    Grid GetGridOrDefault(bool outdoor, int gridX, int gridY) const; // returns a copy; outside the grid, an empty cell
    void ForEach(bool outdoor, const Fn<void(Grid&)>& action);
    Ref<TGridGraph> PathGraphOf(bool outdoor) const; // null while that grid is not loaded

    void AddPropFixture(Ptr<PropGrids> fixture); // marks the fixture's cells whenever the town's grid is loaded
    void RemovePropFixture(Ptr<PropGrids> fixture);

    // ---- what stands where: grid_occupancy.cpp
    // Marks the rectangle of an object. Nothing else can be placed there, but characters can still walk there: only
    // footprints block them.
    void SetOccupied(bool outdoor, GridRect rect, GridOccupants occupant);
    void UnsetOccupied(bool outdoor, GridRect rect, GridOccupants occupant);
    void SetOccupied(const PlacementData& placement, GridOccupants occupant);
    void UnsetOccupied(const PlacementData& placement, GridOccupants occupant);
    // Marks the footprint of an object at its current position and immediately updates the graph. Does nothing before
    // a town is loaded.
    void SetOccupied(bool outdoor, Ptr<PropGrids> footprint);
    void UnsetOccupied(bool outdoor, Ptr<PropGrids> footprint);
    void SetOccupied(bool outdoor, Ptr<PropSubGrids> footprint);
    void UnsetOccupied(bool outdoor, Ptr<PropSubGrids> footprint);
    void UpdateWalkability(bool outdoor, const Bounds& area); // makes the graph read these cells again
    // Returns the bit for the quarter of a cell at this offset from its centre. If the offset is on an axis, returns
    // the bits of all four quarters.
    static GridOccupants GetSubPathObstableByOffset(float offsetX, float offsetY);

    // An image with a pixel for each cell of the town, grey if the cell is occupied. Cell x, y is At(x + 128, y + 128).
    static constexpr int OccupantTextureSize = 256;
    void OpenOccupantTexture();
    void CloseOccupantTexture();
    void UpdateOccupantTexture(); // shows what has changed since the last call
    void SetOccupantValueToTexture(int gridX, int gridY, bool occupied);
    Ref<gfx::Image> OccupantTexture() const; // null while the image is closed

    bool IsWalkable(bool outdoor, int gridX, int gridY) const;
    // Returns whether the quarter of the cell at this offset from its centre is walkable.
    bool IsWalkable(bool outdoor, int gridX, int gridY, float offsetX, float offsetY) const;
    bool IsLineOfWalk(bool outdoor, int fromX, int fromY, int toX, int toY) const;
    bool IsMovable(bool outdoor, int gridX, int gridY) const;
    bool IsInArea(bool outdoor, int gridX, int gridY) const { return GridPosToIndex(outdoor, gridX, gridY) >= 0; }
    bool IsInArea(bool outdoor, int gridX, int gridY, Direction direction, Ref<Orvo::GrSize> area) const;
    bool IsPlaceable(bool outdoor, GridRect placeRect) const; // whether all cells are free building land; false indoors
    bool IsPlaceable(bool outdoor, int gridX, int gridY, Direction direction, Ref<Orvo::GrSize> buildArea) const;
    bool IsPlaceableBlock(bool outdoor, int gridX, int gridY) const;
    // Returns true if all cells are on the grid and no character stands there.
    bool IsPlaceableOnGround(bool outdoor, int gridX, int gridY, Direction direction, Ref<Orvo::GrSize> area) const;
    // Returns whether there is anything below `height` in that cell.
    static bool CheckValidGrid(bool isOutdoor, int gridX, int gridY, float height);

    // ---- furniture: grid_indoor_placement.cpp
    void SetIndoorPlaceGridAttr(
        InstanceID propId, GridRect placeRect, float objHeight, float targetHeight, int16_t placementType);
    void RemoveIndoorPlaceGridAttr(
        InstanceID propId, GridRect placeRect, float objHeight, float targetHeight, int16_t placementType);
    GridIndoorPlace* GetPlaceGridByGridPos(int gridX, int gridY);  // null outside the room
    std::vector<GridIndoorPlace*> FindIncludeGrids(GridRect rect); // the cells that are in the room, row by row
    // These functions return whether furniture fits. `checkHeight` is set to the height where it would stand or hang.
    bool IsPlaceableIndoor(GridRect placeRect, float objHeight, float& checkHeight);
    bool IsPlaceableIndoorHangable(GridRect placeRect, float objHeight, float targetHeight, float& checkHeight);
    bool IsPlaceableIndoorCarpet(GridRect placeRect);
    bool isEdgeGird(int gridX, int gridY); // true: things can hang on at least one side of the cell
    // Returns the nearest cell with a wall, or null if no room is loaded. `targetDir` is set to the direction that an
    // object on that wall faces. If the cell has several walls, prefers currentDir.
    GridIndoorPlace* GetIndoorClosestEdge(int gridX, int gridY, Direction currentDir, Direction& targetDir);
    bool IsIndoorPartitionGrid(int gridX, int gridY, Direction currentDir);

    // ---- searches: grid_searches.cpp
    // These functions return the nearest cell that fits, or null if there is none.
    Grid* SearchNearest(bool outdoor, const Grid& start, const Fn<bool(const Grid&)>& fits);
    Grid* SearchLetterDroppableGrid(bool outdoor, int gridX, int gridY);
    // Returns the nearest walkable cell that is in another row and another column.
    Grid* SearchWalkableGrid(bool outdoor, int gridX, int gridY);
    // Returns the open cells connected to `from`, the nearest first, and at most `maxCount` of them. `from` is always
    // the first, even if it isn't open.
    static std::vector<GridPos> ConnectedCells(GridPos from, size_t maxCount, const Fn<bool(GridPos)>& isOpen);
    // Finds a way out for a character who has been shut in by something that was built. Returns the nearest cell from
    // which more cells can be reached. Returns nullopt if the character isn't shut in, or if only the map itself, such
    // as water or walls, shuts them in.
    std::optional<GridPos> FindWayOut(bool outdoor, GridPos from) const;
    static int GetSqrGridDistance(const Grid& a, const Grid& b);
    bool FindEmptyOutdoorGrid(int width, int height) const;
    GridPos GetRecommendPos(GridPos startPos, int width, int height) const; // the first free place, or startPos

    struct ScoredCell {
        GridPos pos;
        float score; // the lower, the better
    };
    // Returns the free cells around a position, row by row. The best ones are about optimalDist away, and have a low y
    // and few obstacles beside them.
    std::vector<ScoredCell> GenerateEmptinessHeatMapForCharacter(
        bool isOutdoor, Vec2 gridPos, int radius, int optimalDist) const;

    // These functions return the piece of floor, waterway or fence that fits the neighbouring cells, and its direction.
    GridFloorAttr CheckNearFloorGrid(bool outdoor, int gridX, int gridY, int areaSize) const;
    GridFloorAttr CheckNearWaterGrid(bool outdoor, int gridX, int gridY, int areaSize) const;
    GridFenceAttr CheckNearFenceGrid(bool outdoor, int gridX, int gridY) const;

private:
    struct CellGrid {
        gfx::Rect rect;
        GridRect area{0, -1, 0, -1};
        std::vector<Grid> cells; // the cells of the area, row by row
        Ref<TGridGraph> graph;
    };
    CellGrid& TownOrRoom(bool outdoor) { return outdoor ? town : room; }
    const CellGrid& TownOrRoom(bool outdoor) const { return outdoor ? town : room; }
    void CreatePathGraph(bool outdoor);
    void Mark(bool outdoor, GridRect rect, GridOccupants occupant, bool taken);
    void Mark(bool outdoor, const PropGrids& footprint, bool taken);
    void Mark(bool outdoor, const PropSubGrids& footprint, bool taken);
    GridFloorAttr FloorPiece(bool outdoor, GridPos pos, int areaSize, GridOccupants kind) const;

    CellGrid town, room;
    std::vector<GridIndoorPlace> indoorPlaceGrids; // in the order of the room's cells
    std::vector<Ptr<PropGrids>> propFixtures;
    Ref<gfx::Image> occupantTexture;
    bool occupantDirty = false;
};
