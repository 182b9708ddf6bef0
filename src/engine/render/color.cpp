/*
 * Derives colours from a hash of a name and reads them from hexadecimal text.
 */
#include "engine/render/color.h"
#include "engine/object/loader.h"
#include <algorithm>
#include <charconv>
#include <cmath>
#include <xxhash.h>

Color Color::For(std::string_view name) {
    float hue = float(XXH32(name.data(), name.size(), 0) % 360) / 60;
    // Channels stay between 0.55 and 0.95: hue 0 gives the red {0.95, 0.55, 0.55}.
    auto part = [&](float from) { return 0.55f + 0.4f * std::clamp(std::abs(hue - from) - 1, 0.f, 1.f); };
    return {part(3), 1.5f - part(2), 1.5f - part(4)};
}

void ReadField(Color& v, std::string_view s, Loader&) {
    uint32_t digits = 0;
    auto [end, error] = std::from_chars(s.data(), s.data() + s.size(), digits, 16);
    // from_chars stops quietly at the first character that isn't a digit, so the end is checked
    // too.
    if (error != std::errc() || (s.size() != 6 && s.size() != 8) || end != s.data() + s.size())
        Loader::ThrowExpected(s, "colour");
    v = Color::Of(s.size() == 8 ? digits >> 8 : digits);
    if (s.size() == 8) v.a = float(digits & 255) / 255;
}
