#pragma once
#include "state/town/town_place.h"

// An artifact in a town: a decoration, a name plate, or a piece of floor, fence or waterway.
class ArtifactData : public Obj, public TownPlace {
public:
    int64_t ArtifactID = 0;
    Ref<Blueprint::Artifact> ArtifactRef; // null: the table row is missing
    bool IsKindOfTile = false;            // floor, fence or waterway

    void Set(int64_t artifactID, int32_t decoRefID, int32_t townRefID);
};
