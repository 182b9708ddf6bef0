#pragma once
#include "engine/object/scene.h"
#include <chrono>
#include <thread>

// Frames of a test pass faster than time. On a busy machine minutes of the game could go by before a message has arrived;
// so whoever waits for one says this in every frame.
inline void GiveTheWireTime() { std::this_thread::sleep_for(std::chrono::milliseconds(1)); }

// Steps on while something travels over a real wire, and so takes time of the wall's clock. False: it has not happened.
template<class Done, class Step> bool StepUntil(Done done, Step step) {
    constexpr int fewestSteps = 3000; // a busy machine may not get far in the time
    auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
    for (int steps = 0; steps < fewestSteps || std::chrono::steady_clock::now() < end; ++steps, step())
        if (done()) return true;
    return false;
}

template<class Done> bool FramesUntil(Done done, float dt = 0.01f) {
    return StepUntil(done, [dt] { Scene::Frame(dt); });
}
