#pragma once
#include "engine/object/date_time.h"
#include <string>
#include <string_view>

// The fields of a date and time.
struct Calendar {
    int year, month, day, hour, minute, second, millisecond, dayOfYear;
    static Calendar Of(DateTime t);
    DateTime ToDateTime() const; // ignores dayOfYear
    static int DaysInMonth(int year, int month);
};
DateTime ToDateTimeFromEpoch(int64_t seconds); // `seconds`: since 1970, in UTC

// The clock in milliseconds since 1970, and dates in UTC+8, as used in logs.
namespace TimeUtil {
inline constexpr char TimeFormat[] = "yyyy-MM-dd HH:mm:ss";
inline constexpr DateTime BaseTime{DateTime::Year1970};
inline constexpr int64_t TimeOffset = 8 * 3'600'000;
void Initialize(int64_t timestamp); // sets the clock
int64_t GetDateTime();
DateTime GetCalendar(int64_t timestamp = GetDateTime());
int64_t GetZeroTime(); // the end of today, in milliseconds since the year 1
std::string GetDateString(std::string_view format = TimeFormat);
std::string GetDateString(int64_t timestamp, std::string_view format = TimeFormat);
bool IsSameYear(int64_t a, int64_t b);
bool IsSameMonth(int64_t a, int64_t b);
bool IsSameDay(int64_t a, int64_t b);
bool IsSameHour(int64_t a, int64_t b);
bool IsSameMinute(int64_t a, int64_t b);
bool IsSameSecond(int64_t a, int64_t b);
}
