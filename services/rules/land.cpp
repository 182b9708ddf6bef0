#include "services/rules/land.h"
#include "protocol/avatar.h"
#include "protocol/town.h"

namespace Rules {
std::vector<Ref<Blueprint::Preset>> Presets(Blueprint::PresetType type) {
    std::vector<Ref<Blueprint::Preset>> presets;
    for (auto [no, preset] : Table<Blueprint::Preset>())
        if (preset->Type == type && preset->Category == Blueprint::PresetCategory::Preset) presets.push_back(preset);
    return presets;
}

bool Land::IsFree(const GrRect& piece) const {
    return std::ranges::all_of(taken_, [&](auto& other) { // greater, not equal: a cell stays between them
        return piece.X > other->X + other->Width || other->X > piece.X + piece.Width ||
               piece.Y > other->Y + other->Height || other->Y > piece.Y + piece.Height;
    });
}

Ref<GrPos> Land::Take(int width, int height) {
    constexpr int west = -42, east = -17, south = 24, north = 46; // cells; south of them stand the presets
    auto piece = Make<GrRect>(west, south, width, height);
    for (piece->Y = south; piece->Y + height - 1 <= north; ++piece->Y)
        for (piece->X = west; piece->X + width - 1 <= east; ++piece->X)
            if (IsFree(*piece)) {
                taken_.push_back(piece);
                return Make<GrPos>(piece->X + width / 2, piece->Y + height / 2);
            }
    throw std::logic_error("the building land has no room left");
}

Ref<GrPos> Land::Take(Ref<GrSize> area) { return Take(area->Width, area->Height); }
}
