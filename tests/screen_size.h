#pragma once
#include "engine/render/screen.h"
#include <cstdio>
#include <cstdlib>

// SCREEN=1024x768 ./test ... : screens and plays are seen by somebody with such a screen.
inline void UseWantedScreen() {
    if (const char* size = std::getenv("SCREEN")) std::sscanf(size, "%dx%d", &Screen->width, &Screen->height);
}
