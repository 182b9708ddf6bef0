#pragma once
#include "engine/object/fn.h"

// Where the game runs. Other threads hand it work.
namespace MainThread {
bool Here();
void Post(Fn<void()> f);           // from any thread; runs at the next frame's start
void After(float sec, Action<> f); // of game time
void Run();                        // the scene's frame
void Reset();                      // the game's end
}
