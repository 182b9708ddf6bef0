#pragma once
#include "engine/math/vec2.h"
#include "protocol/names.h"
#include <optional>
#include <string>
#include <vector>

class Loader;
class SettingsLine;

// How a kind of livestock looks and behaves: an entry of assets/presets/Livestock.txt.
struct LivestockSpecies {
    static const LivestockSpecies& Of(const Blueprint::Livestock& row); // uses BoneName; throws if there is no entry

    // How an animal looks in a state, written as OUTFIT or OUTFIT:EYE, like 01:3. What is omitted doesn't change.
    struct Look {
        std::optional<std::string> outfit; // which of the model's children "0" to "3" are shown
        std::optional<int> eye;
    };
    struct Blink {
        float at = 0; // seconds into the harvest
        int eye = 0;
    };

    std::string name;
    std::string voice; // the sound when the animal moves in, and when its ranch is selected
    std::string harvestSound;
    Vec2 shadowSize;
    Look idle, walk, hungry, produced, harvest;
    std::vector<Blink> harvestBlinks;

    // true: the animal never stands idle, but stops to sniff in each loop of its walk clip. It also plays its harvest
    // clip to the very end.
    bool forages = false;
    bool runs = false; // true: the animal runs if its goal is far away

    void Read(SettingsLine& line);
};
void ReadField(LivestockSpecies::Look& v, std::string_view s, Loader& l);
void ReadField(LivestockSpecies::Blink& v, std::string_view s, Loader& l);
