#include "engine/device/letters.h"
#include <memory>
#include <unicode/brkiter.h>

namespace Letters {
static icu::UnicodeString Units(std::string_view text) {
    return icu::UnicodeString::fromUTF8({text.data(), int32_t(text.size())});
}

bool Contains(std::string_view text, std::string_view part) {
    return part.empty() || Units(text).foldCase().indexOf(Units(part).foldCase()) >= 0;
}

std::string Cut(std::string_view text, int mostUnits) {
    auto units = Units(text);
    if (units.length() <= mostUnits) return std::string(text);
    UErrorCode error = U_ZERO_ERROR;
    std::unique_ptr<icu::BreakIterator> ends(
        icu::BreakIterator::createCharacterInstance(icu::Locale::getRoot(), error));
    if (U_FAILURE(error)) return "";
    ends->setText(units);
    std::string cut;
    return units.tempSubString(0, std::max(0, ends->preceding(mostUnits + 1))).toUTF8String(cut);
}
}
