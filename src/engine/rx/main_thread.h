#pragma once
#include "engine/object/disposable.h"

// The thread that the game runs on. Other threads can post work to it.
namespace MainThread {
bool IsCurrent();
// Runs `f` on the main thread, no later than the next frame. Any thread can call this, but must not keep a copy of `f`,
// because its reference count isn't thread-safe.
void Post(Fn<void()> f);
Ref<Disposable> After(float sec, Action<> f); // calls `f` after `sec` seconds of game time, after all calls due earlier
void Run();                                   // called by the scene every frame
void Reset();                                 // called when the game ends
}
