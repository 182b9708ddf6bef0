#include "services/rules/calendar.h"
#include <ctime>

namespace Rules {
static constexpr int64_t oneDay = Days(1).ticks;

static TimeSpan UtcOffset(DateTime at) { // including daylight saving time, if `at` is in it
    time_t seconds = (at.ticks - DateTime::Year1970) / Seconds(1).ticks;
    tm local{};
    localtime_r(&seconds, &local);
    return Seconds(double(local.tm_gmtoff));
}

int64_t DayNo(DateTime at) { return (at + UtcOffset(at)).ticks / oneDay; }

DateTime StartOfDay(int64_t dayNo) {
    DateTime midnight{dayNo * oneDay}, start = midnight - UtcOffset(midnight - UtcOffset(midnight));
    // In some countries daylight saving time begins at midnight. That day then starts at one o'clock.
    return DayNo(start) < dayNo ? midnight - UtcOffset(start) : start;
}

Round CurrentOrNextRound(DateTime startAt, DateTime endAt, int cycleInDays) {
    const int64_t cycle = cycleInDays * oneDay, sinceEnd = (Now() - endAt).ticks;
    int64_t turn = (sinceEnd >= 0 ? sinceEnd : sinceEnd - cycle + 1) / cycle + 1; // rounded down, even if negative
    TimeSpan shift{turn * cycle};
    return {turn, shift, startAt + shift, endAt + shift};
}
}
