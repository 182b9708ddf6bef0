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

// The cells of the town and of the room on screen: what their ground is, what stands on them, and the graphs on which
// characters walk. `outdoor` says which of the two grids is meant. A cell off the grid has no attributes and takes no
// occupant. Pointers to cells hold until their grid is cleared.
//   if (grids.IsPlaceable(true, x, y, direction, row->Area)) grids.SetOccupied(placement, GridOccupants::Farm);
class GridSystem final : public ManagerBase<GridSystem> {
public:
    using Direction = Blueprint::Direction;

    GridSystem();
    ~GridSystem() override;

    // ---- loading and looking up: grid_system.cpp
    // Reads the map, lets the scene's ground open what the owner's level opens, marks the fixtures and scans the graph.
    // Throws a SystemResultException when the map is missing or damaged; the town then has no cells.
    void LoadOutdoor(int mapType);
    void LoadOutdoor(const MapFiles& map);
    // A room: cell = index - offset. Warns and does nothing without floor cells; edges that don't fit are left out.
    void LoadIndoor(
        Ref<CData::GridByteData> gridSource, Vec2 gridOffset, Ref<CData::GridByteData> edgeSource, Vec2 edgeOffset);
    void ClearIndoor();
    void ClearOutdoor(); // forgets the fixtures too
    void UnloadIndoor() override { ClearIndoor(); }
    void UnloadTown(bool /*switchTown*/) override { ClearOutdoor(); }

    gfx::Rect GetDimension(bool outdoor) const { return SideOf(outdoor).rect; }
    GridRect GetCells(bool outdoor) const { return SideOf(outdoor).area; } // none: xMax < xMin
    int GridPosToIndex(bool outdoor, int gridX, int gridY) const;          // row by row; -1 off the grid
    GridPos IndexToGridPos(bool outdoor, int index) const;
    Grid* GetGrid(bool outdoor, int gridX, int gridY); // null off the grid
    Grid* GetGrid(bool outdoor, GridPos pos) { return GetGrid(outdoor, pos.gridX, pos.gridY); }
    Grid GetGridOrDefault(bool outdoor, int gridX, int gridY) const; // a copy
    void ForEach(bool outdoor, const Fn<void(Grid&)>& action);
    Ref<TGridGraph> PathGraphOf(bool outdoor) const; // null while that grid is not loaded

    void AddPropFixture(Ptr<PropGrids> fixture); // is marked again when the town's grid is loaded
    void RemovePropFixture(Ptr<PropGrids> fixture);

    // ---- what stands where: grid_occupancy.cpp
    // A thing's rectangle. It takes cells from other things, but is in nobody's way: that is a footprint's part.
    void SetOccupied(bool outdoor, GridRect rect, GridOccupants occupant);
    void UnsetOccupied(bool outdoor, GridRect rect, GridOccupants occupant);
    void SetOccupied(const PlacementData& placement, GridOccupants occupant);
    void UnsetOccupied(const PlacementData& placement, GridOccupants occupant);
    // A footprint, where its object stands now; the graph follows at once. Nothing happens before a town is loaded.
    void SetOccupied(bool outdoor, Ptr<PropGrids> footprint);
    void UnsetOccupied(bool outdoor, Ptr<PropGrids> footprint);
    void SetOccupied(bool outdoor, Ptr<PropSubGrids> footprint);
    void UnsetOccupied(bool outdoor, Ptr<PropSubGrids> footprint);
    void UpdateWalkability(bool outdoor, const Bounds& area);                      // the graph reads these cells again
    static GridOccupants GetSubPathObstableByOffset(float offsetX, float offsetY); // the quarter; on an axis all four

    // A pixel for each cell of the town, grey where it is taken. Cell x, y is At(x + 128, y + 128).
    static constexpr int OccupantTextureSize = 256;
    void OpenOccupantTexture();
    void CloseOccupantTexture();
    void UpdateOccupantTexture(); // shows what rectangles have changed since
    void SetOccupantValueToTexture(int gridX, int gridY, bool occupied);
    Ref<gfx::Image> OccupantTexture() const; // null while it is closed

    bool IsWalkable(bool outdoor, int gridX, int gridY) const;
    bool IsWalkable(bool outdoor, int gridX, int gridY, float offsetX, float offsetY) const; // that quarter of it
    bool IsLineOfWalk(bool outdoor, int fromX, int fromY, int toX, int toY) const;
    bool IsMovable(bool outdoor, int gridX, int gridY) const;
    bool IsInArea(bool outdoor, int gridX, int gridY) const { return GridPosToIndex(outdoor, gridX, gridY) >= 0; }
    bool IsInArea(bool outdoor, int gridX, int gridY, Direction direction, Ref<Orvo::GrSize> area) const;
    bool IsPlaceable(bool outdoor, GridRect placeRect) const; // all of it is free estate; never indoors
    bool IsPlaceable(bool outdoor, int gridX, int gridY, Direction direction, Ref<Orvo::GrSize> buildArea) const;
    bool IsPlaceableBlock(bool outdoor, int gridX, int gridY) const;
    // On the grid, and no character stands there.
    bool IsPlaceableOnGround(bool outdoor, int gridX, int gridY, Direction direction, Ref<Orvo::GrSize> area) const;
    static bool CheckValidGrid(bool isOutdoor, int gridX, int gridY, float height); // something lies below that height

