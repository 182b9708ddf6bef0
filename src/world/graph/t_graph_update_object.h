#pragma once
#include "engine/math/bounds.h"

// Asks a walking graph to look at a box again. As it is made, it has the nodes read their walkability anew.
struct TGraphUpdateObject {
    explicit TGraphUpdateObject(Bounds box) : bounds(box) {}

    Bounds bounds;
    bool updatePhysics = true; // read positions and walkability again, unless modifyWalkability is set
    bool resetPenaltyOnPhysics = true;
    bool updateErosion = false;
    bool modifyWalkability = false;
    bool setWalkability = false;
    bool modifyTag = false;
    int setTag = 0;
    int addPenalty = 0;
};
