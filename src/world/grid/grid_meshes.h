// Builds meshes that show cells. Each function replaces the previous contents of the mesh.
#pragma once
#include "engine/object/fn.h"
#include "engine/render/meshes/mesh.h"
#include "foundation/math/grid_pos.h"

namespace GridMeshes {
// Makes the mesh cover the cells of the area that `covers` accepts, at height 0. One unit of `uv` spans two cells.
void Region(Mesh& mesh, GridRect area, const Fn<bool(int gridX, int gridY)>& covers);
void Flat(Mesh& mesh, GridRect rect, float height); // each cell shows the whole texture
void Flat(Mesh& mesh, const std::vector<GridPos>& cells, float height);
void Box(Mesh& mesh, GridRect rect, float depth, float height); // reaches from `height` to `height + depth`
void Frame(Mesh& mesh, int width, int height); // centred at 0, 0; the middle of the texture is stretched
}
