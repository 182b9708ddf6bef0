#pragma once
#include "engine/object/date_time.h"

// In UTC: the device's time when the game began, counted on. A test may set it; it then moves with the frames.
namespace LocalClock {
DateTime Now();
void Set(DateTime now);
TimeSpan UtcOffset(); // of the device's time zone, now
}
