#pragma once
#include "state/production/artifact_data.h"

// An artifact with text written by the town's owner.
class NamePlateData final : public ArtifactData {
public:
    std::string NamePlateDesc;

    void SetNamePlateDesc(std::string desc) { NamePlateDesc = std::move(desc); }
};
