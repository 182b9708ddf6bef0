/*
 * Splits written dialog text into pages of plain lines and records the styles and tags found in
 * it. Parse walks from front to back and lets ReadDialogMark try each position first; whatever
 * isn't a mark is copied. A mark adds nothing to the plain text, so the plain length so far is its
 * position.
 */
#include "characters/dialogs/talk/dialog_text.h"
#include <algorithm>

// Reads the mark at the beginning of `rest` and returns its length. 0: there is no mark.
static size_t ReadDialogMark(std::string_view rest, size_t pos, DialogText& into) {
    constexpr std::string_view styleLetters = "bBMm", tagLetters = "EFA"; // in the order of Style and of TagKind
    size_t end = rest.starts_with('[') ? rest.find(']') : rest.npos;
    // "[]" stays text. From here on, rest[2] exists, if only as the closing bracket.
    if (end == rest.npos || end < 2) return 0;
    if (rest[1] == ':') {
        if (size_t style = styleLetters.find(rest[2]); style != rest.npos && end == 3)
            into.styles.push_back({pos, DialogText::Style(style)});
        return end + 1;
    }
    size_t kind = tagLetters.find(rest[1]);
    if (kind == rest.npos || (rest[2] != ':' && rest[2] != ';')) return 0;
    auto name = rest.substr(3, end - 3);
    if (DialogText::TagKind(kind) == DialogText::TagKind::FacialExpr) name = name.substr(0, name.find(','));
    into.tags.push_back({pos, DialogText::TagKind(kind), std::string(name), /*listener=*/rest[2] == ';'});
    return end + 1;
}

DialogText DialogText::Parse(std::string_view written, int linesPerPage) {
    DialogText result;
    std::string plain;
    while (!written.empty()) {
        size_t length = ReadDialogMark(written, plain.size(), result);
        if (length == 0) {
            bool isBreak = written.starts_with("\\n");
            plain += isBreak ? '\n' : written[0];
            // A written \n directly before a real line feed makes one break, not two.
            length = written.starts_with("\\n\n") ? 3 : isBreak ? 2 : 1;
        }
        written.remove_prefix(length);
    }
    plain += '\n';
    for (size_t from = 0, line = 0; from < plain.size(); ++line) {
        // With 2 lines per page, 5 lines give pages of 2, 2 and 1.
        if (line % size_t(std::max(linesPerPage, 1)) == 0) result.pages.emplace_back();
        size_t end = plain.find('\n', from) + 1;
        result.pages.back() += plain.substr(from, end - from);
        from = end;
    }
    return result;
}
