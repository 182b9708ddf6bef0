/*
 * Holds four floats, zero by default, with exact memberwise comparison.
 */
#pragma once

struct Vec4 {
    float x = 0, y = 0, z = 0, w = 0;
    friend bool operator==(const Vec4&, const Vec4&) = default;
};
