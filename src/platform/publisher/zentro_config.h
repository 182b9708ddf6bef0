#pragma once
#include "engine/object/per_game.h"
#include <string>

struct ZentroConfigValues final : Obj {
    std::string inputID;
    // 0: in a talk, the camera turns to the people; 2: it doesn't. 1 and 3 are like 0 and 2, but the player can't turn
    // the camera by hand.
    int CameraType = 0;
};
inline PerGame<ZentroConfigValues> ZentroConfig;
