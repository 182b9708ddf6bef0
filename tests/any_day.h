#pragma once
#include "engine/object/date_time.h"
#include <chrono>

inline DateTime NoonOf(std::chrono::year_month_day date) {
    return DateTime{DateTime::Year1970} + Days(std::chrono::sys_days(date).time_since_epoch().count() + 0.5);
}

// Returns the time for the service's clock in tests that don't need a particular day. It is fixed, so that they don't
// depend on today's date.
inline DateTime AnyDay() { return NoonOf(std::chrono::year(2028) / 2 / 29); }
