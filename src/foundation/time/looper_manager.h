#pragma once
#include "engine/object/fn.h"

// How other threads hand work to the main one. They keep no copy of what they hand over: see MainThread::Post.
class LooperManager {
public:
    static LooperManager GetInstance() { return {}; }      // it has no state: the queue is the main thread's
    static void MainLooper(Action<> call, int number = 0); // in the next frame, or in the one that is `number` away
};