    // ---- furniture: grid_indoor_placement.cpp
    void SetIndoorPlaceGridAttr(
        InstanceID propId, GridRect placeRect, float objHeight, float targetHeight, int16_t placementType);
    void RemoveIndoorPlaceGridAttr(
        InstanceID propId, GridRect placeRect, float objHeight, float targetHeight, int16_t placementType);
    GridIndoorPlace* GetPlaceGridByGridPos(int gridX, int gridY);  // null outside the room
    std::vector<GridIndoorPlace*> FindIncludeGrids(GridRect rect); // row by row, those within the room
    // checkHeight: at which it would stand or hang.
    bool IsPlaceableIndoor(GridRect placeRect, float objHeight, float& checkHeight);
    bool IsPlaceableIndoorHangable(GridRect placeRect, float objHeight, float targetHeight, float& checkHeight);
    bool IsPlaceableIndoorCarpet(GridRect placeRect);
    bool isEdgeGird(int gridX, int gridY); // something can hang on one of its sides
    // The nearest cell with a wall, and where a thing on that wall faces: currentDir if it can. Null without a room.
    GridIndoorPlace* GetIndoorClosestEdge(int gridX, int gridY, Direction currentDir, Direction& targetDir);
    bool IsIndoorPartitionGrid(int gridX, int gridY, Direction currentDir);

    // ---- searches: grid_searches.cpp
    // The nearest cell of a kind; null: none.
    Grid* SearchNearest(bool outdoor, const Grid& start, const Fn<bool(const Grid&)>& fits);
    Grid* SearchLetterDroppableGrid(bool outdoor, int gridX, int gridY);
    Grid* SearchWalkableGrid(bool outdoor, int gridX, int gridY); // in another row and another column
    // From cell to cell, the nearest first, until there are `most` of them. The first need not be open.
    static std::vector<GridPos> Spread(GridPos from, size_t most, const Fn<bool(GridPos)>& isOpen);
    // Where one gets out who is shut in by what has been built around him, as by a new fence: the nearest cell from which
    // more can be reached. Nothing when he isn't, or when only water, walls and the like shut him in.
    std::optional<GridPos> FindWayOut(bool outdoor, GridPos from) const;
    static int GetSqrGridDistance(const Grid& a, const Grid& b);
    bool FindEmptyOutdoorGrid(int width, int height) const;
    GridPos GetRecommendPos(GridPos startPos, int width, int height) const; // startPos when it fits nowhere

    // The free cells around a place, row by row. The lowest score is the best: about optimalDist away, not hemmed in.
    struct ScoredCell {
        GridPos pos;
        float score;
    };
    std::vector<ScoredCell> GenerateEmptinessHeatMapForCharacter(
        bool isOutdoor, Vec2 gridPos, int radius, int optimalDist) const;

    // The piece that fits between its neighbours, and how it is turned.
    GridFloorAttr CheckNearFloorGrid(bool outdoor, int gridX, int gridY, int areaSize) const;
    GridFloorAttr CheckNearWaterGrid(bool outdoor, int gridX, int gridY, int areaSize) const;
    GridFenceAttr CheckNearFenceGrid(bool outdoor, int gridX, int gridY) const;

private:
    struct Side {
        gfx::Rect rect;
        GridRect area{0, -1, 0, -1};
        std::vector<Grid> cells; // of the area, row by row
        Ref<TGridGraph> graph;
    };
    Side& SideOf(bool outdoor) { return outdoor ? town : room; }
    const Side& SideOf(bool outdoor) const { return outdoor ? town : room; }
    void CreatePathGraph(bool outdoor);
    void Mark(bool outdoor, GridRect rect, GridOccupants occupant, bool taken);
    void Mark(bool outdoor, const PropGrids& footprint, bool taken);
    void Mark(bool outdoor, const PropSubGrids& footprint, bool taken);
    GridFloorAttr FloorPiece(bool outdoor, GridPos pos, int areaSize, GridOccupants kind) const;

    Side town, room;
    std::vector<GridIndoorPlace> indoorPlaceGrids; // as the room's cells
    std::vector<Ptr<PropGrids>> propFixtures;
    Ref<gfx::Image> occupantTexture;
    bool occupantDirty = false;
};
