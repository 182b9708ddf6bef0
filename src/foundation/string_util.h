#pragma once
#include "engine/object/date_time.h"
#include <string>

namespace StringUtil {
std::string ToNumberString(double n);           // 12,345
std::string GetShortTimeSpanString(TimeSpan t); // 3d, 5h, 12m, 40s
}
