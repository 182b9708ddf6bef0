/*
 * Formats numbers with the separators of the current Locale's culture. They are fetched on each
 * call, so a change of language takes effect with the next number.
 */
#include "core/locale/number_extensions.h"
#include "core/locale/locale.h"

static NumberStyle PlayersStyle() {
    auto culture = Locale::Current()->Culture();
    return {culture->group, culture->point};
}

std::string ToNumberString(int64_t n, std::string_view format) { return FormatNumber(n, format, PlayersStyle()); }

std::string ToNumberString(double n, std::string_view format) { return FormatNumber(n, format, PlayersStyle()); }

std::string ToNumberString(float n, std::string_view format) { return FormatNumber(n, format, PlayersStyle()); }
