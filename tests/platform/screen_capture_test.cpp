/*
 * Saves parts of a fake screen as files, copies them to the phone's screenshots and checks what is
 * left after failures and after a restart. The frames come from Graphics::screen, and each pixel
 * holds its own position, so a saved picture shows where it was cut out. The handler hands the
 * path of the file back to the test.
 */
#include "engine/assets/new_file.h"
#include "engine/render/graphics.h"
#include "foundation/files/file_util.h"
#include "full_disk.h"
#include "game_test.h"
#include "platform/device/screen_capture.h"
#include "platform/native/current_activity.h"
#include "platform/native/device_answers.h"

namespace {
// Uses a screen of 8 x 6 pixels. The red value of each pixel is its row, counted from the top, and the green value is
// its column.
struct ScreenCaptureTest : GameTest {
    Ptr<ScreenCapture> capture = SceneObject::Create("Tools")->Add<ScreenCapture>();
    // Without a value the handler was not called; an empty string means that it was called without
    // a picture.
    std::optional<std::string> file;
    ScreenCapture::Handler keepFile = [this](std::string path, Ref<gfx::Image>) { file = path; };

    ScreenCaptureTest() {
        Graphics::screen = [] {
            auto frame = New<gfx::Image>(8, 6);
            for (int y = 0; y < frame->height; ++y)
                for (int x = 0; x < frame->width; ++x) {
                    frame->At(x, y)[0] = uint8_t(y);
                    frame->At(x, y)[1] = uint8_t(x);
                }
            return frame;
        };
    }
    // The hook is static and would otherwise outlive this test.
    ~ScreenCaptureTest() override { Graphics::screen = nullptr; }
};

TEST_F(ScreenCaptureTest, APartOfTheScreenIsSavedAsAFileUntilTheNextStart) {
    // The rectangle counts from the bottom: its top row is 6 - 1 - 2 = 3, the red value expected
    // below. The width of 3.7 is cut to 3.
    ASSERT_TRUE(capture->CaptureScreen({2, 1, 3.7f, 2}, keepFile));
    RunFrames(2);
    auto picture = gfx::LoadImage(file.value());
    EXPECT_EQ(std::pair(picture->width, picture->height), std::pair(3, 2));
    // The two pointers enclose the four channels of the first pixel.
    EXPECT_EQ(std::vector(picture->At(0, 0), picture->At(1, 0)), (std::vector<uint8_t>{3, 2, 0, 255}));

    std::string copy = CurrentActivity::GetScreenshotsPath() + "/" + FileUtil::GetFileName(*file);
    DeviceAnswers->Set("permissions", "storage", "0");
    EXPECT_FALSE(ScreenCapture::SaveToSystemScreenshots(*file) || FileUtil::FileExist(copy));
    DeviceAnswers->Set("permissions", "storage", "1");
    {
        FullDisk disk(/*size=*/10);
        EXPECT_THROW(ScreenCapture::SaveToSystemScreenshots(*file), WriteFailure);
        EXPECT_FALSE(FileUtil::FileExist(copy)) << "no half picture";
    }
    EXPECT_TRUE(ScreenCapture::SaveToSystemScreenshots(*file));

    // A new component deletes the captures of the previous start, but not the copy that the player
    // saved.
    SceneObject::Create("Tools of the next start")->Add<ScreenCapture>();
    EXPECT_FALSE(FileUtil::FileExist(*file) || ScreenCapture::SaveToSystemScreenshots(*file));
    EXPECT_TRUE(FileUtil::FileExist(copy));
}

TEST_F(ScreenCaptureTest, WithoutACameraOrAScreenThereIsNoPicture) {
    capture->CaptureFullCamera(capture->object, "none.png", keepFile);
    EXPECT_EQ(file, "");
    Graphics::screen = nullptr;
    EXPECT_FALSE(capture->CaptureFullScreen(keepFile));
}
}
