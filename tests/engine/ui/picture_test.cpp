/*
 * Checks pictures by their pixels: what the painter, the sprites, a widget's material and a whole
 * screen look like. The tests draw into a target or a Display, read the image back and compare a
 * few places or values. The last test compares a screen with a stored image, after reducing it so
 * that small differences even out.
 */
#include "engine/assets/assets.h"
#include "engine/object/template.h"
#include "engine/render/display.h"
#include "engine/render/flat/canvas_painter.h"
#include "engine/render/flat/icons.h"
#include "engine/render/gl/device.h"
#include "engine/render/screen.h"
#include "engine/ui/element.h"
#include "engine/ui/ui_root.h"
#include "screen_test.h"
#include <filesystem>

namespace {
struct Pixel {
    int r, g, b;
};

Pixel At(gfx::Image& image, int x, int y) {
    auto* p = image.At(x, y);
    return {p[0], p[1], p[2]};
}

TEST_F(GameTest, DrawsTheCanvasWithoutADisplay) {
    gfx::Device device(64, 64, true);
    gfx::Target target(64, 64);
    target.Clear({0, 0, 0});
    gfx::CanvasPainter painter(device);
    gfx::Canvas canvas;
    // The canvas has y upwards and the image has it downwards. This maps y to 64 - y, so both
    // sprites cover rows 32 to 64 of the image.
    canvas.place = {1, 0, 0, -1, 0, 64};
    canvas.BeginPanel({});
    canvas.Draw(gfx::Sprites->Get("BtClose"), {40, 0, 24, 32}, {1, 1, 1, 0.5f});
    // The clip is in pixels of the image, rows 40 to 64, so the green sprite loses its upper 8
    // rows. Row 56 shows it, and row 36 shows what lies behind.
    canvas.BeginPanel({.clip = {0, 40, 64, 24}, .soft = {}});
    canvas.Draw(gfx::Sprites->Get("BtGreen"), {40, 0, 24, 32}, {});
    painter.Paint(canvas, target);
    auto image = target.Read();
    auto above = At(*image, 52, 56), below = At(*image, 44, 36);
    EXPECT_GT(above.g, above.r) << "the panel in front covers the other";
    EXPECT_GT(below.r, below.g) << "but not outside its clip";
}

// If a drawing is cut off, a small part of the sprite's edge is painted. The ground or a character's shoulders may end
// there, but they fill much more of the edge.
TEST_F(GameTest, NoDrawingIsCutOffAtTheEdgeOfItsSprite) {
    for (auto& name : gfx::Sprites->Names("")) {
        auto& sprite = *gfx::Sprites->Find(name);
        if (sprite.border.left > 0) continue; // a frame, which is stretched
        auto [x, y, w, h] = sprite.part;
        for (gfx::Rect edge : {gfx::Rect{x, y, w, 1}, {x, y + h - 1, w, 1}, {x, y, 1, h}, {x + w - 1, y, 1, h}}) {
            auto line = sprite.image->Crop(edge);
            int painted = 0;
            // Byte 3 of a pixel is its alpha, and only values above 200 count, so faint edges are
            // not taken for a cut.
            for (size_t i = 3; i < line->pixels.size(); i += 4) painted += line->pixels[i] > 200;
            float share = float(painted) / (edge.w * edge.h);
            // On an edge of 100 pixels, 1 painted pixel passes, 10 fail and 40 pass.
            EXPECT_TRUE(share < 0.02f || share > 0.25f) << name;
        }
    }
}

TEST_F(GameTest, AWidgetsMaterialCanRecolourMaskAndBlurItsImage) {
    auto picture = [](std::initializer_list<uint8_t> pixels) { // the left and the right pixel
        auto image = New<gfx::Image>(2, 1);
        image->pixels = pixels;
        return image;
    };
    Screen->width = Screen->height = 64;
    gfx::Display display(true);
    auto widget = Instantiate(ParseTemplate("Root @UIRoot width=64 height=64\n  A @TextureView size=64,64"))
                      ->GetInChildren<TextureView>();
    widget->texture = picture({255, 0, 0, 255, 0, 255, 0, 255});
    auto material = widget->material = New<Material>();
    // Draws anew at each call to see the material as it is by then. The tests look at 4 and 60,
    // far from the middle, where the two colours may mix. The result is a vector because Pixel has
    // no comparison.
    auto seenAt = [&](int x) {
        display.Draw();
        auto [r, g, b] = At(*display.Read(), x, 32);
        return std::vector{r, g, b};
    };
    material->SetColor("_ColorChR", {0, 0, 1});
    EXPECT_EQ(seenAt(4), (std::vector{0, 0, 255}));
    EXPECT_EQ(seenAt(60), (std::vector{0, 255, 0}));
    material->SetTexture("_MaskTex", picture({255, 255, 255, 255, 255, 255, 255, 0}));
    EXPECT_EQ(seenAt(4), (std::vector{0, 0, 255}));
    EXPECT_EQ(seenAt(60), (std::vector{0, 0, 0}));
    // The settings add up: the mask still hides the right half, so the green is looked for in the
    // left one.
    material->SetFloat("_Distance", 0.5f);
    EXPECT_GT(seenAt(4)[1], 30) << "some of the green from the other side";
}

TEST_F(GameTest, ItemsWithoutAnIconGetDifferentPlaceholders) {
    auto jam = gfx::IconFor("Strawberry Jam"), juice = gfx::IconFor("Strawberry Juice");
    EXPECT_NE(jam->pixels, juice->pixels);
    // The same image, not an equal one. It is kept by name, so three calls log two errors.
    EXPECT_EQ(jam, gfx::IconFor("Strawberry Jam"));
    EXPECT_EQ(TakeErrors().size(), 2u);
    gfx::Sprites->Get("NoSuchSprite");
    gfx::Sprites->Get("NoSuchSprite");
    // TakeErrors() has emptied the log above, so this counts the missing sprite alone, which was
    // asked for twice.
    EXPECT_EQ(TakeErrors().size(), 1u);
}

// Returns the mean colours of blocks of 4 x 4 pixels, which changes in a driver or a font hardly affect.
Ref<gfx::Image> Quartered(const gfx::Image& image) {
    // Columns and rows left over when a side isn't a multiple of 4 are dropped.
    auto small = New<gfx::Image>(image.width / 4, image.height / 4);
    for (int y = 0; y < small->height; ++y)
        for (int x = 0; x < small->width; ++x)
            for (int c = 0; c < 4; ++c) {
                int sum = 0;
                // i walks through the block row by row: 6 is column 2 of row 1. The sum is at most
                // 16 * 255 = 4080, so the mean fits into a byte.
                for (int i = 0; i < 16; ++i) sum += image.At(x * 4 + i % 4, y * 4 + i / 4)[c];
                small->At(x, y)[c] = uint8_t(sum / 16);
            }
    return small;
}

TEST_F(ScreenTest, TheGalleryLooksAsBefore) {
    auto known = gfx::LoadImage(Assets::Path("../tests/engine/ui/gallery.png"));
    gfx::Display display(true);
    WidgetManager::Instance().Show("Gallery");
    for (int i = 0; i < 60; ++i) Scene::RunFrame(1 / 60.f);
    display.Draw();
    auto now = Quartered(*display.Read());
    // One value in 200 may be off, where a value is one channel of a pixel. An image of 320 x 180
    // has 230400 values, so 1152 may differ. Values beyond the end of the known image count as off
    // and aren't read.
    size_t off = 0, allowed = now->pixels.size() / 200;
    for (size_t i = 0; i < now->pixels.size(); ++i)
        off += i >= known->pixels.size() || std::abs(now->pixels[i] - known->pixels[i]) > 24;
    if (off <= allowed) return;
    auto path = std::filesystem::temp_directory_path() / "gallery.png";
    // Saved in its reduced form, which is the form that the stored image is compared in.
    gfx::SavePng(path, *now);
    ADD_FAILURE() << "Look at " << path << "; if it is right, replace the image beside this test with it.";
}
}
