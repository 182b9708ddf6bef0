#pragma once
#include "engine/object/fn.h"

// Runs functions on the main thread for other threads, which must not keep a copy of them: see MainThread::Post.
class LooperManager {
public:
    static LooperManager GetInstance() { return {}; }      // it has no state, because the queue belongs to MainThread
    static void MainLooper(Action<> call, int number = 0); // in the next frame, or `number` frames from now
};
