#pragma once
#include "engine/math/vec2.h"
#include "engine/render/color.h"
#include "engine/render/flat/fonts.h"

namespace gfx {
struct TextStyle {
    int size = 24;
    bool bold = false, italic = false;
    bool plain = false; // marks are text like any other
    Vec2 spacing = {};  // added between characters and between lines
    int maxLines = 0;   // what follows is left out; 0: any number
    friend bool operator==(const TextStyle&, const TextStyle&) = default;
};

// A text broken into lines that are no wider than its box. Marks colour what stands between them: [4D3100]brown[-],
// [FF000080]half of a red[-]; or underline it: [u]a link[/u].
struct Layout {
    struct Line { // of the glyphs
        size_t first, count;
        float width;
    };
    struct Mark {
        bool colored = false;
        Color color;
        bool underlined = false;
    };
    TextStyle style;
    std::vector<Fonts::Glyph> glyphs; // their advance for the size of `style`, spacing and kerning included
    std::vector<Mark> marks;          // of each glyph
    std::vector<Line> lines;
    float width = 0, height = 0; // as printed

    Layout() = default;
    // A box of width or height 0 has no limit there. A text that shrinks takes the largest size in which it fits;
    // one that doesn't loses the lines that find no room.
    Layout(std::string_view text, const TextStyle& style, Vec2 box, bool shrinks);
    float LineHeight() const;
    float Ascent() const;

private:
    std::vector<Fonts::Glyph> Read(std::string_view text);                            // and fills `marks`
    void Break(const std::vector<Fonts::Glyph>& text, float boxWidth, bool anywhere); // even within words
    void KeepLines(size_t most);
    void AddLine(size_t first, size_t end);
};
std::string WithoutMarks(std::string_view text);
std::string MarkOf(Color color); // [4D3100]
std::u32string Characters(std::string_view utf8);
int Units(std::u32string_view characters); // of 16 bits, by which texts are limited
std::string Utf8(std::u32string_view characters);
}
