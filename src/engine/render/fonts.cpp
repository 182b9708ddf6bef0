/*
 * Uses FreeType to measure characters and to render their pictures into one shared atlas. Shape
 * caches its results by text and size, PictureOf by face, glyph and size. All faces share one
 * current size, so methods that measure or render call SetSize first.
 */
#include "engine/render/fonts.h"
#include <algorithm>
#include <cmath>
#include <filesystem>
#include <ft2build.h>
#include <stdexcept>
#include FT_FREETYPE_H

namespace gfx {
Fonts::Fonts() : atlas(size_t(AtlasSize) * AtlasSize) {
    if (FT_Init_FreeType(&library_)) throw std::runtime_error("FreeType");
    for (auto file :
        {"/usr/share/fonts/truetype/wqy/wqy-microhei.ttc", "/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf"})
        if (std::filesystem::exists(file)) Add(file); // TODO the game's own fonts, from assets/
    if (faces_.empty()) throw std::runtime_error("no font: install fonts-wqy-microhei");
}

Fonts::~Fonts() {
    // Faces go first, because FT_Done_FreeType also destroys those that are left.
    for (FT_Face f : faces_) FT_Done_Face(f);
    FT_Done_FreeType(library_);
}

void Fonts::Add(const std::string& file) {
    FT_Face f;
    if (FT_New_Face(library_, file.c_str(), 0, &f)) throw std::runtime_error("font " + file);
    faces_.push_back(f);
    // Makes the next SetSize reach the new face too, even if the requested size is the same as
    // before.
    size_ = 0;
}

void Fonts::SetSize(int size) {
    if (std::exchange(size_, size) != size)
        for (FT_Face f : faces_) FT_Set_Pixel_Sizes(f, 0, FT_UInt(size));
}

float Fonts::Ascent(int size) {
    SetSize(size);
    // FreeType counts in 1/64 pixel: 1216 becomes 19. The first face alone decides, so fallback
    // characters don't change the line's metrics.
    return std::round(float(faces_[0]->size->metrics.ascender) / 64);
}

float Fonts::LineHeight(int size) {
    SetSize(size);
    return std::ceil(float(faces_[0]->size->metrics.height) / 64);
}

const std::vector<Fonts::Glyph>& Fonts::Shape(std::u32string_view text, int size) {
    // Ends the life of references returned earlier; merely adding entries doesn't move them.
    if (shaped_.size() > 4000) shaped_.clear();
    // The size is appended as a last character, so one text in two sizes gets two entries.
    auto [known, isNew] = shaped_.try_emplace(std::u32string(text) + char32_t(size));
    auto& glyphs = known->second;
    if (!isNew) return glyphs;
    SetSize(size);
    for (char32_t c : text) {
        uint32_t face = 0;
        while (face + 1 < faces_.size() && !FT_Get_Char_Index(faces_[face], c)) ++face;
        uint32_t id = FT_Get_Char_Index(faces_[face], c);
        FT_Vector kerning;
        // Kerning is defined within one face, and is added to the advance of the preceding glyph.
        if (!glyphs.empty() && glyphs.back().face == face &&
            !FT_Get_Kerning(faces_[face], glyphs.back().id, id, FT_KERNING_UNFITTED, &kerning))
            glyphs.back().advance += float(kerning.x) / 64;
        FT_Load_Glyph(faces_[face], id, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP);
        glyphs.push_back({face, id, c, float(faces_[face]->glyph->linearHoriAdvance) / 65536});
    }
    return glyphs;
}

const Fonts::Picture& Fonts::PictureOf(const Glyph& g, int size) {
    auto [known, isNew] = pictures_.try_emplace({g.face, g.id, size});
    if (!isNew) return known->second;
    SetSize(size);
    FT_GlyphSlot slot = faces_[g.face]->glyph;
    FT_Load_Glyph(faces_[g.face], g.id, FT_LOAD_RENDER | FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP);
    int w = int(slot->bitmap.width), h = int(slot->bitmap.rows);
    // Starts a new row below the tallest glyph of this one. At penX_ = 2030, a width of 20 would
    // need 2051 pixels of 2048.
    if (penX_ + w + 1 > AtlasSize) {
        penX_ = 1;
        penY_ += std::exchange(rowHeight_, 0) + 1;
    }
    if (penY_ + h + 1 > AtlasSize) { // full: it fills anew, and one frame shows wrong glyphs
        pictures_.clear();
        penX_ = penY_ = 1;
        // Clearing has also removed the entry that `known` points to, so the call starts over.
        return PictureOf(g, size);
    }
    for (int y = 0; y < h; ++y)
        std::copy_n(
            slot->bitmap.buffer + y * slot->bitmap.pitch, w, &atlas[size_t(penY_ + y) * AtlasSize + size_t(penX_)]);
    // Equal bounds mean that no change is pending, so the range starts at this glyph; otherwise it
    // widens to include it.
    changedFrom = changedFrom == changedTo ? penY_ : std::min(changedFrom, penY_);
    changedTo = std::max(changedTo, penY_ + h);
    known->second = {
        {float(penX_), float(penY_), float(w), float(h)}, float(slot->bitmap_left), float(slot->bitmap_top)};
    penX_ += w + 1;
    rowHeight_ = std::max(rowHeight_, h);
    return known->second;
}
}
