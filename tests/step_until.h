#pragma once
#include "engine/object/scene.h"
#include <chrono>
#include <thread>

// In tests, frames run faster than real time. On a busy machine, minutes of game time could pass before a message
// arrives, so call this in each frame while you wait for one.
inline void LetMessagesArrive() { std::this_thread::sleep_for(std::chrono::milliseconds(1)); }

// Repeats `step` until `done`, while messages travel over a real connection. Returns false if that takes too long.
template<class Done, class Step> bool StepUntil(Done done, Step step) {
    constexpr int fewestSteps = 3000; // even if a busy machine needs longer than the time below
    auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
    for (int steps = 0; steps < fewestSteps || std::chrono::steady_clock::now() < end; ++steps, step())
        if (done()) return true;
    return false;
}

template<class Done> bool RunFramesUntil(Done done, float dt = 0.01f) {
    return StepUntil(done, [dt] { Scene::RunFrame(dt); });
}
