#pragma once
#include "state/production/artifact_data.h"

// An artifact with a text of the player's on it.
class NamePlateData final : public ArtifactData {
public:
    std::string NamePlateDesc;

    void SetNamePlateDesc(std::string desc) { NamePlateDesc = std::move(desc); }
};
