/*
 * Turns values into text by working on the decimal digits of numbers as strings. FormatValues
 * copies plain text and passes the inside of each pair of braces to Place, which picks the value,
 * has Text and Number write it, and pads it to the width. Number chooses a Layout by the format's
 * first letter, or lets Picture derive one. Except for hexadecimal, Read then supplies the digits
 * and Write rounds, fills and groups them. A format that can't be understood ends in Bad, which
 * throws.
 */
#include "foundation/text/format.h"
#include <algorithm>
#include <charconv>
#include <cmath>

namespace {
// A number's decimal digits before and after the point. `whole` has no leading zeros.
struct Decimal {
    bool negative = false;
    std::string whole, fraction;

    void Scale(size_t places) { // multiplies by 10 to the power of `places`
        // Filled up first so that there are enough digits to move: 0.5 scaled by 2 has the
        // fraction "50", which becomes the whole part.
        fraction.resize(std::max(fraction.size(), places), '0');
        whole += fraction.substr(0, places);
        fraction.erase(0, places);
        whole.erase(0, std::min(whole.find_first_not_of('0'), whole.size()));
    }

    // Looks only at the digits and not at the sign, which is why halves go away from zero.
    void Round(size_t places) {
        if (fraction.size() <= places) return;
        bool up = fraction[places] >= '5';
        fraction.resize(places);
        // The extra 0 in front takes a final carry. Rounding 9.96 to one place turns "099" into
        // "100", which is split into "10" and "0".
        std::string digits = '0' + whole + fraction;
        for (size_t i = digits.size(); up && i-- > 0;) {
            up = digits[i] == '9';
            digits[i] = up ? '0' : char(digits[i] + 1);
        }
        whole = digits.substr(0, digits.size() - places);
        fraction = digits.substr(digits.size() - places);
        whole.erase(0, std::min(whole.find_first_not_of('0'), whole.size()));
    }

    bool IsZero() const { return (whole + fraction).find_first_not_of('0') == std::string::npos; }
};

// std::to_chars gives the shortest digits that read back as the same T, so a float 0.1 is read as
// 0.1. Widened to double first, it would show as 0.10000000149.
template<class T> Decimal Read(T n) {
    char text[400]; // the longest double has 309 digits before the point, or 324 after it
    auto end = std::is_integral_v<T> ? std::to_chars(text, std::end(text), n).ptr : text;
    if constexpr (!std::is_integral_v<T>) end = std::to_chars(text, std::end(text), n, std::chars_format::fixed).ptr;
    Decimal d;
    std::string_view s(text, size_t(end - text));
    if (s[0] == '-') {
        d.negative = true;
        s.remove_prefix(1);
    }
    auto point = s.find('.');
    d.whole = s.substr(0, point);
    if (point != s.npos) d.fraction = s.substr(point + 1);
    // Write puts this 0 back if minWhole asks for a digit.
    if (d.whole == "0") d.whole.clear();
    return d;
}

struct Layout {
    size_t minWhole = 1, minFraction = 0, maxFraction = 0;
    bool grouped = false;
};

std::string Write(Decimal d, const Layout& how, const NumberStyle& style) {
    // Rounding comes before the zeros are trimmed because it can create new ones: with 0.## the
    // number 1.499 becomes 1.50 and then 1.5.
    d.Round(how.maxFraction);
    while (d.fraction.size() > how.minFraction && d.fraction.back() == '0') d.fraction.pop_back();
    d.fraction.resize(std::max(d.fraction.size(), how.minFraction), '0');
    if (d.whole.size() < how.minWhole) d.whole.insert(0, how.minWhole - d.whole.size(), '0');
    // Runs from right to left, so that a separator doesn't shift the positions still to come:
    // 1234567 gets one at 4, then one at 1.
    if (how.grouped)
        for (size_t i = d.whole.size(); i > 3; i -= 3) d.whole.insert(i - 3, style.group);
    // A number that was rounded to zero loses its sign: -0.4 with F0 is 0, not -0.
    return (d.negative && !d.IsZero() ? "-" : "") + d.whole + (d.fraction.empty() ? "" : style.point + d.fraction);
}

[[noreturn]] void Bad(std::string_view format) { throw BadFormat("invalid format: " + std::string(format)); }

// Returns `otherwise` if there are no digits. Anything else must be a number up to 99 from end to
// end, which also limits the padding a format can ask for.
size_t Count(std::string_view digits, size_t otherwise, std::string_view format) {
    if (digits.empty()) return otherwise;
    size_t n = 0;
    auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), n);
    if (error != std::errc() || end != digits.data() + digits.size() || n > 99) Bad(format);
    return n;
}

// Reads a format such as #,##0.00: 0 is a digit that is always shown, and # one that may be missing.
Layout Picture(std::string_view format) {
    Layout how{0, 0, 0, false};
    bool behind = false;
    for (char c : format)
        if (c == '.' && !behind)
            behind = true;
        else if (c == ',' && !behind)
            how.grouped = true;
        else if (c == '0' || c == '#') {
            // After the point, a 0 requires all places up to its own, so .#0 always shows two.
            // Before the point, a # counts only once a 0 has come: #,##0 requires one digit, 0##
            // three.
            if (behind) {
                ++how.maxFraction;
                if (c == '0') how.minFraction = how.maxFraction;
            } else if (c == '0' || how.minWhole)
                ++how.minWhole;
        } else
            Bad(format);
    return how;
}

