#pragma once
#include "foundation/math/grid_pos.h"
#include "protocol/names.h"

// An artifact that stands in a town: a decoration, a piece of floor, fence or waterway, a name plate.
class ArtifactData : public Obj {
public:
    int64_t ArtifactID = 0;
    Ref<Blueprint::Artifact> ArtifactRef; // null when the tables lack it
    bool IsKindOfTile = false;            // floor, fence or waterway
    int32_t TownRefID = 0;
    ::GridPos GridPos;
    Blueprint::Direction Direction = {};

    void Set(int64_t artifactID, int32_t decoRefID, int32_t townRefID);
    void SetTownRefID(int32_t townRefID) { TownRefID = townRefID; }
    void SetPos(const Ref<Orvo::GrPos>& pos, Blueprint::Direction direction);
};
