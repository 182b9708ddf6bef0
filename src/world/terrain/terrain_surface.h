// What is seen of the land itself.
#pragma once
#include "engine/render/meshes/mesh.h"
#include "foundation/math/grid_pos.h"

class MapPlan;

// The picture of the land and the water on some squares of a plan's lattice, with a part for each material.
Ref<Mesh> TerrainSurface(const MapPlan& plan, GridRect squares);
