/*
 * Holds points in time and durations as 64-bit tick counts, so adding, subtracting and comparing
 * work on whole numbers. Doubles appear only in the conversions to and from seconds, minutes,
 * hours and days.
 */
#pragma once
#include <compare>
#include <cstdint>

struct TimeSpan { // ticks of 100 ns
    int64_t ticks = 0;
    double Seconds() const { return double(ticks) / 1e7; }
    double Minutes() const { return Seconds() / 60; }
    double Hours() const { return Minutes() / 60; }
    double Days() const { return Hours() / 24; }
    auto operator<=>(const TimeSpan&) const = default;
};
struct DateTime {                                            // ticks since 0001-01-01, without a time zone
    static constexpr int64_t LastTick = 3155378975999999999; // the last tick of the year 9999
    // One second after the epoch is therefore Year1970 + 10000000 ticks.
    static constexpr int64_t Year1970 = 621355968000000000;  // the first tick of 1970, the Unix epoch
    int64_t ticks = 0;
    auto operator<=>(const DateTime&) const = default;
};
constexpr DateTime operator+(DateTime t, TimeSpan s) { return {t.ticks + s.ticks}; }
constexpr DateTime operator-(DateTime t, TimeSpan s) { return {t.ticks - s.ticks}; }
constexpr DateTime& operator+=(DateTime& t, TimeSpan s) { return t = t + s; }
constexpr TimeSpan operator+(TimeSpan a, TimeSpan b) { return {a.ticks + b.ticks}; }
constexpr TimeSpan operator-(TimeSpan a, TimeSpan b) { return {a.ticks - b.ticks}; }
constexpr TimeSpan operator*(TimeSpan s, int64_t times) { return {s.ticks * times}; }
constexpr TimeSpan operator-(DateTime a, DateTime b) { return {a.ticks - b.ticks}; }
// The cast drops fractions of a tick, toward zero. Seconds(0.25) gives 2500000 ticks.
constexpr TimeSpan Seconds(double n) { return {int64_t(n * 1e7)}; }
constexpr TimeSpan Minutes(double n) { return Seconds(n * 60); }
// Longer units go down through the shorter ones: Hours(0.5) calls Minutes(30), which calls
// Seconds(1800).
constexpr TimeSpan Hours(double n) { return Minutes(n * 60); }
constexpr TimeSpan Days(double n) { return Hours(n * 24); }
