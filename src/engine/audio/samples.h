#pragma once
#include <array>
#include <cstdint>
#include <memory>
#include <vector>

// A sound. Shared with the thread that plays it, so it never changes.
struct Samples {
    using Frame = std::array<int16_t, 2>; // left and right
    int rate = 44100;                     // frames per second
    std::vector<Frame> frames;
};
using SharedSamples = std::shared_ptr<const Samples>;
