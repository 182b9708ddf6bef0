#pragma once
#include "engine/object/per_game.h"
#include <string>

struct ZentroConfigValues final : Obj {
    std::string inputID;
    int CameraType = 0; // 0: the player turns the camera; 2: it keeps its direction
};
inline PerGame<ZentroConfigValues> ZentroConfig;
