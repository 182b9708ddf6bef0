#pragma once
#include "engine/render/color.h"
#include "engine/render/fonts.h"

namespace gfx {
// A text broken into lines, in the largest size up to the wanted one in which it fits its box.
struct Layout {
    struct Line {
        size_t first, count;
        float width;
    }; // of the glyphs
    std::vector<Fonts::Glyph> glyphs;
    std::vector<Color> colors; // of each glyph
    std::vector<Line> lines;
    int size;
    float width = 0, height = 0; // as printed
    Layout(std::string_view text, float boxWidth, float boxHeight, int wantedSize, Color color = {});

private:
    void Break(const std::u32string& text, float boxWidth);
};
}
