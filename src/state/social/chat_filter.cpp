/*
 * Searches upper-case copies of the text and of each word, while the caller's own spelling is kept
 * for the result. This works only while both versions of the text have equal length, so that a
 * position found in one is valid in the other.
 */
#include "state/social/chat_filter.h"
#include "protocol/list_search.h"
#include "protocol/town.h"
#include "state/tables/presets.h"
#include <algorithm>
#include <unicode/uchar.h>
#include <unicode/unistr.h>

namespace DataHelper {
// Converts each UTF-16 unit separately, so that positions in the result are the same as in the text.
static icu::UnicodeString UpperCaseUnits(icu::UnicodeString text) {
    // A full conversion could change the length, such as "ß" to "SS", and shift all later
    // positions.
    for (int32_t i = 0; i < text.length(); ++i) text.setCharAt(i, char16_t(u_toupper(text[i])));
    return text;
}

static icu::UnicodeString WithoutOuterSpace(const icu::UnicodeString& text) {
    int32_t first = 0, end = text.length();
    while (first < end && u_isUWhiteSpace(text[first])) ++first;
    while (first < end && u_isUWhiteSpace(text[end - 1])) --end;
    return {text, first, end - first};
}

List<std::string> LoadChatFilter() { return Presets::LoadWordFilter()->Words; }

bool CanUseName(std::string name, List<std::string> nameFilter) {
    auto upperName = UpperCaseUnits(icu::UnicodeString::fromUTF8(name));
    return std::ranges::none_of(OrEmpty(nameFilter), [&](auto& word) {
        return !word.empty() && upperName.indexOf(UpperCaseUnits(icu::UnicodeString::fromUTF8(word))) >= 0;
    });
}

std::string ApplyFilter(std::string str, List<std::string> filters) {
    constexpr char16_t mask = u'*';
    auto text = WithoutOuterSpace(icu::UnicodeString::fromUTF8(str));
    auto upperText = UpperCaseUnits(text);
    for (auto& word : OrEmpty(filters)) {
        if (word.empty() || word == "*") continue; // replacing these would never end
        auto upperWord = UpperCaseUnits(icu::UnicodeString::fromUTF8(word));
        // With the word "bad", "a BaD b" matches at 2, and both strings become "a * b". The search
        // resumes at the mask itself, so a word that contains * can match again together with it.
        for (int32_t at = upperText.indexOf(upperWord); at >= 0; at = upperText.indexOf(upperWord, at)) {
            text.replace(at, upperWord.length(), mask);
            upperText.replace(at, upperWord.length(), mask);
        }
    }
    std::string filtered;
    return text.toUTF8String(filtered);
}
}
