/*
 * Paints an icon for a name by laying a drawing from the sprite atlas over a shaded disc. The
 * choice of the drawing and the disc's colour are derived from the name, so a name gets the same
 * icon each time. IconFor keeps the results per game, and paints and logs just on the first
 * request for a name.
 */
#include "engine/render/flat/icons.h"
#include "engine/object/guard.h"
#include "engine/render/flat/sprite_atlas.h"
#include <algorithm>
#include <cctype>
#include <cmath>
#include <map>
#include <xxhash.h>

namespace gfx {
static constexpr int IconSize = 128;

// The cast is needed because std::tolower is undefined for negative values, which a char beyond
// ASCII can have.
static std::string LowerCase(std::string_view s) {
    std::string out(s);
    for (char& c : out) c = char(std::tolower(uint8_t(c)));
    return out;
}

// Returns the drawing with the longest name that is contained in the object's name, or any drawing if there is none.
static const Sprite& DrawingFor(const std::string& name) {
    static constexpr const char* others[] = {"IcBag", "IcGift", "IcCloth", "IcPotion", "IcStone", "IcWood", "IcBrick",
        "IcHat", "IcShirt", "IcLamp", "IcLeaf", "IcFlower", "IcBread", "IcCake", "IcBook"};
    std::string wanted = LowerCase(name), best;
    // Names need more than 4 characters, so at least three follow "Ic"; shorter ones would match
    // by chance. A later drawing must be longer to win: for "Strawberry Jam", IcBerry would beat
    // IcJam.
    for (auto& drawing : Sprites->Names("Ic"))
        if (drawing.size() > std::max(best.size(), size_t(4)) &&
            wanted.find(LowerCase(drawing.substr(2))) != wanted.npos)
            best = drawing;
    // The hash spreads names without a match over the list, but always picks the same drawing for
    // the same name.
    return Sprites->Get(best.empty() ? others[XXH32(name.data(), name.size(), 1) % std::size(others)] : best);
}

static Ref<Image> Paint(const std::string& name) {
    auto icon = New<Image>(IconSize, IconSize);
    icon->name = name;
    const Sprite& drawing = DrawingFor(name);
    Color disc = Lerp(Color::For(name), Color::Of(0xFFF3D6), 0.4f);
    constexpr float middle = IconSize / 2.f, radius = middle - 3, shrunk = 0.8f;
    for (int y = 0; y < IconSize; ++y)
        for (int x = 0; x < IconSize; ++x) {
            // Distances are measured from the centre of the pixel, hence the 0.5.
            float dx = float(x) + 0.5f - middle, dy = float(y) + 0.5f - middle;
            // `inside` falls from 1 to 0 over the last pixel of the radius, which smooths the
            // edge: at a distance of 60.5 from the middle, with a radius of 61, it is 0.5.
            float inside = std::clamp(radius - std::hypot(dx, dy), 0.f, 1.f),
                  light = 1.06f - 0.16f * float(y) / IconSize;
            Color c{disc.r * light, disc.g * light, disc.b * light, inside};
            // The drawing covers the middle 80 %, about 102 of 128 pixels. Columns 13 to 114 have
            // a u between 0 and 1. The test below keeps the samples within the drawing's part of
            // the atlas.
            float u = dx / (IconSize * shrunk) + 0.5f, v = dy / (IconSize * shrunk) + 0.5f;
            if (u > 0 && u < 1 && v > 0 && v < 1) {
                auto* from = drawing.image->At(
                    int(drawing.part.x + u * drawing.part.w), int(drawing.part.y + v * drawing.part.h));
                float a = float(from[3]) / 255;
                // The larger alpha is kept, so that the corners of a drawing can extend beyond the
                // disc.
                Color over{float(from[0]) / 255, float(from[1]) / 255, float(from[2]) / 255, std::max(c.a, a)};
                c = {std::lerp(c.r, over.r, a), std::lerp(c.g, over.g, a), std::lerp(c.b, over.b, a), over.a};
            }
            auto* to = icon->At(x, y);
            int i = 0;
            for (float part : {c.r, c.g, c.b, c.a}) to[i++] = uint8_t(std::clamp(part, 0.f, 1.f) * 255 + 0.5f);
        }
    return icon;
}

namespace {
struct Icons final : Obj {
    std::map<std::string, Ref<Image>> all;
};

PerGame<Icons> icons;
}

Ref<Image> IconFor(const std::string& name) {
    // Creates an empty entry for a new name. The reference stays valid while painting, so the
    // result can be stored through it.
    auto& icon = icons->all[name];
    if (icon) return icon;
    LogException("icon", ("there is none named " + name).c_str());
    return icon = Paint(name);
}
}
