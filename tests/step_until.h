#pragma once
#include "engine/object/scene.h"
#include <chrono>

// Steps on while something travels over a real wire, and so takes time of the wall's clock. False: it has not happened.
template<class Done, class Step> bool StepUntil(Done done, Step step) {
    auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
    for (; std::chrono::steady_clock::now() < end; step())
        if (done()) return true;
    return false;
}

template<class Done> bool FramesUntil(Done done, float dt = 0.01f) {
    return StepUntil(done, [dt] { Scene::Frame(dt); });
}
