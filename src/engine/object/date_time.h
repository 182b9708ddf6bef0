#pragma once
#include <compare>
#include <cstdint>

struct TimeSpan { // ticks of 100 ns
    int64_t ticks = 0;
    double Seconds() const { return double(ticks) / 1e7; }
    auto operator<=>(const TimeSpan&) const = default;
};
struct DateTime {                                            // ticks since 0001-01-01, no zone
    static constexpr int64_t LastTick = 3155378975999999999; // of the year 9999
    int64_t ticks = 0;
    auto operator<=>(const DateTime&) const = default;
};
constexpr DateTime operator+(DateTime t, TimeSpan s) { return {t.ticks + s.ticks}; }
constexpr TimeSpan operator-(DateTime a, DateTime b) { return {a.ticks - b.ticks}; }
constexpr TimeSpan Seconds(double n) { return {int64_t(n * 1e7)}; }
constexpr TimeSpan Minutes(double n) { return Seconds(n * 60); }
