#pragma once
#include "engine/object/per_game.h"
#include <string>

struct ZentroConfigValues final : Obj {
    std::string inputID;
    // 0: in a talk, the camera turns to the people; 2: it doesn't. 1 and 3: the same, but the player can't turn it.
    int CameraType = 0;
};
inline PerGame<ZentroConfigValues> ZentroConfig;
