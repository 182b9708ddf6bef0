#pragma once
#include "engine/object/date_time.h"
#include <chrono>

inline DateTime NoonOf(std::chrono::year_month_day date) {
    return DateTime{DateTime::Year1970} + Days(std::chrono::sys_days(date).time_since_epoch().count() + 0.5);
}

// The service's clock in tests that want no certain day: so they go the same way whatever the machine's date is.
inline DateTime AnyDay() { return NoonOf(std::chrono::year(2028) / 2 / 29); }
