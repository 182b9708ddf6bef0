#pragma once
#include "engine/render/meshes/mesh.h"
#include "engine/render/rect.h"

class MapPlan;

// A model on the land that is only drawn and has no object: a tree in a wood, a tuft of grass, or a thing of the plan.
struct TerrainScenery {
    Ref<Mesh> mesh;
    Matrix place;
    Bounds bounds;
    Bounds obstacle; // the part that can hide a character; for a Shine, that of its lamp
    Color tint;
    enum Kind {
        Thing,
        Tree,  // drawn in less detail from afar
        Grass, // not drawn from afar, on an occupied cell, or at a quality setting without grass
        Shine  // as bright as the lamps
    } kind = Thing;

    // Returns all scenery in a part of the map. It is the same in every run.
    static std::vector<TerrainScenery> Within(const MapPlan& plan, gfx::Rect area);
};
