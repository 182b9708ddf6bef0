/*
 * Turns text with markup into positioned lines of glyphs. Read decodes the text into glyphs of
 * size 1 and stores one mark per glyph; Break scales these and divides them into lines, repeatedly
 * with smaller sizes if the text may shrink. Lines beyond the limit are then dropped and the last
 * one ends with dots. BreakEvenly and KeepLastWordWhole work on a finished layout: they move the
 * borders between lines, but neither the glyphs nor the size change. All of them rely on MayBreak
 * for the permitted positions and on LineOf for measuring.
 */
#include "engine/device/letters.h"
#include "engine/object/text_marks.h"
#include "engine/render/flat/even_lines.h"
#include <algorithm>
#include <cfloat>
#include <charconv>
#include <cmath>
#include <unicode/utf8.h>

namespace gfx {
// Shrinking stops at this size. A text that starts at or below it keeps its size.
static constexpr int SmallestSize = 8;

// Moves `at` past the character, by at least one byte even if the input is invalid, so loops over
// a text come to an end. `at` must be before the end of the text.
static char32_t Next(std::string_view s, int32_t& at) { // invalid UTF-8 becomes a replacement character
    UChar32 c;
    U8_NEXT_OR_FFFD(s.data(), at, int32_t(s.size()), c);
    return char32_t(c);
}

std::u32string Characters(std::string_view s) {
    std::u32string out;
    for (int32_t i = 0; i < int32_t(s.size());) out += Next(s, i);
    return out;
}

// Characters above U+FFFF take two units in UTF-16: one letter and one emoji give 2 + 1 = 3.
int Utf16Length(std::u32string_view characters) {
    return int(characters.size()) + int(std::ranges::count_if(characters, [](char32_t c) { return c > 0xFFFF; }));
}

// The macro doesn't check its input, so the characters must be valid code points.
std::string Utf8(std::u32string_view characters) {
    std::string out;
    for (char32_t c : characters) {
        char bytes[U8_MAX_LENGTH];
        int32_t length = 0;
        U8_APPEND_UNSAFE(bytes, length, c);
        out.append(bytes, size_t(length));
    }
    return out;
}

// Covers the scripts whose lines may break between letters without a space, including Korean
// syllables and full-width punctuation.
static bool IsIdeograph(char32_t c) {
    return (c >= 0x2e80 && c <= 0x9fff) || (c >= 0xac00 && c <= 0xd7a3) || (c >= 0xf900 && c <= 0xffef) || c >= 0x20000;
}

static bool IsForbiddenAtLineStart(char32_t c) {
    return std::u32string_view(U"，。、；：？！）》」』】”’…,.;:?!)%").find(c) != std::u32string_view::npos;
}

// Includes digits, because a number stays on the same line as the Chinese word that it counts.
static bool IsForbiddenAtLineEnd(char32_t c) {
    return std::u32string_view(U"（《「『【“‘(0123456789").find(c) != std::u32string_view::npos;
}

// Between two Latin letters this is false, so such text breaks after spaces only. In 买3个, a line
// may begin with 3, but can't end with it.
static bool MayBreak(char32_t before, char32_t after) {
    if (after == ' ') return false;          // a line may end after the space, but not begin with it
    if (before == ' ') return after != U'×'; // × stays with the name or number before it
    return (IsIdeograph(before) || IsIdeograph(after)) && !IsForbiddenAtLineStart(after) &&
           !IsForbiddenAtLineEnd(before);
}

// Takes RRGGBB or RRGGBBAA. In 4D310080 the lowest byte is the alpha, 128 / 255, and shifting by 8
// bits leaves the colour 4D3100.
static Color ColorOf(std::string_view digits) {
    uint32_t value = 0;
    std::from_chars(digits.data(), digits.data() + digits.size(), value, 16);
    bool hasAlpha = digits.size() == 8;
    Color color = Color::Of(hasAlpha ? value >> 8 : value);
    if (hasAlpha) color.a = float(value & 255) / 255;
    return color;
}

namespace {
struct Marks { // the marks that apply at one position in a text
    // A stack, so that [-] returns to the colour that applied before the last colour mark.
    std::vector<Color> colors;
    bool underlined = false;

