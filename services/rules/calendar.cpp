#include "services/rules/calendar.h"
#include "engine/time/local_clock.h"

namespace Rules {
static constexpr int64_t oneDay = Days(1).ticks;

int64_t DayNo(DateTime at) { return (at + LocalClock::UtcOffset(at)).ticks / oneDay; }

DateTime StartOfDay(int64_t dayNo) {
    DateTime midnight{dayNo * oneDay};
    return midnight - LocalClock::UtcOffset(midnight - LocalClock::UtcOffset(midnight));
}

Round NextTimeOf(DateTime startAt, DateTime endAt, int cycleInDays) {
    const int64_t cycle = cycleInDays * oneDay, sinceEnd = (Now() - endAt).ticks;
    int64_t turn = (sinceEnd >= 0 ? sinceEnd : sinceEnd - cycle + 1) / cycle + 1; // rounded down, also below 0
    TimeSpan shift{turn * cycle};
    return {turn, shift, startAt + shift, endAt + shift};
}
}
