#pragma once
#include "engine/object/date_time.h"

// The time in UTC. It is read from the device only once, and then advances independently. If a test sets it, it
// advances with the frames.
namespace LocalClock {
DateTime Now();
void Set(DateTime now);
TimeSpan UtcOffset(); // the current offset of the device's time zone
}
