#pragma once
#include "engine/object/date_time.h"

// The device's clock, in UTC. A test may set it; it then moves with the frames until the game ends.
namespace LocalClock {
DateTime Now();
void Set(DateTime now);
TimeSpan UtcOffset(); // of the device's time zone, now
}
