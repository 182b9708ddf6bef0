#pragma once
#include "engine/object/fn.h"

// Lets other threads run functions on the main thread. They must not keep copies of the functions: see
// MainThread::Post.
class LooperManager {
public:
    static LooperManager GetInstance() { return {}; } // it has no state, because the queue belongs to MainThread
    // Runs `call` in the next frame, or `number` frames from now.
    static void MainLooper(Action<> call, int number = 0);
};
