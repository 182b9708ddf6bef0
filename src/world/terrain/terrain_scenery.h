#pragma once
#include "engine/render/meshes/mesh.h"
#include "engine/render/rect.h"

class MapPlan;

// A model on the land that is only drawn and has no object: a tree in a wood, a tuft of grass, or a Thing from the
// map's plan.
struct TerrainScenery {
    Ref<Mesh> mesh;
    Matrix place;
    Bounds bounds;
    Bounds obstacle; // the part that can hide a character; for a Shine, the same as its lamp's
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
