#pragma once
#include <cstdint>

struct Color {
    float r = 1, g = 1, b = 1, a = 1;
    static constexpr Color Of(uint32_t rgb) {
        return {float(rgb >> 16 & 255) / 255, float(rgb >> 8 & 255) / 255, float(rgb & 255) / 255, 1};
    }
    friend bool operator==(const Color&, const Color&) = default;
};
