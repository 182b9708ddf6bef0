#include "world/production/ranches/livestock_species.h"
#include <stdexcept>

const LivestockSpecies LivestockSpecies::Chicken{
    .voice = "3D-Ranch-Chicken-Select",
    .harvestSound = "3D-Ranch-Chicken-Harvest",
    .shadowSize = {1, 1},
    .idle = {.outfit = "0"},
    .walk = {.outfit = "0"},
    .hungry = {.outfit = "0"},
    .produced = {.outfit = "01"},
    .harvest = {.outfit = "012"},
};

const LivestockSpecies LivestockSpecies::Cow{
    .voice = "3D-Ranch-Cow-Select",
    .harvestSound = "3D-Ranch-Cow-Harvest",
    .shadowSize = {1.3f, 2},
    .idle = {.outfit = "0", .eye = 1},
    .walk = {.outfit = "0", .eye = 3},
    .hungry = {.outfit = "0", .eye = 2},
    .produced = {.outfit = "0", .eye = 3},
    .harvest = {.outfit = "01", .eye = 3},
    .harvestBlinks = {{.at = 0.46666667f, .eye = 2}, {.at = 1, .eye = 0}},
};

const LivestockSpecies LivestockSpecies::Pig{
    .voice = "3D-Ranch-Pig-Select",
    .harvestSound = "3D-Ranch-Pig-Harvest",
    .shadowSize = {1.3f, 1.8f},
    .idle = {.outfit = "1", .eye = 0},
    .walk = {.outfit = "1", .eye = 0},
    .hungry = {.outfit = "0", .eye = 0},
    .produced = {.outfit = "12", .eye = 3},
    .harvest = {},
    .forages = true,
};

const LivestockSpecies LivestockSpecies::Sheep{
    .shadowSize = {1.3f, 1.8f},
    .idle = {.outfit = "1", .eye = 0},
    .walk = {.outfit = "1", .eye = 0},
    .hungry = {.outfit = "0", .eye = 0},
    .produced = {.outfit = "23", .eye = 3},
    .harvest = {},
    .forages = true,
    .runs = true,
};

const LivestockSpecies& LivestockSpecies::Of(Blueprint::RanchType type) {
    switch (type) {
    case Blueprint::RanchType::Egg: return Chicken;
    case Blueprint::RanchType::Milk: return Cow;
    case Blueprint::RanchType::Pork: return Pig;
    }
    throw std::invalid_argument("no livestock is of the type " + std::to_string(int(type)));
}
