#pragma once
#include "engine/object/per_game.h"
#include "engine/render/rect.h"
#include <map>
#include <string>
#include <string_view>
#include <tuple>
#include <unordered_map>
#include <vector>

typedef struct FT_LibraryRec_* FT_Library;
typedef struct FT_FaceRec_* FT_Face;

namespace gfx {
// Shapes and measures text, and keeps the pictures of its glyphs. Works without a display.
class Fonts final : public Obj {
public:
    static constexpr int AtlasSize = 2048;
    struct Glyph {
        uint32_t face, id;
        char32_t character;
        float advance;
    };
    struct Picture {
        Rect part;
        float left, top;
    }; // part: of the atlas

    Fonts();
    ~Fonts() override;
    void Add(const std::string& file);                                   // later fonts are fallbacks of earlier ones
    const std::vector<Glyph>& Shape(std::u32string_view text, int size); // kept: asking again each frame is slow
    const Picture& PictureOf(const Glyph& g, int size);
    float Ascent(int size);
    float LineHeight(int size);

    std::vector<uint8_t> atlas;         // coverage, one byte a pixel
    int changedFrom = 0, changedTo = 0; // its rows that changed since they were drawn with last
private:
    void SetSize(int size);
    FT_Library library_ = nullptr;
    std::vector<FT_Face> faces_;
    int size_ = 0, penX_ = 1, penY_ = 1, rowHeight_ = 0;
    std::map<std::tuple<uint32_t, uint32_t, int>, Picture> pictures_;
    std::unordered_map<std::u32string, std::vector<Glyph>> shaped_;
};
inline PerGame<Fonts> UIFonts;
}
