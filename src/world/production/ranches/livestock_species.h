#pragma once
#include "engine/math/vec2.h"
#include "protocol/names.h"
#include <optional>
#include <string>
#include <vector>

class Loader;
class SettingsLine;

// All by which the kinds of livestock differ in looks and habits: an entry of assets/presets/Livestock.txt.
struct LivestockSpecies {
    static const LivestockSpecies& Of(const Blueprint::Livestock& row); // by its BoneName; throws when there is none

    // What it puts on for a state, written as 01:3. What is not given stays as it is.
    struct Look {
        std::optional<std::string> outfit; // which of its model's children "0" to "3" are shown
        std::optional<int> eye;
    };
    struct Blink {
        float at = 0; // seconds into the harvest
        int eye = 0;
    };

    std::string name;
    std::string voice; // the sound with which it moves in
    std::string harvestSound;
    Vec2 shadowSize;
    Look idle, walk, hungry, produced, harvest;
    std::vector<Blink> harvestBlinks;

    // It never stands idle, but halts to sniff in each round of its walk. It also plays its harvest to the very end.
    bool forages = false;
    bool runs = false; // when its goal is far

    void Read(SettingsLine& line);
};
void ReadField(LivestockSpecies::Look& v, std::string_view s, Loader& l);
void ReadField(LivestockSpecies::Blink& v, std::string_view s, Loader& l);
