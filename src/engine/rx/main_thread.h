#pragma once
#include "engine/object/disposable.h"

// Where the game runs. Other threads hand it work.
namespace MainThread {
bool Here();
void Post(Fn<void()> f); // from any thread, which keeps no copy: they are counted; runs in the next frame
Ref<Disposable> After(float sec, Action<> f); // of game time; in the order in which they fall due
void Run();                                   // the scene's frame
void Reset();                                 // the game's end
}
