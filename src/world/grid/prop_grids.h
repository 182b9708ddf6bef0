// The footprints of models. The rows go from the back (the smallest z) to the front, and # is an occupied cell:
//   @PropGrids cells=####*3,#..# gridOccupant=Building,PathObstacle       4 x 4 cells: x and z from -2 to 1
//   @PropSubGrids cells=####*2 offset=0.5,-0.5                            2 x 1 cells, drawn in half cells
#pragma once
#include "engine/math/vec2.h"
#include "engine/object/cell_rows.h"
#include "engine/object/component.h"
#include "world/grid/grid.h"

void ReadField(GridOccupants& v, std::string_view s, Loader& l);  // reads names separated by commas
void ReadField(GridAttributes& v, std::string_view s, Loader& l); // reads names separated by commas

// The cells that an object in the town occupies. Characters can't walk there if gridOccupant includes PathObstacle.
class PropGrids final : public Component {
public:
    CellRows cells;
    // The middle cell's position in the model. That cell is in column width / 2 and row height / 2, both rounded down.
    Vec2 offset;
    GridOccupants gridOccupant = GridOccupants::None;

    Vec2 Dimension() const { return {float(cells.Width()), float(cells.Height())}; }
    std::vector<Vec3> OccupiedLocalPoints() const;
    Vec3 IndexPosToLocalPhysicPos(int x, int y) const;
    Vec2 GridPosToIndexPos(int gridX, int gridY) const;
    Vec3 GridPosToLocalPhysicPos(int gridX, int gridY) const;
    Vec2 PhysicToGridPos(Vec3 position) const;
};

// The half cells of a room that a piece of furniture blocks.
class PropSubGrids final : public Component {
public:
    CellRows cells; // half cells: two by two for each whole cell
    Vec2 offset;    // in half cells
    GridOccupants gridOccupant = GridOccupants::PathObstacle;

    Vec2 Dimension() const { return {float(cells.Width() / 2), float(cells.Height() / 2)}; } // in whole cells
    std::vector<Vec3> OccupiedLocalPoints() const;
    Vec3 IndexPosToLocalPhysicPos(int x, int y) const;
    Vec2 SubGridPosToIndexPos(float gridX, float gridY) const;
    Vec2 PhysicToSubGridPos(Vec3 position) const;
};
