/*
 * Builds the grids of the town and of the current room, and converts between cell positions and
 * places in their cell lists. Loading replaces a grid, fills its cells row by row, and creates the
 * path graph last, after the town's fixtures are marked or the room's edges are set. The index
 * functions depend on that row order. The list of fixtures is kept apart from the town's grid, so
 * it survives loading another map.
 */
#include "world/grid/grid_system.h"
#include "core/game/game_manager.h"
#include "foundation/log/log_channels.h"
#include "protocol/town.h"
#include "world/cached_scene_objects.h"
#include "world/graph/t_grid_graph.h"
#include "world/grid/indoor_grids.h"
#include "world/grid/map_files.h"
#include "world/grid/prop_grids.h"
#include "world/scene/ground.h"
#include "world/scene/ground_deco.h"

GridSystem::GridSystem() = default;
GridSystem::~GridSystem() = default;

static GridAttributes AttributesOfMaterial(uint8_t code) {
    using enum GridAttributes;
    // Rivers and the sea have no Movable. An unknown code, including 0, gives a cell without
    // material flags.
    switch (code) {
    case MapFiles::Ground: return MatGround | Movable;
    case MapFiles::Sand: return MatSand | Movable;
    case MapFiles::Grass: return MatGrass | Movable;
    case MapFiles::River: return MatRiver;
    case MapFiles::Sea: return MatSea;
    case MapFiles::Concrete: return MatConcreate | Movable;
    default: return None;
    }
}

static GridAttributes AttributesAt(const MapFiles& map, int column, int row) {
    // A missing layer adds no flag, so a map without an estate file simply has no Estate cells.
    auto where = [&](const Ref<CData::GridBitData>& bits, GridAttributes attribute) {
        return bits && bits->Get(column, row) ? attribute : GridAttributes::None;
    };
    return AttributesOfMaterial(map.materials->Get(column, row)) | where(map.walkable, GridAttributes::Walkable) |
           where(map.estate, GridAttributes::Estate) | where(map.estate2, GridAttributes::Estate2) |
           where(map.droppable, GridAttributes::Droppable);
}

// Both ends belong to the area, hence the -1. Converting to int drops the fraction: a width of 5
// starts at -2.5, which becomes -2, and the cells run from -2 to 2.
static GridRect CellsOf(gfx::Rect rect) {
    return {int(rect.x), int(rect.x) + int(rect.w) - 1, int(rect.y), int(rect.y) + int(rect.h) - 1};
}

void GridSystem::LoadOutdoor(int mapType) {
    // Emptied before reading because Read can throw. Otherwise the cells of the previous map would
    // remain after a failed load.
    town = {};
    LoadOutdoor(MapFiles::Read(mapType));
}

void GridSystem::LoadOutdoor(const MapFiles& map) {
    int width = map.materials->Width, height = map.materials->Height;
    // Needed when a caller passes the map directly: the loop below appends, so old cells would
    // shift every index.
    town = {};
    town.rect = {-float(width) / 2, -float(height) / 2, float(width), float(height)};
    town.area = CellsOf(town.rect);
    for (int row = 0; row < height; ++row)
        for (int column = 0; column < width; ++column)
            town.cells.emplace_back(town.area.xMin + column, town.area.yMin + row, AttributesAt(map, column, row));

    // Called when the cells exist but before the fixtures are marked and the graph is scanned, so
    // changes made to either list here still count.
    if (auto ground = GameManager->Scene->GetGround()) ground->OnBeforeLoadingGrids();
    if (auto deco = GameManager->Scene->GetGroundDeco()) deco->OnBeforeLoadingGrids();
    for (auto& fixture : propFixtures)
        if (fixture) SetOccupied(/*outdoor=*/true, fixture);
    // In map tool mode the town has cells but no graph, so PathGraphOf returns null.
    if (!GameManager->IsMapToolMode()) CreatePathGraph(/*outdoor=*/true);
}

// A wall closes the side and can also carry things; a blocked side only closes it.
static EdgeAttributes ConvertEdgeAttr(IndoorEdges::EdgeAttr source) {
    switch (source) {
    case IndoorEdges::EdgeAttr::Blocked: return EdgeAttributes::Blocked;
    case IndoorEdges::EdgeAttr::Wall: return EdgeAttributes::Blocked | EdgeAttributes::WallMountable;
    default: return EdgeAttributes::None;
    }
}

