#pragma once
#include "engine/object/per_game.h"

// The screen that the game draws for, in pixels, and how much is asked of it. All of it holds with drawing switched off.
struct ScreenState : Obj {
    int width = 1280, height = 720;
    int frameRate = 60; // wanted, a second
    int quality = 0;
    int shaderDetail = 1000; // the most that a shader may spend
};
inline PerGame<ScreenState> Screen;
