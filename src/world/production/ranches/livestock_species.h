#pragma once
#include "engine/math/vec2.h"
#include "protocol/names.h"
#include <optional>
#include <string_view>
#include <vector>

// All by which the kinds of livestock differ in looks and habits.
struct LivestockSpecies {
    static const LivestockSpecies Chicken, Cow, Pig, Sheep;       // no type of ranch keeps sheep
    static const LivestockSpecies& Of(Blueprint::RanchType type); // throws for a type that is none

    // What it puts on for a state. What is not given stays as it is.
    struct Look {
        std::optional<std::string_view> outfit = {}; // which of its model's children "0" to "3" are shown
        std::optional<int> eye = {};
    };
    struct Blink {
        float at; // seconds into the harvest
        int eye;
    };

    std::string_view voice = ""; // the sound with which it moves in
    std::string_view harvestSound = "";
    Vec2 shadowSize;
    Look idle, walk, hungry, produced, harvest;
    std::vector<Blink> harvestBlinks = {};

    // It never stands idle, but halts to sniff in each round of its walk. It also plays its harvest to the very end.
    bool forages = false;
    bool runs = false; // when its goal is far
};
