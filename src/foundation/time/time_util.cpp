/*
 * Keeps a clock as a reference timestamp plus the local time that has passed since it was set, and
 * converts timestamps to UTC+8 dates. Initialize stores both halves of the reference, and
 * GetDateTime combines them. Comparisons and formatting go through GetCalendar, so they share one
 * time offset.
 */
#include "foundation/time/time_util.h"
#include "engine/device/culture.h"
#include "engine/object/per_game.h"
#include "engine/time/local_clock.h"
#include <chrono>

namespace {
constexpr int64_t ticksPerMillisecond = 10'000;

using TimeUtil::BaseTime;
using Ticks = std::chrono::duration<int64_t, std::ratio<1, 10'000'000>>;
using Day = std::chrono::sys_days;

struct Reference final : Obj {
    // Until Initialize runs, these values make GetDateTime return the local clock's own
    // milliseconds since 1970.
    int64_t timestamp = 0, at = BaseTime.ticks;
    Ref<Culture> culture = Culture::Invariant();
};

PerGame<Reference> reference;

// Numbers the periods in UTC+8 and compares the numbers. For days, 57'599'999 and 57'600'000
// differ, because the second is midnight in UTC+8.
bool SamePeriod(int64_t a, int64_t b, int64_t milliseconds) { // `milliseconds` must divide a day evenly
    auto period = [=](int64_t t) {
        return (TimeUtil::GetCalendar(t) - DateTime()).ticks / ticksPerMillisecond / milliseconds;
    };
    return period(a) == period(b);
}
}

Calendar Calendar::Of(DateTime t) {
    Ticks since1970(t.ticks - BaseTime.ticks);
    // Rounding down, not towards zero, keeps the time of day from being negative before 1970: one
    // tick before 1970 belongs to 31 December 1969, at 23:59:59.999.
    auto day = std::chrono::floor<std::chrono::days>(since1970);
    std::chrono::year_month_day date{Day(day)};
    std::chrono::hh_mm_ss time(std::chrono::duration_cast<std::chrono::milliseconds>(since1970 - day));
    // The last field counts from 1, so 1 January is day 1.
    return {int(date.year()), int(unsigned(date.month())), int(unsigned(date.day())), int(time.hours().count()),
        int(time.minutes().count()), int(time.seconds().count()), int(time.subseconds().count()),
        int((Day(day) - Day(date.year() / 1 / 1)).count()) + 1};
}

DateTime Calendar::ToDateTime() const {
    using namespace std::chrono;
    auto date = Day(std::chrono::year(year) / month / day);
    return {BaseTime.ticks +
            Ticks(date.time_since_epoch() + hours(hour) + minutes(minute) + seconds(second) + milliseconds(millisecond))
                .count()};
}

int Calendar::DaysInMonth(int year, int month) {
    return int(unsigned((std::chrono::year(year) / month / std::chrono::last).day()));
}

DateTime ToDateTimeFromEpoch(int64_t seconds) { return {BaseTime.ticks + seconds * 1000 * ticksPerMillisecond}; }

namespace TimeUtil {
void Initialize(int64_t timestamp) {
    reference->timestamp = timestamp;
    reference->at = LocalClock::Now().ticks;
}

int64_t GetDateTime() { return reference->timestamp + (LocalClock::Now().ticks - reference->at) / ticksPerMillisecond; }

DateTime GetCalendar(int64_t timestamp) { return {BaseTime.ticks + (timestamp + TimeOffset) * ticksPerMillisecond}; }

int64_t GetZeroTime() {
    constexpr int64_t day = 86'400'000;
    // Whole days since the year 1, in UTC+8. The result is the last millisecond of that day: for
    // day number 0 it would be 86'399'999.
    int64_t today = GetCalendar().ticks / ticksPerMillisecond / day;
    return (today + 1) * day - 1;
}

std::string GetDateString(std::string_view format) { return GetDateString(GetDateTime(), format); }

std::string GetDateString(int64_t timestamp, std::string_view format) {
    return reference->culture->FormatDate(GetCalendar(timestamp), std::string(format));
}

bool IsSameYear(int64_t a, int64_t b) { return Calendar::Of(GetCalendar(a)).year == Calendar::Of(GetCalendar(b)).year; }

bool IsSameMonth(int64_t a, int64_t b) {
    // The year must match too, or March of two different years would count as the same month.
    return IsSameYear(a, b) && Calendar::Of(GetCalendar(a)).month == Calendar::Of(GetCalendar(b)).month;
}

bool IsSameDay(int64_t a, int64_t b) { return SamePeriod(a, b, 86'400'000); }

bool IsSameHour(int64_t a, int64_t b) { return SamePeriod(a, b, 3'600'000); }

bool IsSameMinute(int64_t a, int64_t b) { return SamePeriod(a, b, 60'000); }

bool IsSameSecond(int64_t a, int64_t b) { return SamePeriod(a, b, 1000); }
}
