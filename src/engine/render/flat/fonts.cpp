/*
 * Finds the font that has a character, measures the character, and renders its glyph with FreeType
 * into an atlas shared by all sizes and styles. Measuring and painting are separate: the Find
 * methods return widths for size 1 and draw nothing, while PictureOf paints a look of a glyph when
 * it is first requested. Place fills the atlas row by row and records the rows to upload. When the
 * atlas is full, it is emptied and all pictures are forgotten, so positions in it are valid only
 * while timesCleared stays the same. Without any font, boxes replace the letters.
 */
#include "engine/render/flat/fonts.h"
#include "engine/object/guard.h"
#include <algorithm>
#include <cmath>
#include <filesystem>
#include <ft2build.h>
#include <stdexcept>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

namespace gfx {
// The game's rounded font, followed by the Chinese font and one for all other scripts.
std::vector<Fonts::File> Fonts::InstalledFonts() {
    // The order is the order of preference, because FindFrom takes the first suitable font. Fonts
    // that aren't installed are dropped below, so the list can end up empty.
    const std::string folder = "/usr/share/fonts/truetype/";
    std::vector<File> files{
        {.path = folder + "quicksand/Quicksand-Medium.ttf", .serves = File::Regular, .thickening = 0.014f},
        {.path = folder + "quicksand/Quicksand-Bold.ttf", .serves = File::Bold, .boldThickening = 0.036f},
        {.path = folder + "wqy/wqy-microhei.ttc", .boldThickening = 0.034f},
        {.path = folder + "dejavu/DejaVuSans.ttf", .boldThickening = 0.045f},
    };
    std::erase_if(files, [](auto& file) { return !std::filesystem::exists(file.path); });
    return files;
}

// FreeType and its open fonts are shared by all games in this process.
static FT_Library OpenLibrary() {
    static FT_Library library = nullptr;
    if (!library && FT_Init_FreeType(&library)) throw std::runtime_error("FreeType can't be initialized");
    return library;
}

// Opens a path once and returns the same face after that. Its current size and loaded glyph are
// therefore shared too, and code that needs them must set them again first. Index 0 selects the
// first font of a collection.
static FT_Face OpenFace(const std::string& path) {
    static std::map<std::string, FT_Face> faces;
    auto& face = faces[path];
    if (!face && FT_New_Face(OpenLibrary(), path.c_str(), 0, &face))
        throw std::runtime_error("cannot open the font " + path);
    return face;
}

Fonts::Fonts(const std::vector<File>& files) : atlas(size_t(AtlasSize) * AtlasSize) {
    library_ = OpenLibrary();
    if (FT_Stroker_New(library_, &stroker_)) throw std::runtime_error("FreeType can't be initialized");
    for (auto& file : files) Add(file);
    if (faces_.empty()) LogException("text is shown as boxes", "no font; install fonts-wqy-microhei");
}

// Frees only the stroker, which belongs to this object. The library and the faces may still be in
// use by other Fonts.
Fonts::~Fonts() { FT_Stroker_Done(stroker_); }

void Fonts::Add(const File& file) { faces_.push_back({OpenFace(file.path), file}); }

const Fonts::Glyph& Fonts::Find(char32_t c, bool bold) { return FindFrom(0, c, bold ? boldGlyphs_ : glyphs_, bold); }

// Starts the search at the first font that contains 中, so that an earlier font with its own
// narrower sign isn't chosen. If no font contains it, the search starts at the first one, as in
// Find. The results have their own maps because the same character can have a different glyph
// here.
const Fonts::Glyph& Fonts::FindChineseMark(char32_t sign, bool bold) {
    auto isChinese = [](auto& face) { return FT_Get_Char_Index(face.outlines, U'中') != 0; };
    auto first = size_t(std::ranges::find_if(faces_, isChinese) - faces_.begin());
    return FindFrom(first < faces_.size() ? uint32_t(first) : 0, sign, bold ? boldChineseMarks_ : chineseMarks_, bold);
}

// Looks a character up once per map. The reference stays valid when more characters are added,
// because an unordered_map doesn't move its elements.
const Fonts::Glyph& Fonts::FindFrom(
    uint32_t firstFace, char32_t c, std::unordered_map<char32_t, Glyph>& known, bool bold) {
    auto [entry, isNew] = known.try_emplace(c);
    auto& glyph = entry->second;
    if (!isNew) return glyph;
    // Without fonts, the loop doesn't run and this value remains. The character serves as the id,
    // so that PictureOf can tell the glyphs apart.
    glyph = {0, 0, c, c < 0x2e80 ? 0.6f : 1.f}; // without a font: boxes of about the right width
    for (uint32_t index = firstFace; index < faces_.size(); ++index) {
        auto& face = faces_[index];
        glyph.id = FT_Get_Char_Index(face.outlines, c);
        bool serves = glyph.id && face.file.serves != (bold ? File::Regular : File::Bold);
        // The last font is accepted even if it lacks the character. The id is then 0, which is a
        // font's glyph for missing characters and makes Has return false.
        if (!serves && index + 1 < faces_.size()) continue;
        // Without scaling, the measurements are in the font's own units: 600 of 1000 units per em
        // give an advance of 0.6 at any size.
        FT_Load_Glyph(face.outlines, glyph.id, FT_LOAD_NO_SCALE);
        glyph.face = index;
        glyph.advance = float(face.outlines->glyph->metrics.horiAdvance) / float(face.outlines->units_per_EM);
        if (bold) glyph.advance += face.file.boldThickening / 2;
        break;
    }
    return glyph;
}

// Glyph ids only have a meaning within one font, so pairs from two fonts have no kerning. The test
// for an empty list protects the access to faces_ below, since glyphs have face 0 then too.
float Fonts::Kerning(const Glyph& before, const Glyph& after) const {
    FT_Vector shift;
    if (before.face != after.face || faces_.empty()) return 0;
    FT_Face face = faces_[before.face].outlines;
    if (!FT_HAS_KERNING(face) || FT_Get_Kerning(face, before.id, after.id, FT_KERNING_UNSCALED, &shift)) return 0;
    return float(shift.x) / float(face->units_per_EM);
}

// Paints first and inserts afterwards. An entry made before painting could be gone by the time it
// is filled. A later call can clear the map as well, so callers shouldn't keep the reference.
const Fonts::Picture& Fonts::PictureOf(const Glyph& g, const Look& look) {
    auto found = pictures_.find({g.face, g.id, look});
    if (found != pictures_.end()) return found->second;
    auto picture = Paint(g, look); // this may clear `pictures_`
    return pictures_[{g.face, g.id, look}] = picture;
}

Fonts::Picture Fonts::PaintPlaceholder(const Glyph& g, int size) { // an empty box instead of a letter
    if (g.character == ' ') return {};
    // The size is in 1/64 pixel. For 20 pixels (1280) and an advance of 0.6, the box is 9 wide and
    // 14 high. At least 3 pixels per side leave a hole in the middle.
    int w = std::max(3, int(g.advance * float(size) * 0.8f / 64)), h = std::max(3, size * 7 / 640);
    std::vector<uint8_t> box(size_t(w * h), 255);
    for (int y = 1; y + 1 < h; ++y) std::fill_n(&box[size_t(y * w + 1)], w - 2, uint8_t(0));
    return {Place(w, h, box.data(), w), 1, float(h)};
}

// The order matters: the outline is thickened and slanted before the copy is taken, then stroked,
// and turned into pixels last. A failure gives an empty picture.
Fonts::Picture Fonts::Paint(const Glyph& g, const Look& look) {
    if (faces_.empty()) return PaintPlaceholder(g, look.size);
    FT_Face face = faces_[g.face].outlines;
    // At 72 dpi a point is a pixel, so look.size is the height in 1/64 pixel. It is set each time
    // because the face keeps the size of its last use.
    FT_Set_Char_Size(face, 0, look.size, 72, 72);
    // An embedded bitmap would have no outline for the following steps to change.
    FT_Load_Glyph(face, g.id, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP);
    FT_Outline_Embolden(&face->glyph->outline, FT_Pos(float(look.size) * faces_[g.face].Thickening(look.bold)));
    if (look.italic) {
        // The numbers are 16.16 fixed point: 0x3800 / 0x10000 moves a point to the right by about
        // 0.22 of its height above the baseline.
        FT_Matrix slant{0x10000, 0x3800, 0, 0x10000};
        FT_Outline_Transform(&face->glyph->outline, &slant);
    }
    FT_Glyph glyph;
    if (FT_Get_Glyph(face->glyph, &glyph)) return {};
    if (look.outline) {
        FT_Stroker_Set(stroker_, look.outline, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        // Replaces the glyph by its outer border, which is the letter grown by look.outline on all
        // sides, with the inside filled. The last argument frees the previous glyph.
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

// Fills a row from left to right and starts the next one below the tallest glyph. The gap of one
// pixel keeps neighbours out of a glyph's samples. With penX_ = 2040, a glyph 10 wide doesn't fit
// into 2048: in a first row 30 high, penY_ moves from 1 to 32.
Rect Fonts::Place(int w, int h, const uint8_t* rows, int pitch) {
    if (penX_ + w + 1 > AtlasSize) {
        penX_ = 1;
        penY_ += std::exchange(rowHeight_, 0) + 1;
    }
    if (penY_ + h + 1 > AtlasSize) {
        // Individual glyphs can't be removed, so everything goes at once. All rows count as
        // changed, since the old glyphs must disappear from the texture too.
        pictures_.clear();
        ++timesCleared;
        penX_ = penY_ = 1;
        rowHeight_ = 0;
        std::ranges::fill(atlas, uint8_t(0));
        changedFrom = 0;
        changedTo = AtlasSize;
    }
    for (int y = 0; y < h; ++y) std::copy_n(rows + y * pitch, w, &atlas[size_t(penY_ + y) * AtlasSize + size_t(penX_)]);
    // Equal numbers mean that no rows are waiting, so the range starts here. Otherwise it grows to
    // include both the old and the new rows.
    changedFrom = changedFrom == changedTo ? penY_ : std::min(changedFrom, penY_);
    changedTo = std::max(changedTo, penY_ + h);
    Rect part{float(penX_), float(penY_), float(w), float(h)};
    penX_ += w + 1;
    rowHeight_ = std::max(rowHeight_, h);
    return part;
}
}
