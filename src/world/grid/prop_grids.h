// The footprints of models. Rows are drawn from the back (the smallest z) to the front, # for what is taken:
//   @PropGrids cells=####*3,#..# gridOccupant=Building,PathObstacle       4 x 4 cells: x and z from -2 to 1
//   @PropSubGrids cells=####*2 offset=0.5,-0.5                            2 x 1 cells, drawn in half cells
#pragma once
#include "engine/math/vec2.h"
#include "engine/object/cell_rows.h"
#include "engine/object/component.h"
#include "world/grid/grid.h"

void ReadField(GridOccupants& v, std::string_view s, Loader& l);  // names, with commas between them
void ReadField(GridAttributes& v, std::string_view s, Loader& l); // names, with commas between them

// The whole cells that a thing of the town takes. They are in the way when gridOccupant has PathObstacle.
class PropGrids final : public Component {
public:
    CellRows cells;
    Vec2 offset; // where the cell at half the width and height, rounded down, lies in the model
    GridOccupants gridOccupant = GridOccupants::None;

    Vec2 Dimension() const { return {float(cells.Width()), float(cells.Height())}; }
    std::vector<Vec3> LocalPoints() const; // of the cells that are set, in the model's frame
    Vec3 IndexPosToLocalPhysicPos(int x, int y) const;
    Vec2 GridPosToIndexPos(int gridX, int gridY) const;
    Vec3 GridPosToLocalPhysicPos(int gridX, int gridY) const;
    Vec2 PhysicToGridPos(Vec3 position) const;
};

// The half cells of a room in which a piece of furniture is in the way.
class PropSubGrids final : public Component {
public:
    CellRows cells; // two by two for each whole cell
    Vec2 offset;    // in half cells
    GridOccupants gridOccupant = GridOccupants::PathObstacle;

    Vec2 Dimension() const { return {float(cells.Width() / 2), float(cells.Height() / 2)}; } // in whole cells
    std::vector<Vec3> LocalPoints() const;
    Vec3 IndexPosToLocalPhysicPos(int x, int y) const;
    Vec2 SubGridPosToIndexPos(float gridX, float gridY) const;
    Vec2 PhysicToSubGridPos(Vec3 position) const;
};
