#pragma once
#include "engine/object/per_game.h"
#include "engine/render/rect.h"
#include <map>
#include <string>
#include <unordered_map>
#include <vector>

typedef struct FT_LibraryRec_* FT_Library;
typedef struct FT_FaceRec_* FT_Face;
typedef struct FT_StrokerRec_* FT_Stroker;

namespace gfx {
// Measures characters and draws their glyphs into an atlas. Works without a display.
class Fonts final : public Obj {
public:
    static constexpr int AtlasSize = 2048;
    struct Glyph {
        uint32_t face, id;
        char32_t character;
        float advance; // for text of size 1; widths are proportional to the size, and the same on every screen
    };
    struct Look { // how a glyph is drawn; lengths are in 1/64 pixel
        int size, outline = 0;
        bool bold = false, italic = false;
        auto operator<=>(const Look&) const = default;
    };
    struct Picture {
        Rect part; // the glyph's part of the atlas
        float left, top;
    };

    struct File {
        enum Serves { Regular, Bold, Both };
        std::string path;
        Serves serves = Both;
        float thickening = 0, boldThickening = 0; // added to the width of the strokes, for text of size 1
    };

    explicit Fonts(const std::vector<File>& files = InstalledFonts()); // later files are fallbacks for earlier ones
    ~Fonts() override;
    bool Has(char32_t character) { return faces_.empty() || Find(character).id; } // false: it is shown as a box
    const Glyph& Find(char32_t character, bool bold = false);
    const Glyph& FindChineseMark(char32_t sign, bool bold); // punctuation such as “ … ” is wider in Chinese text
    // Kerning, Ascent and LineHeight return values for text of size 1.
    float Kerning(const Glyph& before, const Glyph& after) const;
    float Ascent() const { return 0.95f; } // the same for all fonts, because they can share a line
    float LineHeight() const { return 1.17f; }
    const Picture& PictureOf(const Glyph& g, const Look& look);

    std::vector<uint8_t> atlas;         // coverage, one byte per pixel
    int changedFrom = 0, changedTo = 0; // the atlas's rows that haven't been uploaded to the graphics card yet
    int timesCleared = 0; // how many times the full atlas was cleared, which invalidates all earlier pictures

private:
    struct Face {
        FT_Face outlines;
        File file;
        float Thickening(bool bold) const { return bold ? file.boldThickening : file.thickening; }
    };
    static std::vector<File> InstalledFonts();
    void Add(const File& file);
    const Glyph& FindFrom(
        uint32_t firstFace, char32_t character, std::unordered_map<char32_t, Glyph>& known, bool bold);
    Picture PaintPlaceholder(const Glyph& g, int size);
    Picture Paint(const Glyph& g, const Look& look);
    Rect Place(int width, int height, const uint8_t* rows, int pitch);

    FT_Library library_ = nullptr;
    FT_Stroker stroker_ = nullptr;
    std::vector<Face> faces_;
    int penX_ = 1, penY_ = 1, rowHeight_ = 0;
    std::unordered_map<char32_t, Glyph> glyphs_, boldGlyphs_, chineseMarks_, boldChineseMarks_;
    std::map<std::tuple<uint32_t, uint32_t, Look>, Picture> pictures_;
};
inline PerGame<Fonts> UIFonts;
}
