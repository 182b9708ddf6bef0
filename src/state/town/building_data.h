#pragma once
#include "engine/object/obj.h"
#include <string>

// A building of the town.
struct BuildingData final : Obj { // TODO its place, level and state
    std::string BGM;              // the music inside; may be empty
};
