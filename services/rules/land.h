// Where things stand in the towns that the service sets up.
#pragma once
#include "services/rules/rule.h"

namespace Rules {
constexpr int MainTownRef = 1;

// The things of that kind that every town begins with, from the table Preset.
std::vector<Ref<Blueprint::Preset>> Presets(Blueprint::PresetType type);

// The free building land of the main town, handed out piece by piece with a path between the pieces.
class Land {
public:
    Ref<GrPos> Take(int width, int height); // gives the middle of the piece; a fault when no room is left
    Ref<GrPos> Take(Ref<GrSize> area);

private:
    bool IsFree(const GrRect& piece) const;
    std::vector<Ref<GrRect>> taken_;
};
}
