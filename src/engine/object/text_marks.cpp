/*
 * Recognises marks at the beginning of a text, and swaps the brackets that would begin one for a
 * special character and back.
 */
#include "engine/object/text_marks.h"
#include <algorithm>

static constexpr std::string_view disarmedBracket = "\uE05B";

size_t MarkupLength(std::string_view text) {
    for (std::string_view mark : {"[-]", "[u]", "[/u]"})
        if (text.starts_with(mark)) return mark.size();
    size_t end = text.substr(0, 10).find(']');
    // The closing bracket must follow 6 or 8 hexadecimal digits.
    if (!text.starts_with('[') || (end != 7 && end != 9)) return 0;
    auto isHex = [](unsigned char c) { return std::isxdigit(c) != 0; };
    return std::ranges::all_of(text.substr(1, end - 1), isHex) ? end + 1 : 0;
}

std::string EscapeMarkup(std::string_view typed) {
    std::string out;
    // Only the bracket is removed, so the text behind it is examined too: in "[[-]" the first
    // bracket stays and the second is replaced.
    for (size_t at; (at = typed.find('[')) != typed.npos; typed.remove_prefix(at + 1)) {
        out += typed.substr(0, at);
        out += MarkupLength(typed.substr(at)) ? disarmedBracket : "[";
    }
    return out.append(typed);
}

std::string UnescapeMarkup(std::string_view escaped) {
    std::string out;
    for (size_t at; (at = escaped.find(disarmedBracket)) != escaped.npos;
        escaped.remove_prefix(at + disarmedBracket.size()))
        out.append(escaped.substr(0, at)) += '[';
    return out.append(escaped);
}
