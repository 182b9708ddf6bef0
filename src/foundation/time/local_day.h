// The player's days, which end at midnight in the device's time zone.
#pragma once
#include "engine/time/local_clock.h"

inline int64_t LocalDayOf(DateTime time) { return (time + LocalClock::UtcOffset()).ticks / Days(1).ticks; }
inline bool IsToday(DateTime time) { return LocalDayOf(time) == LocalDayOf(LocalClock::Now()); }
inline DateTime EndOfLocalDay(DateTime time) { // the next midnight after `time`
    return DateTime{(LocalDayOf(time) + 1) * Days(1).ticks} - LocalClock::UtcOffset();
}
