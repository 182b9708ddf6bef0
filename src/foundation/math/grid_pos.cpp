/*
 * Rounds positions to grid cells, and measures and turns them. Rotate rounds its result back to a
 * cell, which also removes the small errors of sine and cosine.
 */
#include "foundation/math/grid_pos.h"
#include <cmath>
#include <cstdlib>

static int Nearest(float v) { return int(std::nearbyint(v)); } // rounds half to even

GridPos::GridPos(Vec2 logicPos) : gridX(Nearest(logicPos.x)), gridY(Nearest(logicPos.y)) {}

float GridPos::Distance(GridPos pos) const { return std::hypot(float(gridX - pos.gridX), float(gridY - pos.gridY)); }

void GridPos::Rotate(float radAngle) {
    float s = std::sin(radAngle), c = std::cos(radAngle), x = float(gridX), y = float(gridY);
    *this = GridPos(Vec2{x * c - y * s, x * s + y * c});
}

// Both edges belong to the rectangle: 2 to 4 is 3 cells.
int GridRect::sizeX() const { return std::abs(xMax - xMin + 1); }

int GridRect::sizeY() const { return std::abs(yMax - yMin + 1); }
