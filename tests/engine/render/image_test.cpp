/*
 * Builds small images whose pixels are easy to predict, sends them through the encoders and the
 * decoder, and looks at single pixels afterwards. PNG has to return the same bytes, while JPEG may
 * differ a little. The photo test puts a note about the orientation into a finished JPEG and
 * follows a white corner to see how the decoder has turned it.
 */
#include "engine/render/image.h"
#include "game_test.h"

namespace {
TEST_F(GameTest, ImagesAreEncodedDecodedAndCut) {
    gfx::Image image(8, 4);
    for (int y = 0; y < 4; ++y)
        for (int x = 0; x < 8; ++x) {
            auto* p = image.At(x, y);
            // The brightness tells the place: pixel 6, 3 has 6 * 20 + 3 * 30 = 210, and 7 * 20 + 3
            // * 30 = 230 still fits into a byte.
            p[0] = p[1] = p[2] = uint8_t(x * 20 + y * 30);
            p[3] = 255;
        }
    EXPECT_EQ(gfx::DecodeImage(gfx::EncodePng(image))->pixels, image.pixels);
    auto jpeg = gfx::EncodeJpeg(image, 95);
    auto again = gfx::DecodeImage(jpeg);
    EXPECT_NEAR(again->At(6, 3)[0], 210, 12);
    // The middle lies between columns 3 and 4 and rows 1 and 2: 3.5 * 20 + 1.5 * 30 = 115.
    EXPECT_NEAR(image.Sample(0.5f, 0.5f).r, 115 / 255.f, 1e-4f) << "between four pixels";
    EXPECT_EQ(image.Sample(-1, 2).g, 0) << "beyond the upper left corner";
    // The cut starts at column 6 and one row above the image. Its pixel 1, 1 is therefore 7, 0 of
    // the image, and what lies outside is transparent.
    auto cut = image.Crop({6, -1, 3, 3});
    EXPECT_EQ(cut->At(1, 1)[0], image.At(7, 0)[0]);
    EXPECT_EQ(cut->At(2, 1)[3], 0) << "beside the image";
    EXPECT_EQ(cut->At(0, 0)[3], 0) << "above the image";
    auto png = gfx::EncodePng(image);
    for (auto& file : {std::string("GIF89a"), std::string(), png.substr(0, 40), jpeg.substr(0, 30)})
        EXPECT_THROW(gfx::DecodeImage(file), std::runtime_error) << "a damaged file";
}

TEST_F(GameTest, APhotoIsUprightHoweverTheCameraWasHeld) {
    gfx::Image image(16, 8); // black except for the upper left corner
    for (int y = 0; y < 4; ++y) std::fill_n(image.At(0, y), 4 * 4, uint8_t(255));
    const std::string jpeg = gfx::EncodeJpeg(image, 95);
    auto cornerOf = [&](char orientation) { // returns the image's width and the position of its white corner
        // The length is given because the text contains zeros, which would end it too early. The
        // underscore marks the place of the orientation.
        std::string notes("\xff\xe1\0\x22"
                          "Exif\0\0II*\0\x8\0\0\0\1\0\x12\1\3\0\1\0\0\0_\0\0\0\0\0\0\0",
            36);
        notes[notes.find('_')] = orientation;
        // The note has to follow the first two bytes, which mark the start of a JPEG.
        auto photo = gfx::DecodeImage(jpeg.substr(0, 2) + notes + jpeg.substr(2));
        std::string corner = std::to_string(photo->width);
        // Looks one pixel inside each corner, where the white square of 4 x 4 is still clear after
        // the compression.
        for (int x : {1, photo->width - 2})
            for (int y : {1, photo->height - 2})
                if (photo->At(x, y)[0] > 128)
                    corner += std::string(y == 1 ? " upper" : " lower") + (x == 1 ? " left" : " right");
        return corner;
    };
    Texts corners;
    // Only 1 to 8 are valid, so 0 and 9 must leave the photo as it is. From 5 to 8 the photo lies
    // on its side, and its width becomes 8.
    for (char orientation = 0; orientation < 10; ++orientation) corners.push_back(cornerOf(orientation));
    EXPECT_EQ(corners, (Texts{"16 upper left", "16 upper left", "16 upper right", "16 lower right", "16 lower left",
                           "8 upper left", "8 upper right", "8 lower right", "8 lower left", "16 upper left"}));
}
}
