#pragma once
#include "engine/object/per_game.h"

// The size in pixels of the screen that the game draws for, and the desired frame rate and quality. They are also valid
// if nothing is drawn. The quality only affects the scene on the screen, not the widgets, portraits and saved pictures.
struct ScreenState : Obj {
    static constexpr int BestQuality = 3, HighestDetail = 1000;

    int width = 1280, height = 720;
    int frameRate = 60;               // frames per second
    int quality = BestQuality;        // at 0 and 1, fewer pixels are drawn; at 0, also simpler meshes
    int shaderDetail = HighestDetail; // textures of shaders with a higher `detail` aren't drawn
};
inline PerGame<ScreenState> Screen;
