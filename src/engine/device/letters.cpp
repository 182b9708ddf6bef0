/*
 * Uses ICU for case, character and word rules, which it applies to UTF-16. Each function first
 * converts its text, so positions from ICU count UTF-16 units, not bytes or code points, and must
 * be converted back or used on the converted text.
 */
#include "engine/device/letters.h"
#include <memory>
#include <unicode/brkiter.h>

namespace Letters {
static icu::UnicodeString ToUnicodeString(std::string_view text) {
    return icu::UnicodeString::fromUTF8({text.data(), int32_t(text.size())});
}

bool ContainsIgnoringCase(std::string_view text, std::string_view part) {
    // ICU's indexOf doesn't find an empty string, so that case is answered first.
    return part.empty() || ToUnicodeString(text).foldCase().indexOf(ToUnicodeString(part).foldCase()) >= 0;
}

std::string Truncate(std::string_view text, int mostUnits) {
    auto units = ToUnicodeString(text);
    if (units.length() <= mostUnits) return std::string(text);
    UErrorCode error = U_ZERO_ERROR;
    std::unique_ptr<icu::BreakIterator> ends(
        icu::BreakIterator::createCharacterInstance(icu::Locale::getRoot(), error));
    if (U_FAILURE(error)) return "";
    ends->setText(units);
    std::string cut;
    // Finds the last boundary at or before mostUnits. With a limit of 2, "a" and an emoji of 2
    // units have boundaries at 0, 1 and 3, so only "a" remains. If even the first character is too
    // long, the result is empty.
    return units.tempSubString(0, std::max(0, ends->preceding(mostUnits + 1))).toUTF8String(cut);
}

std::vector<bool> WordEnds(std::u32string_view text) {
    // If ICU can't supply its word rules, every character counts as the end of a word.
    std::vector<bool> isEnd(text.size(), true);
    UErrorCode error = U_ZERO_ERROR;
    std::unique_ptr<icu::BreakIterator> words(icu::BreakIterator::createWordInstance(icu::Locale::getChinese(), error));
    if (U_FAILURE(error)) return isEnd;
    icu::UnicodeString units;
    for (char32_t c : text) units.append(UChar32(c));
    words->setText(units);
    for (int32_t i = 0, unit = 0; i < int32_t(text.size()); ++i) {
        // Moves past one whole code point, which may be two units, so `unit` stays just behind
        // character i.
        unit = units.moveIndex32(unit, 1);
        isEnd[size_t(i)] = words->isBoundary(unit);
    }
    return isEnd;
}
}
