/*
 * Turns text into numbers, truth values and times. Each conversion trims first, works on local
 * values and writes the caller's variable only after all checks have passed. The date reader cuts
 * its text into fields from left to right and gives each to the number reader.
 */
#include "engine/object/parse.h"
#include <algorithm>
#include <cctype>
#include <charconv>
#include <chrono>
#include <cmath>

std::string_view Trimmed(std::string_view text) {
    constexpr std::string_view space = " \t\r\n\v\f", wideSpace = "\u3000"; // Chinese keyboards type the wide one
    while (true) {
        text.remove_prefix(std::min(text.find_first_not_of(space), text.size()));
        // For blank text, find_last_not_of returns npos, and npos + 1 wraps to 0, so the result is
        // empty.
        text = text.substr(0, text.find_last_not_of(space) + 1);
        const bool begins = text.starts_with(wideSpace);
        if (!begins && !text.ends_with(wideSpace)) return text;
        text = begins ? text.substr(wideSpace.size()) : text.substr(0, text.size() - wideSpace.size());
    }
}

template<class N>
    requires std::integral<N> || std::floating_point<N>
bool Parse(std::string_view text, N& number) {
    text = Trimmed(text);
    // from_chars doesn't accept a leading plus, so it is skipped here. "+-5" keeps its plus and
    // fails, instead of being read as -5.
    if (text.size() > 1 && text[0] == '+' && text[1] != '-') text.remove_prefix(1);
    N value{};
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // The whole text must be used up: "12a" fails, as do empty text and 300 for a uint8_t.
    if (error != std::errc() || end != text.data() + text.size()) return false;
    number = value;
    return true;
}

bool Parse(std::string_view text, bool& truth) {
    std::string word = LowerCase(std::string(Trimmed(text)));
    bool valid = word == "true" || word == "false";
    if (valid) truth = word == "true";
    return valid;
}

template bool Parse(std::string_view, int8_t&);
template bool Parse(std::string_view, uint8_t&);
template bool Parse(std::string_view, int16_t&);
template bool Parse(std::string_view, uint16_t&);
template bool Parse(std::string_view, int32_t&);
template bool Parse(std::string_view, uint32_t&);
template bool Parse(std::string_view, int64_t&);
template bool Parse(std::string_view, uint64_t&);
template bool Parse(std::string_view, float&);
template bool Parse(std::string_view, double&);

namespace {
// Reads the number before the next mark into `part`, and removes both from `text`. A missing part stays 0.
template<class N> bool Take(std::string_view& text, const char* marks, N& part) {
    size_t end = text.find_first_of(marks);
    // The digit test refuses the plus sign and spaces that Parse would accept, so "2024-+5-1"
    // isn't a date.
    bool valid = text.empty() || (std::isdigit(uint8_t(text[0])) && Parse(text.substr(0, end), part));
    text.remove_prefix(end == text.npos ? text.size() : end + 1);
    return valid;
}
}

bool Parse(std::string_view text, DateTime& time) {
    text = Trimmed(text);
    int year = 0;
    unsigned month = 0, day = 0, hour = 0, minute = 0;
    double second = 0;
    if (!Take(text, "-/", year) || !Take(text, "-/", month) || !Take(text, " T", day)) return false;
    if (!Take(text, ":", hour) || !Take(text, ":", minute) || !Take(text, "", second)) return false;
    std::chrono::year_month_day date{std::chrono::year(year), std::chrono::month(month), std::chrono::day(day)};
    // ok() knows the month lengths, so 2023-02-29 fails. A missing day is still 0 and fails too.
    if (!date.ok() || year < 1 || year > 9999 || hour > 23 || minute > 59 || second >= 60) return false;
    constexpr auto first = std::chrono::sys_days(std::chrono::year(1) / 1 / 1);
    int64_t minutes = (std::chrono::sys_days(date) - first) / std::chrono::minutes(1) + hour * 60 + minute;
    // Ticks of 100 ns since the start of year 1: 0001-01-02 00:01:00.5 has 1441 minutes and gives
    // 864,605,000,000.
    time = {minutes * 60 * 10'000'000 + std::llround(second * 1e7)};
    return true;
}

std::string LowerCase(std::string text) {
    for (char& c : text)
        if (c >= 'A' && c <= 'Z') c = char(c - 'A' + 'a');
    return text;
}
