#pragma once
#include "engine/object/per_game.h"

struct ZentroSettings final : Obj {
    int CameraType = 0; // 0: the player turns the camera; 2: it keeps its direction
};
inline PerGame<ZentroSettings> ZentroConfig;
