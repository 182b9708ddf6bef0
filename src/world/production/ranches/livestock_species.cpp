/*
 * Reads the livestock presets into one list per game and looks up an animal's entry by its bone
 * name. The ReadField overloads parse the short notations for looks and blinks that the settings
 * lines contain.
 */
#include "world/production/ranches/livestock_species.h"
#include "engine/assets/presets.h"
#include "engine/object/per_game.h"
#include "protocol/ranch.h"
#include <algorithm>
#include <stdexcept>

void ReadField(LivestockSpecies::Look& v, std::string_view s, Loader& l) {
    // "01:3" gives outfit "01" and eye 3. Without a colon the whole text is the outfit, and the
    // eye stays unset, so the animal keeps its expression.
    size_t colon = s.find(':');
    v.outfit = s.substr(0, colon);
    if (colon != s.npos) ReadField(v.eye.emplace(), s.substr(colon + 1), l);
}

void ReadField(LivestockSpecies::Blink& v, std::string_view s, Loader& l) {
    // The time comes first, then the eye.
    ReadField(v.at, Loader::Next(s), l);
    ReadField(v.eye, Loader::Next(s), l);
}

void LivestockSpecies::Read(SettingsLine& line) {
    name = line.name;
    READ_SETTINGS(
        line, voice, harvestSound, shadowSize, idle, walk, hungry, produced, harvest, harvestBlinks, forages, runs)
}

namespace {
struct AllLivestockSpecies final : Obj {
    const std::vector<LivestockSpecies> all = ReadPresets<LivestockSpecies>("Livestock");
};
PerGame<AllLivestockSpecies> species;
}

const LivestockSpecies& LivestockSpecies::Of(const Blueprint::Livestock& row) {
    auto found = std::ranges::find(species->all, row.BoneName, &LivestockSpecies::name);
    // A missing entry throws here, so callers can use the reference without a check.
    if (found == species->all.end()) throw std::invalid_argument("presets/Livestock.txt has no " + row.BoneName);
    return *found;
}
