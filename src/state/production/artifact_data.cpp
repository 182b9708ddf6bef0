/*
 * Sets an artifact's IDs and looks up its table row; without a row its type counts as None, so it
 * is no kind of tile.
 */
#include "state/production/artifact_data.h"
#include "protocol/artifact.h"
#include "protocol/table.h"

void ArtifactData::Set(int64_t artifactID, int32_t decoRefID, int32_t townRefID) {
    using enum Blueprint::ArtifactType;
    ArtifactID = artifactID;
    ArtifactRef = Row<Blueprint::Artifact>(decoRefID);
    TownRefID = townRefID;
    auto type = ArtifactRef ? ArtifactRef->Type : None;
    IsKindOfTile = type == FloorTile || type == Fence || type == Waterway;
}