void GridSystem::LoadIndoor(
    Ref<CData::GridByteData> gridSource, Vec2 gridOffset, Ref<CData::GridByteData> edgeSource, Vec2 edgeOffset) {
    // Returns before ClearIndoor, so a room that was loaded earlier stays as it was.
    if (!gridSource) return DCon::LogWarning("Cannot load grid data.");
    int width = gridSource->Width, height = gridSource->Height;
    if (!edgeSource) {
        DCon::LogWarning("Cannot load edge data.");
    } else if (edgeSource->Width != width || edgeSource->Height != height || edgeOffset != gridOffset) {
        DCon::LogWarning("Edge meta info is different from grid meta. Cannot load edge data.");
        // Edges of another layout would close the sides of the wrong cells. Without them, the room
        // loads with all sides open.
        edgeSource = nullptr;
    }

    ClearIndoor();
    // Index 0 lies at minus the offset: with offset 2 and width 5, the cells run from -2 to 2.
    room.rect = {-gridOffset.x, -gridOffset.y, float(width), float(height)};
    room.area = CellsOf(room.rect);
    for (int row = 0; row < height; ++row)
        for (int column = 0; column < width; ++column) {
            bool isFloor = gridSource->Get(column, row) != 0;
            // The reference is valid only until the next emplace_back, so the cell is finished
            // within this pass of the loop.
            auto& cell = indoorPlaceGrids.emplace_back(room.area.xMin + column, room.area.yMin + row,
                isFloor ? GridAttributes::Walkable | GridAttributes::Movable : GridAttributes::None);
            uint8_t edges = edgeSource ? edgeSource->Get(column, row) : 0;
            for (Direction side : IndoorEdges::Sides)
                cell.SetEdgeAttribute(side, ConvertEdgeAttr(IndoorEdges::GetAttribute(edges, side)));
            // Copied after its edges are set, so both lists start with the same edges. From then
            // on they are separate: a change to one cell doesn't reach its counterpart.
            room.cells.push_back(cell);
        }
    CreatePathGraph(/*outdoor=*/false);
}

void GridSystem::CreatePathGraph(bool outdoor) {
    CellGrid& grid = TownOrRoom(outdoor);
    int nodesPerCell = outdoor ? 1 : 2; // furniture can block half cells
    auto graph = New<TGridGraph>();
    // A room of 5 x 4 cells gets 10 x 8 nodes, each 0.5 wide.
    graph->width = int(grid.rect.w) * nodesPerCell;
    graph->depth = int(grid.rect.h) * nodesPerCell;
    graph->nodeSize = 1 / float(nodesPerCell);
    // Halfway between the first and the last cell, because positions are the centres of cells: for
    // -128 to 127 this is -0.5, not 0.
    graph->center = {float(grid.area.xMin + grid.area.xMax) / 2, 0, float(grid.area.yMin + grid.area.yMax) / 2};
    graph->isOutdoor = outdoor;
    graph->useBuiltInGridSource = true;
    // The size and the scan depend on the fields above, so those must be set first.
    graph->UpdateSizeFromWidthDepth();
    graph->Scan();
    grid.graph = graph;
}

void GridSystem::ClearIndoor() {
    // Cleared together with the list below, as both hold the room's cells in the same order.
    room = {};
    indoorPlaceGrids.clear();
}

void GridSystem::ClearOutdoor() {
    town = {};
    propFixtures.clear();
}

int GridSystem::GridPosToIndex(bool outdoor, int gridX, int gridY) const {
    const GridRect& area = TownOrRoom(outdoor).area;
    // Without this check, a column beyond the right edge would give the index of a cell in the
    // next row.
    if (!area.IsInRect({gridX, gridX, gridY, gridY})) return -1;
    // In an area from -128 to 127, cell 3, -127 gives 131 + 1 * 256 = 387.
    return (gridX - area.xMin) + (gridY - area.yMin) * (area.xMax - area.xMin + 1);
}

GridPos GridSystem::IndexToGridPos(bool outdoor, int index) const {
    // Throws std::out_of_range for an index outside the list. That includes the -1 of
    // GridPosToIndex, which becomes a huge size_t.
    const Grid& cell = TownOrRoom(outdoor).cells.at(size_t(index));
    return {cell.GridX(), cell.GridY()};
}

Grid* GridSystem::GetGrid(bool outdoor, int gridX, int gridY) {
    int index = GridPosToIndex(outdoor, gridX, gridY);
    return index < 0 ? nullptr : &TownOrRoom(outdoor).cells[size_t(index)];
}

Grid GridSystem::GetGridOrDefault(bool outdoor, int gridX, int gridY) const {
    int index = GridPosToIndex(outdoor, gridX, gridY);
    return index < 0 ? Grid(gridX, gridY) : TownOrRoom(outdoor).cells[size_t(index)];
}

void GridSystem::ForEach(bool outdoor, const Fn<void(Grid&)>& action) {
    // The action must not load or clear this grid, as that would invalidate the loop.
    for (Grid& cell : TownOrRoom(outdoor).cells) action(cell);
}

Ref<TGridGraph> GridSystem::PathGraphOf(bool outdoor) const { return TownOrRoom(outdoor).graph; }

void GridSystem::AddPropFixture(Ptr<PropGrids> fixture) {
    // Adding a fixture twice has no effect. Its cells aren't marked here, but at the next load.
    if (std::ranges::find(propFixtures, fixture) == propFixtures.end()) propFixtures.push_back(fixture);
}

// Only takes the fixture off the list; cells that are already marked stay marked.
void GridSystem::RemovePropFixture(Ptr<PropGrids> fixture) { std::erase(propFixtures, fixture); }
