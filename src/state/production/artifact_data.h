#pragma once
#include "state/town/town_place.h"

// An artifact that stands in a town: a decoration, a piece of floor, fence or waterway, a name plate.
class ArtifactData : public Obj, public TownPlace {
public:
    int64_t ArtifactID = 0;
    Ref<Blueprint::Artifact> ArtifactRef; // null when the tables lack it
    bool IsKindOfTile = false;            // floor, fence or waterway

    void Set(int64_t artifactID, int32_t decoRefID, int32_t townRefID);
};
