#pragma once
#include <cstdint>
#include <string_view>

struct Loader;

struct Color {
    float r = 1, g = 1, b = 1, a = 1;
    static constexpr Color Of(uint32_t rgb) {
        return {float(rgb >> 16 & 255) / 255, float(rgb >> 8 & 255) / 255, float(rgb & 255) / 255, 1};
    }
    // Returns a bright colour, always the same for this name, to distinguish objects that otherwise look alike.
    static Color For(std::string_view name);
    friend bool operator==(const Color&, const Color&) = default;
    friend Color operator*(Color x, Color y) { return {x.r * y.r, x.g * y.g, x.b * y.b, x.a * y.a}; }
};
inline Color Lerp(Color a, Color b, float t) {
    return {a.r + (b.r - a.r) * t, a.g + (b.g - a.g) * t, a.b + (b.b - a.b) * t, a.a + (b.a - a.a) * t};
}
void ReadField(Color& v, std::string_view s, Loader& l); // for example 8A3B12, or 8A3B1280 with half the alpha