    Layout::Mark Current() const { return {!colors.empty(), colors.empty() ? Color() : colors.back(), underlined}; }

    // Colours can be nested, but underlining can't: a single [/u] ends it after any number of [u].
    // The second character tells the two apart. A [-] without an open colour has no effect.
    void Take(std::string_view mark) {
        if (mark == "[u]" || mark == "[/u]")
            underlined = mark[1] == 'u';
        else if (mark != "[-]")
            colors.push_back(ColorOf(mark.substr(1, mark.size() - 2)));
        else if (!colors.empty())
            colors.pop_back();
    }
};
}

// The buffer holds eight characters and the final zero. Clamping keeps each part to two digits, as
// the length requires. Alpha isn't written.
std::string ColorMarkup(Color c) {
    char mark[9];
    auto part = [](float v) { return int(std::round(std::clamp(v, 0.f, 1.f) * 255)); };
    std::snprintf(mark, sizeof mark, "[%02X%02X%02X]", part(c.r), part(c.g), part(c.b));
    return mark;
}

// Brackets are unescaped at the end, after all marks are removed. Otherwise an escaped bracket
// could be taken for the start of a mark.
std::string WithoutMarkup(std::string_view text) {
    std::string out;
    while (!text.empty()) {
        size_t length = MarkupLength(text);
        if (!length) out += text[0];
        text.remove_prefix(std::max<size_t>(length, 1));
    }
    return UnescapeMarkup(out);
}

// The later bytes of a UTF-8 character are between 0x80 and 0xBF, so they can't be mistaken for
// these first bytes.
static bool HasChinese(std::string_view text) { // checks for the first bytes of U+4000 to U+9FFF
    return std::ranges::any_of(text, [](char c) { return uint8_t(c) >= 0xe4 && uint8_t(c) <= 0xe9; });
}

// Adds to `marks` in step with the returned glyphs, so that one index serves both. The advances
// are for size 1, which lets the constructor try several sizes without reading the text again.
std::vector<Fonts::Glyph> Layout::Read(std::string_view text) {
    constexpr std::u32string_view signsOfBothScripts = U"“”‘’…—";
    const bool isChinese = HasChinese(text);
    auto find = [&](char32_t c) {
        bool isWide = isChinese && signsOfBothScripts.find(c) != signsOfBothScripts.npos;
        return isWide ? UIFonts->FindChineseMark(c, style.bold) : UIFonts->Find(c, style.bold);
    };
    std::vector<Fonts::Glyph> plain;
    for (Marks open; !text.empty();) {
        if (size_t length = style.plain ? 0 : MarkupLength(text)) {
            open.Take(text.substr(0, length));
            text.remove_prefix(length);
            continue;
        }
        int32_t length = 0;
        char32_t c = Next(text, length);
        text.remove_prefix(size_t(length));
        if (c == '\r') continue;
        // This comes after the search for marks, so an escaped bracket is shown and doesn't open
        // one.
        if (c == EscapedBracket) c = '[';
        // A line break remains as a glyph without width. Break needs it to end the line, and
        // BreakEvenly to recognize breaks made by hand.
        plain.push_back(c == '\n' ? Fonts::Glyph{0, 0, c, 0} : find(c));
        marks.push_back(open.Current());
        size_t n = plain.size();
        // Kerning is added to the advance of the letter before, because that is what places the
        // next one.
        if (n > 1 && c != '\n') plain[n - 2].advance += UIFonts->Kerning(plain[n - 2], plain[n - 1]);
    }
    return plain;
}

// Measures a range of glyphs that Break has already scaled. Spaces at the end don't count, nor
// does the spacing after the last letter: two letters of 10 with a spacing of 2, then a space,
// give a count of 2 and a width of 22.
static Layout::Line LineOf(const Layout& text, size_t first, size_t end) {
    Layout::Line l{first, end - first, 0};
    while (l.count && text.glyphs[first + l.count - 1].character == ' ') --l.count;
    for (size_t i = first; i < first + l.count; ++i) l.width += text.glyphs[i].advance;
    if (l.count) l.width -= text.style.spacing.x;
    return l;
}

// Ends the last line with … because there is no room for the rest of the text.
static void EndWithDots(Layout& text, float boxWidth) {
    // This is a copy, since scaling the advance must not change the glyph stored in Fonts.
    auto dots = UIFonts->Find(U'…', text.style.bold);
    dots.advance = dots.advance * float(text.style.size) + text.style.spacing.x;
    auto& line = text.lines.back();
    // A width of 0 or less means that there is no limit.
    auto isTooLong = [&] { return boxWidth > 0 && line.width + dots.advance > boxWidth; };
    auto endsBadly = [&] { return IsForbiddenAtLineStart(text.glyphs[line.first + line.count - 1].character); };
    while (line.count > 1 && (isTooLong() || endsBadly())) line = LineOf(text, line.first, line.first + line.count - 1);
    // The dots replace the first glyph after the shortened line. There is one, because this is
    // called only if lines were cut off. The glyphs behind it remain, but no line refers to them.
    const size_t end = line.first + line.count;
    text.glyphs[end] = dots;
    // Gives the dots the colour and underline of the letter before them.
    if (line.count) text.marks[end] = text.marks[end - 1];
    line = LineOf(text, line.first, end + 1);
    text.width = std::ranges::max(text.lines, {}, &Layout::Line::width).width;
}

// Tries one size after another, starting from the same unscaled glyphs, until the text fits or
// can't shrink further. Only then are lines dropped. A text that shrinks is cut by maxLines, but
// not by the height of the box.
Layout::Layout(std::string_view text, const TextStyle& wanted, Vec2 box, bool shrinks) : style(wanted) {
    auto plain = Read(text);
    size_t mostLines = style.maxLines > 0 ? size_t(style.maxLines) : SIZE_MAX;
    for (;; --style.size) {
        // Words may be split only in the last attempt. At larger sizes a word that is too long
        // makes the text wider than the box, which leads to a smaller size instead.
        bool smallest = !shrinks || style.size <= SmallestSize;
        Break(plain, box.x, smallest);
        // A side of 0 or less is unlimited. A single line counts as fitting whatever its height,
        // because fewer lines aren't possible.
        bool fits = (box.x <= 0 || width <= box.x) && (box.y <= 0 || lines.size() == 1 || height <= box.y);
        if (smallest || (fits && lines.size() <= mostLines)) break;
    }
    // The last line needs no spacing below it, so one spacing is added to the box: with a height
    // of 50, a spacing of 2 and lines of 24, 52 / 24 gives 2 lines.
    if (!shrinks && box.y > 0) mostLines = std::min(mostLines, size_t((box.y + style.spacing.y) / LineHeight()));
    // Must be determined before LimitLines removes the surplus lines. At least one line remains,
    // even in a box that is too low for it.
    const bool isCut = lines.size() > std::max<size_t>(mostLines, 1);
    LimitLines(std::max<size_t>(mostLines, 1));
    if (isCut) EndWithDots(*this, box.x);
}

// Rounded up to whole pixels: size 20 gives 23.4, so 24, plus the spacing to the next line.
float Layout::LineHeight() const { return std::ceil(UIFonts->LineHeight() * float(style.size)) + style.spacing.y; }

float Layout::Ascent() const { return std::round(UIFonts->Ascent() * float(style.size)); }

void Layout::AddLine(size_t first, size_t end) { lines.push_back(LineOf(*this, first, end)); }

// Also updates the width and height for the lines that are left. There must be at least one, since
// the maximum of an empty list is undefined.
void Layout::LimitLines(size_t most) {
    lines.resize(std::min(lines.size(), most));
    width = std::ranges::max(lines, {}, &Line::width).width;
    height = float(lines.size()) * LineHeight() - style.spacing.y;
}

// Fills each line as far as possible. `start` is the line's first glyph and `mayBreak` the last
// permitted break after it; if both are equal, there is none yet. With a box of 50 and letters of
// 10, "abc defg" overflows at e: the line ends before d, and the next one starts with x = 10 for
// the d it takes over.
void Layout::Break(const std::vector<Fonts::Glyph>& text, float boxWidth, bool anywhere) {
    glyphs = text;
    lines.clear();
    size_t start = 0, mayBreak = 0;
    float x = 0;
    auto next = [&](size_t at) {
        start = mayBreak = at;
        x = 0;
    };
    for (size_t i = 0; i < glyphs.size(); ++i) {
        auto& g = glyphs[i];
        if (g.character == '\n') {
            AddLine(start, i);
            next(i + 1);
            continue;
        }
        g.advance = g.advance * float(style.size) + style.spacing.x;
        if (i > start && MayBreak(glyphs[i - 1].character, g.character)) mayBreak = i;
        // Spaces may extend beyond the edge, since LineOf removes them. The 0.01 allows for
        // rounding errors, and `i > start` ensures that a line has at least one glyph, however
        // narrow the box is.
        if (boxWidth > 0 && x + g.advance - style.spacing.x > boxWidth + 0.01f && g.character != ' ' && i > start) {
            // Splits the word only if that is allowed. Otherwise the line goes on beyond the edge
            // until a break is possible.
            if (mayBreak == start && anywhere) mayBreak = i;
            if (mayBreak > start) {
                AddLine(start, mayBreak);
                next(mayBreak);
                for (size_t k = start; k < i; ++k) x += glyphs[k].advance;
            }
        }
        x += g.advance;
    }
    // Adds a line even if it is empty, as for an empty text or after a final line break, so there
    // is at least one.
    AddLine(start, glyphs.size());
    LimitLines(lines.size());
}

// ---- even lines

namespace {
// A position where a line may end, and for each number of lines the best way to break the text up to here.
struct LineEnd {
    struct Way {
        // FLT_MAX: the text can't be divided into this number of lines up to here.
        float cost = FLT_MAX;
        size_t begin = 0; // index of the LineEnd where the last line begins
    };
    size_t glyph = 0;           // the next line's first glyph
    float x = 0, lettersTo = 0; // position if the text were one line; lettersTo: the same before trailing spaces
    // What it costs to end a line here, in addition to the cost of the line's length.
    float cost = 0;
    std::vector<Way> ways;
};
}

// Returns the cost of breaking a line between these letters. Costs are squares: 4 is as bad as a line whose length
// differs by 2 characters from the average. In Chinese, breaks within a clause cost more, because no spaces separate the
// words.
static float CostOfLineEnd(char32_t before, char32_t after, bool endsWord) {
    if (IsForbiddenAtLineStart(before)) return 0; // punctuation
    // As bad as a difference of 10 characters, so words are split only if the alternatives are
    // worse.
    if (!endsWord) return 100;
    return IsIdeograph(before) || IsIdeograph(after) ? 20 : 4;
}

// Element i tells whether a word ends after glyph i. Each glyph adds one character, so the indices
// agree.
static std::vector<bool> WordEndsOf(const Layout& text) {
    std::u32string characters;
    for (auto& glyph : text.glyphs) characters += glyph.character;
    return Letters::WordEnds(characters);
}

static std::vector<LineEnd> LineEndsOf(const Layout& text) {
    const size_t mostLines = text.lines.size();
    // The first entry is the start of the text, reached with 0 lines at no cost. The ways are
    // indexed by the number of lines, hence the + 1.
    std::vector<LineEnd> ends{{.ways = std::vector<LineEnd::Way>(mostLines + 1)}};
    ends[0].ways[0].cost = 0;
    float x = 0, lettersTo = 0;
    char32_t lastLetter = 0;
    const auto endsWord = WordEndsOf(text);
    for (size_t i = 0; i < text.glyphs.size(); ++i) {
        char32_t c = text.glyphs[i].character;
        bool isLast = i + 1 == text.glyphs.size();
        x += text.glyphs[i].advance;
        if (c != ' ') {
            // The cost depends on the last letter before any spaces, so a comma followed by a
            // space still counts as punctuation.
            lastLetter = c;
            lettersTo = x;
        }
        char32_t next = isLast ? 0 : text.glyphs[i + 1].character;
        // The end of the text is included in any case and costs nothing, as every solution ends
        // there.
        if (isLast || MayBreak(c, next))
            ends.push_back({i + 1, x, lettersTo, isLast ? 0 : CostOfLineEnd(lastLetter, next, endsWord[i]),
                std::vector<LineEnd::Way>(mostLines + 1)});
    }
    return ends;
}

// Chooses line breaks that make the lines similar in length, preferably at the end of a clause, or at least of a word.
void BreakEvenly(Layout& text, float boxWidth) {
    const size_t count = text.lines.size();
    auto isHandmade = [](auto& glyph) { return glyph.character == '\n'; };
    if (count < 2 || std::ranges::any_of(text.glyphs, isHandmade)) return;
    auto ends = LineEndsOf(text);
    // The last line doesn't reach the end of the glyphs, because lines were cut off or the text
    // ends with spaces.
    if (text.lines.back().first + text.lines.back().count < ends.back().glyph) return;

    const float average = ends.back().x / float(count);
    // Extends the best ways of earlier positions by one line from `begin` to `end`. Those ways are
    // final by then, since begin < end.
    for (size_t end = 1; end < ends.size(); ++end)
        for (size_t begin = end; begin-- > 0;) {
            // The difference is measured in characters: at size 20, a line of 160 with an average
            // of 200 is off by -2 and costs 4.
            float width = ends[end].lettersTo - ends[begin].x, off = (width - average) / float(text.style.size);
            // Earlier beginnings only make the line longer, so the search can stop.
            if (width - text.style.spacing.x > boxWidth + 0.01f) break;
            float cost = off * off + ends[end].cost;
            for (size_t line = 1; line <= count; ++line)
                if (float before = ends[begin].ways[line - 1].cost; before + cost < ends[end].ways[line].cost)
                    ends[end].ways[line] = {before + cost, begin};
        }
    if (ends.back().ways[count].cost == FLT_MAX) return; // a word is longer than a line

    text.width = 0;
    for (size_t line = count, end = ends.size() - 1; line > 0; --line) {
        size_t begin = ends[end].ways[line].begin;
        text.lines[line - 1] = LineOf(text, ends[begin].glyph, ends[end].glyph);
        text.width = std::max(text.width, text.lines[line - 1].width);
        end = begin;
    }
}

// Searches backwards from the start of the last line for the start of its word, and moves the
// border there. If the line already begins with a word, nothing changes.
void KeepLastWordWhole(Layout& text) {
    if (text.lines.size() < 2) return;
    auto &before = text.lines[text.lines.size() - 2], &last = text.lines.back();
    const size_t end = last.first + last.count;
    const auto endsWord = WordEndsOf(text);
    auto mayBegin = [&](size_t i) {
        return endsWord[i - 1] && MayBreak(text.glyphs[i - 1].character, text.glyphs[i].character);
    };
    size_t first = last.first;
    // The line was started by a line break in the text, so it doesn't continue a word. With two or
    // more lines, there is a glyph before the last one.
    if (text.glyphs[first - 1].character == '\n') return;
    while (first > before.first && !mayBegin(first)) --first;
    if (first == before.first) return; // the word is longer than a line
    Layout::Line whole = LineOf(text, first, end);
    // The longer last line must not make the text wider than it was.
    if (whole.width > text.width) return;
    before = LineOf(text, before.first, first);
    last = whole;
}
}
