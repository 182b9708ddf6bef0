// The meshes by which cells are shown. Each function replaces all that the mesh held.
#pragma once
#include "engine/object/fn.h"
#include "engine/render/meshes/mesh.h"
#include "foundation/math/grid_pos.h"

namespace GridMeshes {
// Those cells of the area that `covers` accepts, on the ground. The picture repeats every two cells.
void Region(Mesh& mesh, GridRect area, const Fn<bool(int gridX, int gridY)>& covers);
void Flat(Mesh& mesh, GridRect rect, float height); // the whole picture on each cell
void Flat(Mesh& mesh, const std::vector<GridPos>& cells, float height);
void Box(Mesh& mesh, GridRect rect, float depth, float height); // from `height` up by `depth`
void Frame(Mesh& mesh, int width, int height);                  // around 0, 0; the picture's middle stretches
}
