#pragma once
#include "engine/object/per_game.h"

// The size in pixels of the screen that the game draws for, and the desired frame rate and quality. They are also valid
// if nothing is drawn.
struct ScreenState : Obj {
    int width = 1280, height = 720;
    int frameRate = 60; // frames per second
    int quality = 0;
    int shaderDetail = 1000; // the highest level of detail for shaders
};
inline PerGame<ScreenState> Screen;
