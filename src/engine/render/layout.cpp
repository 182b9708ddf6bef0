/*
 * Turns marked UTF-8 text into lines of glyphs that fit a box. The constructor decodes the text,
 * takes the colour tags out while noting a colour for each remaining character, and then calls
 * Break at ever smaller sizes until the result fits or the size is down to 8. Break rebuilds the
 * glyphs, lines and measurements each time, but the colours are filled only once, so glyphs must
 * keep one entry per character.
 */
#include "engine/render/layout.h"

namespace gfx {
static std::u32string Decode(std::string_view s) {
    std::u32string out;
    for (size_t i = 0; i < s.size();) {
        auto c = uint8_t(s[i]);
        size_t length = c < 0x80 ? 1 : c < 0xe0 ? 2 : c < 0xf0 ? 3 : 4;
        // The mask removes the length marker of the first byte. For C3 A9 the length is 2, so C3 &
        // 1F gives 3, and 3 << 6 | 29 gives E9.
        char32_t code = length == 1 ? c : c & (0x7f >> length);
        for (size_t k = 1; k < length && i + k < s.size(); ++k) code = code << 6 | (uint8_t(s[i + k]) & 0x3f);
        out += code;
        i += length;
    }
    return out;
}

static bool IsIdeograph(char32_t c) {
    return (c >= 0x2e80 && c <= 0x9fff) || (c >= 0xac00 && c <= 0xd7a3) || (c >= 0xf900 && c <= 0xffef) || c >= 0x20000;
}

static bool NeverFirst(char32_t c) {
    return std::u32string_view(U"，。、；：？！）》」』】”’…,.;:?!)%").find(c) != std::u32string_view::npos;
}

static bool NeverLast(char32_t c) { return std::u32string_view(U"（《「『【“‘(").find(c) != std::u32string_view::npos; }

static bool MayBreak(char32_t before, char32_t after) {
    return before == ' ' || ((IsIdeograph(before) || IsIdeograph(after)) && !NeverFirst(after) && !NeverLast(before));
}

Layout::Layout(std::string_view marked, float boxWidth, float boxHeight, int wantedSize, Color color)
    : size(wantedSize) {
    std::u32string text, in = Decode(marked);
    std::vector<Color> stack{color};
    for (size_t i = 0; i < in.size(); ++i) {
        if (in.compare(i, 3, U"[-]") == 0) {
            // The base colour stays on the stack, so a surplus end tag has no effect.
            if (stack.size() > 1) stack.pop_back();
            i += 2;
        } else if (in[i] == '[' && i + 7 < in.size() && in[i + 7] == ']') {
            stack.push_back(Color::Of(
                uint32_t(std::stoul(std::string(in.begin() + long(i) + 1, in.begin() + long(i) + 7), nullptr, 16))));
            // A start tag such as [ff8000] has 8 characters; the loop's own step skips the last.
            i += 7;
        } else {
            text += in[i];
            colors.push_back(stack.back());
        }
    }
    for (;; --size) {
        Break(text, boxWidth);
        // A box side of 0 or less sets no limit, and a single line is never too high.
        if (size <= 8 ||
            ((boxWidth <= 0 || width <= boxWidth) && (boxHeight <= 0 || lines.size() == 1 || height <= boxHeight)))
            return;
    }
}

void Layout::Break(const std::u32string& text, float boxWidth) {
    glyphs.clear();
    lines.clear();
    width = 0;
    auto add = [&](size_t first, size_t end) {
        // Trailing spaces don't count towards the line's width but stay in `glyphs`, so that
        // indices still match `colors`.
        Line l{first, end - first, 0};
        while (l.count && glyphs[first + l.count - 1].character == ' ') --l.count;
        for (size_t i = first; i < first + l.count; ++i) l.width += glyphs[i].advance;
        width = std::max(width, l.width);
        lines.push_back(l);
    };
    // The `<=` gives an empty text one line, and "a\n" two, the second of them empty.
    for (size_t at = 0; at <= text.size();) {
        size_t end = std::min(text.find(U'\n', at), text.size());
        auto& shaped = UIFonts->Shape(std::u32string_view(text).substr(at, end - at), size);
        size_t start = glyphs.size(), mayBreak = start;
        glyphs.insert(glyphs.end(), shaped.begin(), shaped.end());
        float x = 0;
        for (size_t i = start; i < glyphs.size(); ++i) {
            if (i > start && MayBreak(glyphs[i - 1].character, glyphs[i].character)) mayBreak = i;
            // Without a permitted break since `start`, a long word runs past the box. Spaces never
            // cause a break, because `add` cuts them off.
            if (boxWidth > 0 && x + glyphs[i].advance > boxWidth && glyphs[i].character != ' ' && mayBreak > start) {
                add(start, mayBreak);
                start = mayBreak;
                x = 0;
                for (size_t k = start; k < i; ++k) x += glyphs[k].advance;
            }
            x += glyphs[i].advance;
        }
        add(start, glyphs.size());
        if (end < text.size()) glyphs.push_back({0, 0, U'\n', 0}); // keeps glyphs and colours in step
        at = end + 1;
    }
    height = float(lines.size()) * UIFonts->LineHeight(size);
}
}
