#pragma once
#include "engine/object/disposable.h"

// Where the game runs. Other threads hand it work.
namespace MainThread {
bool Here();
void Post(Fn<void()> f);                      // from any thread; runs at the next frame's start
Ref<Disposable> After(float sec, Action<> f); // of game time; in the order in which they fall due
void Run();                                   // the scene's frame
void Reset();                                 // the game's end
}
