#pragma once
#include <memory>
#include <vector>

// A sound as numbers from -1 to 1. Shared with the thread that plays it, so it never changes.
struct Samples {
    int rate = 22050; // samples per second
    std::vector<float> values;
    float Seconds() const { return float(values.size()) / float(rate); }
};
using SharedSamples = std::shared_ptr<const Samples>;
