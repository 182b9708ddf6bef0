/*
 * Turns the system clock's time since its epoch into a DateTime counted in units of 100
 * nanoseconds, plus a fixed offset.
 */
#pragma once
#include "engine/object/date_time.h"
#include <chrono>

namespace LocalClock {
inline DateTime Now() { // the device's
    return {621'355'968'000'000'000 +
            std::chrono::duration_cast<std::chrono::nanoseconds>(std::chrono::system_clock::now().time_since_epoch())
                    .count() /
                100};
}
}
