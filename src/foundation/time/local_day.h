// The player's days: they end at midnight by the device's clock and time zone.
#pragma once
#include "engine/time/local_clock.h"

inline bool IsToday(DateTime time) {
    TimeSpan offset = LocalClock::UtcOffset();
    auto dayOf = [offset](DateTime moment) { return (moment + offset).ticks / Days(1).ticks; };
    return dayOf(time) == dayOf(LocalClock::Now());
}