std::string Hexadecimal(int64_t n, size_t digits, bool upper) {
    // Enough for 64 bits. Negative numbers are written in two's complement, so -1 gives sixteen
    // times f.
    char text[16];
    auto end = std::to_chars(text, std::end(text), uint64_t(n), 16).ptr;
    std::string s(text, end);
    if (upper) std::ranges::transform(s, s.begin(), [](char c) { return c >= 'a' ? char(c - 'a' + 'A') : c; });
    return s.size() < digits ? std::string(digits - s.size(), '0') + s : s;
}

template<class T> std::string Number(T n, std::string_view format, const NumberStyle& style) {
    if constexpr (!std::is_integral_v<T>)
        if (!std::isfinite(n)) return std::isnan(n) ? "NaN" : n < 0 ? "-∞" : "∞";
    char kind = format.empty() ? 'G' : format[0];
    auto digits = format.empty() ? format : format.substr(1);
    switch (kind) {
    case 'D':
    case 'd':
        if (!std::is_integral_v<T>) Bad(format);
        return Write(Read(n), {std::max<size_t>(Count(digits, 1, format), 1)}, style);
    case 'X':
    case 'x':
        if (!std::is_integral_v<T>) Bad(format);
        return Hexadecimal(int64_t(n), Count(digits, 1, format), kind == 'X');
    case 'N':
    case 'n':
    case 'F':
    case 'f': {
        size_t places = Count(digits, 2, format);
        return Write(Read(n), {1, places, places, kind == 'N' || kind == 'n'}, style);
    }
    case 'P':
    case 'p': {
        size_t places = Count(digits, 2, format);
        auto d = Read(n);
        // Moves the point within the digits; multiplying by 100 could add a binary error before
        // the rounding.
        d.Scale(2);
        return Write(d, {1, places, places, true}, style) + "%";
    }
    case 'G':
    // 400 places are more than any double has, so nothing is rounded off.
    case 'g': return Write(Read(n), {1, 0, 400, false}, style);
    default: return Write(Read(n), Picture(format), style);
    }
}

std::string Text(const FormatValue& v, std::string_view format, const NumberStyle& style) {
    if (auto* s = std::get_if<std::string>(&v.value)) return *s;
    if (auto* n = std::get_if<int64_t>(&v.value)) return Number(*n, format, style);
    if (auto* n = std::get_if<float>(&v.value)) return Number(*n, format, style);
    return Number(std::get<double>(v.value), format, style);
}

size_t Characters(std::string_view utf8) {
    // Skips UTF-8 continuation bytes, so that é counts as one character when a width is filled.
    return size_t(std::ranges::count_if(utf8, [](char c) { return (c & 0xC0) != 0x80; }));
}

// Returns the text for a placeholder. `place` is what its braces contain: index[,width][:format]
std::string Place(std::string_view place, const std::vector<FormatValue>& values, const NumberStyle& style) {
    auto colon = place.find(':');
    auto format = colon == place.npos ? "" : place.substr(colon + 1);
    auto head = place.substr(0, colon);
    auto comma = head.find(',');
    // A missing index becomes values.size(), which the next line rejects.
    size_t index = Count(head.substr(0, comma), values.size(), place);
    if (index >= values.size()) Bad(place);
    std::string text = Text(values[index], format, style);
    if (comma == head.npos) return text;
    auto width = head.substr(comma + 1);
    bool left = width.starts_with('-');
    if (left) width.remove_prefix(1);
    size_t wanted = Count(width, 0, place), has = Characters(text);
    if (has < wanted) text.insert(left ? text.size() : 0, wanted - has, ' ');
    return text;
}
}

std::string FormatNumber(int64_t n, std::string_view format, const NumberStyle& style) {
    return Number(n, format, style);
}

std::string FormatNumber(double n, std::string_view format, const NumberStyle& style) {
    return Number(n, format, style);
}

std::string FormatNumber(float n, std::string_view format, const NumberStyle& style) {
    return Number(n, format, style);
}

std::string FormatValues(std::string_view format, const std::vector<FormatValue>& values, const NumberStyle& style) {
    std::string out;
    for (size_t i = 0; i < format.size(); ++i) {
        char c = format[i];
        if ((c == '{' || c == '}') && i + 1 < format.size() && format[i + 1] == c)
            ++i;
        else if (c == '}')
            Bad(format);
        else if (c == '{') {
            // The first } ends the placeholder, so a number's format can't contain one.
            auto end = format.find('}', i);
            if (end == format.npos) Bad(format);
            out += Place(format.substr(i + 1, end - i - 1), values, style);
            i = end;
            continue;
        }
        out += c;
    }
    return out;
}
