/*
 * Writes numbers and time spans briefly for display; a span keeps only its largest unit.
 */
#include "foundation/string_util.h"
#include <cmath>

std::string StringUtil::ToNumberString(double n) {
    auto s = std::to_string(std::llround(n));
    // -123 starts at i = 1, which isn't above 1, so no comma follows the minus.
    for (int i = int(s.size()) - 3; i > (s[0] == '-'); i -= 3) s.insert(size_t(i), ",");
    return s;
}

std::string StringUtil::GetShortTimeSpanString(TimeSpan t) {
    auto seconds = int64_t(t.Seconds());
    for (auto [unit, letter] : {std::pair(86400, 'd'), {3600, 'h'}, {60, 'm'}})
        if (seconds >= unit) return std::to_string(seconds / unit) + letter;
    return std::to_string(seconds) + "s";
}
