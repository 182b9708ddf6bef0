// The visible surface of the land and the water.
#pragma once
#include "engine/render/meshes/mesh.h"
#include "foundation/math/grid_pos.h"

class MapPlan;

// Returns the surface on these squares of a plan's lattice, as a mesh with one part per material.
Ref<Mesh> TerrainSurface(const MapPlan& plan, GridRect squares);
