#pragma once
#include "engine/render/meshes/mesh.h"
#include "engine/render/rect.h"

class MapPlan;

// A model on the land that is only drawn: a tree of a wood, a tuft of grass, a thing of the plan.
struct TerrainScenery {
    Ref<Mesh> mesh;
    Matrix place;
    Bounds bounds;
    Bounds obstacle; // by which it hides somebody: of a shine, its lamp's
    Color tint;
    enum Kind {
        Thing,
        Tree,  // simpler from afar
        Grass, // left out from afar, on a cell that is taken, and at a quality without grass
        Shine  // as bright as the lamps
    } kind = Thing;

    // All that stands in a part of the map, the same in every run.
    static std::vector<TerrainScenery> Within(const MapPlan& plan, gfx::Rect area);
};
