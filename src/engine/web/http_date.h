// Dates in the format of HTTP headers: Tue, 05 Mar 2024 12:00:00 GMT
#pragma once
#include "engine/object/date_time.h"
#include <optional>
#include <string>

std::string ToHttpDate(DateTime utc);
std::optional<DateTime> FromHttpDate(const std::string& text); // nullopt: it isn't a date
