#pragma once
#include "engine/math/bounds.h"

// Describes a change to the part of a walking graph within a box. By default, the nodes there are read again.
struct TGraphUpdateObject {
    explicit TGraphUpdateObject(Bounds box) : bounds(box) {}

    Bounds bounds;
    bool updatePhysics = true; // reads positions and walkability again, unless modifyWalkability is set
    bool resetPenaltyOnPhysics = true;
    bool updateErosion = false;
    bool modifyWalkability = false;
    bool setWalkability = false;
    bool modifyTag = false;
    int setTag = 0;
    int addPenalty = 0;
};
