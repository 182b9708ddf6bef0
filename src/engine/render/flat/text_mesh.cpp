/*
 * Draws text into an image on the CPU and shows it on a flat card in the world. TextImage keeps
 * the image until the text, font size or colour changes; bounds, placement and drawing all obtain
 * it there, so they agree on its size. Layout works in pixels, and `unit` converts between these
 * and world lengths.
 */
#include "engine/render/flat/text_mesh.h"
#include "engine/object/component_type.h"
#include "engine/render/flat/even_lines.h"
#include "engine/render/meshes/shapes.h"
#include <array>
#include <cmath>

COMPONENT(TextMesh, Renderer, (text, fontSize, unit, maxWidth, maxHeight, color))

static std::array<uint8_t, 4> Bytes(Color c) { return {uint8_t(c.r * 255), uint8_t(c.g * 255), uint8_t(c.b * 255), 0}; }

static void WriteGlyph(const gfx::Fonts::Picture& glyph, int left, int top, Color color, gfx::Image& out) {
    // Clips the glyph to the image: with left = -3, x starts at 3, which is column 0 of the image.
    for (int y = std::max(0, -top); y < std::min(int(glyph.part.h), out.height - top); ++y)
        for (int x = std::max(0, -left); x < std::min(int(glyph.part.w), out.width - left); ++x) {
            size_t from = size_t(int(glyph.part.y) + y) * gfx::Fonts::AtlasSize + size_t(int(glyph.part.x) + x);
            uint8_t cover = gfx::UIFonts->atlas[from], *to = out.At(left + x, top + y);
            // Where two glyphs overlap, the greater coverage wins, so the empty corner of one
            // can't erase its neighbour.
            if (cover <= to[3]) continue;
            std::ranges::copy(Bytes(color), to);
            // Must follow the copy, which sets this byte to 0.
            to[3] = cover;
        }
}

static Ref<gfx::Image> RenderText(const std::string& text, int fontSize, Color color, Vec2 box) {
    const int edge = 2;
    gfx::Layout layout(text, {.size = fontSize}, box, /*shrinks=*/box.y > 0);
    BreakEvenly(layout, box.x);
    auto image = New<gfx::Image>(int(std::ceil(layout.width)) + 2 * edge, int(std::ceil(layout.height)) + 2 * edge);
    for (int y = 0; y < image->height; ++y) // the colour also surrounds the glyphs, otherwise their edges would be dark
        for (int x = 0; x < image->width; ++x) std::ranges::copy(Bytes(color), image->At(x, y));
    float y = float(edge) + layout.Ascent();
    for (auto& line : layout.lines) {
        // Centres each line: in an image 104 pixels wide, a line of 60 starts at 22.
        float x = (float(image->width) - line.width) / 2;
        for (size_t i = line.first; i < line.first + line.count; ++i) {
            // Takes the size from the layout, which may have shrunk the text below `fontSize`.
            auto& glyph = gfx::UIFonts->PictureOf(layout.glyphs[i], {.size = layout.style.size * 64});
            auto& mark = layout.marks[i];
            // Only the drawing position is rounded; x keeps its fraction, so rounding errors don't
            // add up along the line.
            WriteGlyph(glyph, int(std::round(x + glyph.left)), int(std::round(y - glyph.top)),
                mark.colored ? mark.color : color, *image);
            x += layout.glyphs[i].advance;
        }
        y += layout.LineHeight();
    }
    return image;
}

void TextMesh::Awake() {
    Renderer::Awake();
    // Each object needs its own material, because Collect stores the object's text image in it.
    materials = {New<Material>("Unlit/Transparent Colored")};
}

const gfx::Image* TextMesh::TextImage() const {
    if (text.empty()) return nullptr;
    Input input{text, fontSize, color};
    if (!image_ || input != input_) {
        input_ = input;
        // Converts the box to pixels: a maxWidth of 2 with a unit of 0.01 gives 200. Without a
        // maxHeight, the box sets no limit, and Place scales down a text that is too wide.
        image_ = RenderText(text, fontSize, color, maxHeight > 0 ? Vec2{maxWidth, maxHeight} / unit : Vec2());
    }
    return image_.get();
}

// Returns the transform of the rectangle that shows the text. Its middle is at the object's position.
Matrix TextMesh::Place() const {
    // With a unit of 0.01 and a maxWidth of 2, an image of 400 pixels gets 0.005 per pixel. There
    // must be an image, so callers check for empty text first.
    float pixel = maxWidth > 0 ? std::min(unit, maxWidth / float(TextImage()->width)) : unit;
    Vec3 size{float(TextImage()->width) * pixel, float(TextImage()->height) * pixel, 1};
    return object->WorldMatrix() * Matrix{{size.x, 0, 0}, {0, size.y, 0}, {0, 0, 1}, {0, -size.y / 2, 0}};
}

Bounds TextMesh::WorldBounds() const { return TextImage() ? Place() * Shapes::Card().LocalBounds() : Bounds{}; }

void TextMesh::Collect(const Camera&, std::vector<DrawItem>& items) const {
    if (!TextImage()) return;
    auto& material = materials.at(0); // an effect may have exchanged it for one that still shows an earlier text
    if (material->GetTexture(Material::MainTexture) != image_) material->SetTexture(Material::MainTexture, image_);
    items.push_back({&Shapes::Card(), 0, material.get(), Place(), {}, sortingOrder});
}
