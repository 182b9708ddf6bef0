#include "engine/render/image.h"
#include "game_test.h"

namespace {
TEST_F(GameTest, PicturesSurviveTheirFiles) {
    gfx::Image image(8, 4);
    for (int y = 0; y < 4; ++y)
        for (int x = 0; x < 8; ++x) {
            auto* p = image.At(x, y);
            p[0] = p[1] = p[2] = uint8_t(x * 20 + y * 30);
            p[3] = 255;
        }
    EXPECT_EQ(gfx::DecodeImage(gfx::EncodePng(image))->pixels, image.pixels);
    auto jpeg = gfx::EncodeJpeg(image, 95);
    auto again = gfx::DecodeImage(jpeg);
    EXPECT_NEAR(again->At(6, 3)[0], 210, 12);
    EXPECT_NEAR(image.Sample(0.5f, 0.5f).r, 115 / 255.f, 1e-4f) << "between four pixels";
    EXPECT_EQ(image.Sample(-1, 2).g, 0) << "the upper left corner";
    auto cut = image.Cut({6, -1, 3, 3});
    EXPECT_EQ(cut->At(1, 1)[0], image.At(7, 0)[0]);
    EXPECT_EQ(cut->At(2, 1)[3], 0) << "beside the picture";
    EXPECT_EQ(cut->At(0, 0)[3], 0) << "above it";
    auto png = gfx::EncodePng(image);
    for (auto& file : {std::string("GIF89a"), std::string(), png.substr(0, 40), jpeg.substr(0, 30)})
        EXPECT_THROW(gfx::DecodeImage(file), std::runtime_error) << "damaged";
}
}
