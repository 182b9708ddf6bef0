#include "engine/render/flat/fonts.h"
#include "engine/object/guard.h"
#include <cmath>
#include <filesystem>
#include <ft2build.h>
#include <stdexcept>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

namespace gfx {
std::vector<std::string> Fonts::Installed() {
    std::vector<std::string> files{
        "/usr/share/fonts/truetype/wqy/wqy-microhei.ttc", "/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf"};
    std::erase_if(files, [](auto& file) { return !std::filesystem::exists(file); });
    return files;
}

Fonts::Fonts(const std::vector<std::string>& files) : atlas(size_t(AtlasSize) * AtlasSize) {
    if (FT_Init_FreeType(&library_) || FT_Stroker_New(library_, &stroker_)) throw std::runtime_error("FreeType");
    for (auto& file : files) Add(file);
    if (faces_.empty()) LogException("text is shown as boxes", "no font; install fonts-wqy-microhei");
}

Fonts::~Fonts() {
    for (FT_Face f : faces_) FT_Done_Face(f);
    FT_Stroker_Done(stroker_);
    FT_Done_FreeType(library_);
}

void Fonts::Add(const std::string& file) {
    FT_Face f;
    if (FT_New_Face(library_, file.c_str(), 0, &f)) throw std::runtime_error("font " + file);
    if (faces_.empty()) {
        ascent_ = float(f->ascender) / float(f->units_per_EM);
        lineHeight_ = float(f->height) / float(f->units_per_EM);
    }
    faces_.push_back(f);
}

const Fonts::Glyph& Fonts::Find(char32_t c) {
    auto [known, isNew] = glyphs_.try_emplace(c);
    auto& glyph = known->second;
    if (!isNew) return glyph;
    glyph = {0, 0, c, c < 0x2e80 ? 0.6f : 1.f}; // without a font: boxes of about the right width
    for (uint32_t face = 0; face < faces_.size(); ++face) {
        glyph.id = FT_Get_Char_Index(faces_[face], c);
        if (!glyph.id && face + 1 < faces_.size()) continue;
        FT_Load_Glyph(faces_[face], glyph.id, FT_LOAD_NO_SCALE);
        glyph.face = face;
        glyph.advance = float(faces_[face]->glyph->metrics.horiAdvance) / float(faces_[face]->units_per_EM);
        break;
    }
    return glyph;
}

float Fonts::Kerning(const Glyph& before, const Glyph& after) const {
    FT_Vector shift;
    if (before.face != after.face || faces_.empty()) return 0;
    FT_Face face = faces_[before.face];
    if (!FT_HAS_KERNING(face) || FT_Get_Kerning(face, before.id, after.id, FT_KERNING_UNSCALED, &shift)) return 0;
    return float(shift.x) / float(face->units_per_EM);
}

const Fonts::Picture& Fonts::PictureOf(const Glyph& g, const Look& look) {
    auto found = pictures_.find({g.face, g.id, look});
    if (found != pictures_.end()) return found->second;
    auto picture = Paint(g, look); // may empty the map
    return pictures_[{g.face, g.id, look}] = picture;
}

Fonts::Picture Fonts::PaintBox(const Glyph& g, int size) { // a frame in place of a letter
    if (g.character == ' ') return {};
    int w = std::max(3, int(g.advance * float(size) * 0.8f / 64)), h = std::max(3, size * 7 / 640);
    std::vector<uint8_t> box(size_t(w * h), 255);
    for (int y = 1; y + 1 < h; ++y) std::fill_n(&box[size_t(y * w + 1)], w - 2, uint8_t(0));
    return {Place(w, h, box.data(), w), 1, float(h)};
}

Fonts::Picture Fonts::Paint(const Glyph& g, const Look& look) {
    if (faces_.empty()) return PaintBox(g, look.size);
    FT_Face face = faces_[g.face];
    FT_Set_Char_Size(face, 0, look.size, 72, 72);
    FT_Load_Glyph(face, g.id, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP);
    if (look.bold) FT_Outline_Embolden(&face->glyph->outline, look.size / 22);
    if (look.italic) {
        FT_Matrix slant{0x10000, 0x3800, 0, 0x10000};
        FT_Outline_Transform(&face->glyph->outline, &slant);
    }
    FT_Glyph glyph;
    if (FT_Get_Glyph(face->glyph, &glyph)) return {};
    if (look.outline) {
        FT_Stroker_Set(stroker_, look.outline, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        FT_Glyph_StrokeBorder(&glyph, stroker_, false, true);
    }
    Picture picture;
    if (!FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, nullptr, true)) {
        auto drawn = reinterpret_cast<FT_BitmapGlyph>(glyph);
        auto& b = drawn->bitmap;
        picture = {Place(int(b.width), int(b.rows), b.buffer, b.pitch), float(drawn->left), float(drawn->top)};
    }
    FT_Done_Glyph(glyph);
    return picture;
}

Rect Fonts::Place(int w, int h, const uint8_t* rows, int pitch) {
    if (penX_ + w + 1 > AtlasSize) {
        penX_ = 1;
        penY_ += std::exchange(rowHeight_, 0) + 1;
    }
    if (penY_ + h + 1 > AtlasSize) {
        pictures_.clear();
        ++fillings;
        penX_ = penY_ = 1;
        rowHeight_ = 0;
        std::ranges::fill(atlas, uint8_t(0));
        changedFrom = 0;
        changedTo = AtlasSize;
    }
    for (int y = 0; y < h; ++y) std::copy_n(rows + y * pitch, w, &atlas[size_t(penY_ + y) * AtlasSize + size_t(penX_)]);
    changedFrom = changedFrom == changedTo ? penY_ : std::min(changedFrom, penY_);
    changedTo = std::max(changedTo, penY_ + h);
    Rect part{float(penX_), float(penY_), float(w), float(h)};
    penX_ += w + 1;
    rowHeight_ = std::max(rowHeight_, h);
    return part;
}
}
