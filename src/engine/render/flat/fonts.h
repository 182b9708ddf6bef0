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
// Measures characters, and keeps the pictures of their glyphs. Works without a display.
class Fonts final : public Obj {
public:
    static constexpr int AtlasSize = 2048;
    struct Glyph {
        uint32_t face, id;
        char32_t character;
        float advance; // for text of size 1: measures grow with the size and are the same on every screen
    };
    struct Look { // of a glyph's picture; lengths in 1/64 pixel
        int size, outline = 0;
        bool bold = false, italic = false;
        auto operator<=>(const Look&) const = default;
    };
    struct Picture {
        Rect part; // of the atlas
        float left, top;
    };

    struct File {
        enum Serves { Regular, Bold, Both };
        std::string path;
        Serves serves = Both;
        float thickening = 0, boldThickening = 0; // of its strokes, for size 1
    };

    explicit Fonts(const std::vector<File>& files = Installed()); // later ones are fallbacks of earlier ones
    ~Fonts() override;
    bool Has(char32_t character) { return faces_.empty() || Find(character).id; } // else it is shown as a box
    const Glyph& Find(char32_t character, bool bold = false);
    const Glyph& FindChinese(char32_t sign, bool bold); // “ … ” and the like are wider between Chinese letters
    float Kerning(const Glyph& before, const Glyph& after) const; // for size 1, as the next two
    float Ascent() const { return 0.95f; }                        // the same for all fonts: they share their lines
    float LineHeight() const { return 1.17f; }
    const Picture& PictureOf(const Glyph& g, const Look& look);

    std::vector<uint8_t> atlas;         // coverage, one byte a pixel
    int changedFrom = 0, changedTo = 0; // its rows that the graphics card has yet to get
    int fillings = 0;                   // how often it was full and began anew: pictures taken before are void

private:
    struct Face {
        FT_Face outlines;
        File file;
        float Thickening(bool bold) const { return bold ? file.boldThickening : file.thickening; }
    };
    static std::vector<File> Installed();
    void Add(const File& file);
    const Glyph& FindFrom(
        uint32_t firstFace, char32_t character, std::unordered_map<char32_t, Glyph>& known, bool bold);
    Picture PaintBox(const Glyph& g, int size);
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
