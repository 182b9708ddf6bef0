#pragma once
#include "engine/math/vec2.h"
#include "engine/render/color.h"
#include "engine/render/flat/fonts.h"

namespace gfx {
struct TextStyle {
    int size = 24;
    bool bold = false, italic = false;
    bool plain = false; // marks such as [u] are shown as normal text
    Vec2 spacing = {};  // added between characters and between lines
    int maxLines = 0;   // any further lines are left out; 0: no limit
    friend bool operator==(const TextStyle&, const TextStyle&) = default;
};

// Text broken into lines to fit into a box. Marks colour a part of the text: [4D3100]brown[-],
// [FF000080]half-transparent red[-]; or underline it: [u]a link[/u].
struct Layout {
    struct Line { // a range of `glyphs`
        size_t first, count;
        float width;
    };
    struct Mark {
        bool colored = false;
        Color color;
        bool underlined = false;
    };
    TextStyle style;
    std::vector<Fonts::Glyph> glyphs; // with their advance for the size of `style`, including spacing and kerning
    std::vector<Mark> marks;          // one for each glyph
    std::vector<Line> lines;
    float width = 0, height = 0; // the size of the text itself, not of its box

    Layout() = default;
    // A width or height of 0 sets no limit. If the text `shrinks`, it gets the largest size at which it fits the box,
    // but not less than 8. Otherwise, the lines that don't fit are left out.
    Layout(std::string_view text, const TextStyle& style, Vec2 box, bool shrinks);
    float LineHeight() const;
    float Ascent() const;

private:
    std::vector<Fonts::Glyph> Read(std::string_view text);                            // also fills `marks`
    void Break(const std::vector<Fonts::Glyph>& text, float boxWidth, bool anywhere); // anywhere: even within words
    void LimitLines(size_t most);
    void AddLine(size_t first, size_t end);
};
std::string WithoutMarkup(std::string_view text);
std::string ColorMarkup(Color color); // returns a mark such as [4D3100]
std::u32string Characters(std::string_view utf8);
int Utf16Length(std::u32string_view characters); // the length in UTF-16 units, which limits what players can type
std::string Utf8(std::u32string_view characters);
}
