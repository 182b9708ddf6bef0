#pragma once
#include "engine/object/obj.h"
#include <string>

// A building of the town.
struct BuildingData final : Obj { // TODO
    std::string BGM;              // the music inside; may be empty
};
