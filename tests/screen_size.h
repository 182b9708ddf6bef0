#pragma once
#include "engine/render/screen.h"
#include <cstdio>
#include <cstdlib>

// Sets the screen to the size in `SCREEN=1024x768 ./test ...`, if there is any.
inline void UseScreenSizeFromEnvironment() {
    if (const char* size = std::getenv("SCREEN")) std::sscanf(size, "%dx%d", &Screen->width, &Screen->height);
}
