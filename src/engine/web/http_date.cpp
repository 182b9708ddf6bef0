/*
 * Converts between DateTime ticks and HTTP dates by way of Unix seconds, so fractions of a second
 * are lost.
 */
#include "engine/web/http_date.h"
#include <ctime>
#include <curl/curl.h>

static constexpr int64_t TicksPerSecond = 10'000'000, Epoch = DateTime::Year1970 / TicksPerSecond;

std::string ToHttpDate(DateTime utc) {
    std::time_t seconds = utc.ticks / TicksPerSecond - Epoch;
    std::tm parts;
    char text[32];
    std::strftime(text, sizeof text, "%a, %d %b %Y %H:%M:%S GMT", gmtime_r(&seconds, &parts));
    return text;
}

std::optional<DateTime> FromHttpDate(const std::string& text) {
    std::time_t seconds = curl_getdate(text.c_str(), nullptr);
    // The result is -1 for unreadable text. Dates before 1970 are negative as well and also give
    // nullopt.
    if (seconds < 0) return std::nullopt;
    return DateTime{(seconds + Epoch) * TicksPerSecond};
}
