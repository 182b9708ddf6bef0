/*
 * Takes a picture of the screen or of one camera, crops it, stores it as a PNG and reports the
 * result. CaptureScreen only starts a routine, because the frame must be finished first, whereas
 * CaptureCamera renders into a texture of its own at once. Both end in PhotoOf and SaveAndReport.
 * InitStorage deletes the stored pictures, so a reported path is good only until the next Awake.
 */
#include "platform/device/screen_capture.h"
#include "core/resources/engine_util.h"
#include "engine/object/component_type.h"
#include "engine/render/camera.h"
#include "engine/render/graphics.h"
#include "engine/render/screen.h"
#include "engine/time/local_clock.h"
#include "foundation/files/file_util.h"
#include "foundation/text/format.h"
#include "platform/native/current_activity.h"

COMPONENT(ScreenCapture, Component, (prefix))

static gfx::Rect WholeScreen() { return {0, 0, float(Screen->width), float(Screen->height)}; }

// Returns this part of the frame without transparency.
static Ref<gfx::Image> PhotoOf(const gfx::Image& frame, gfx::Rect rect) {
    float width = std::trunc(rect.w), height = std::trunc(rect.h);
    // Crop counts from the top and the rectangle from the bottom, so y is turned over. In a frame
    // 1080 high, a part at y = 100 with a height of 300 starts at 1080 - 100 - 300 = 680.
    auto photo = frame.Crop({rect.x, float(frame.height) - rect.y - height, width, height});
    // A pixel has four bytes with alpha last, so this makes bytes 3, 7, 11 and so on opaque.
    for (size_t alpha = 3; alpha < photo->pixels.size(); alpha += 4) photo->pixels[alpha] = 255;
    return photo;
}

static void SaveAndReport(const std::string& path, Ref<gfx::Image> photo, const ScreenCapture::Handler& handler) {
    bool isStored = false;
    Guard("screenshot", [&] {
        FileUtil::CreateFile(path, gfx::EncodePng(*photo));
        // Set last, so that a failure in encoding or writing reports neither the path nor the
        // image.
        isStored = true;
    });
    handler(isStored ? path : "", isStored ? photo : nullptr);
}

std::string ScreenCapture::ScreenshotsPath() const { return EngineUtil::GetPersistentDataPath() + "/Screenshots"; }

void ScreenCapture::InitStorage() {
    FileUtil::DeleteFiles(ScreenshotsPath(), "*.png", /*recursive=*/true);
    FileUtil::CreateDirectory(ScreenshotsPath());
}

std::string ScreenCapture::GetFileName() const {
    constexpr int64_t TicksUntil1601 = 504'911'232'000'000'000; // file names contain the time since then
    return Format("{0}_{1}.png", prefix, LocalClock::Now().ticks - TicksUntil1601);
}

bool ScreenCapture::CaptureFullScreen(Handler screenShotHandler) {
    return CaptureScreen(WholeScreen(), screenShotHandler);
}

bool ScreenCapture::CaptureScreen(gfx::Rect rect, Handler screenShotHandler) {
    if (!Graphics::screen) return false;
    StartRoutine(CaptureAtEndOfFrame(rect, ScreenshotsPath() + "/" + GetFileName(), screenShotHandler));
    return true;
}

// The arguments are taken by value because the routine goes on after CaptureScreen has returned.
Routine ScreenCapture::CaptureAtEndOfFrame(gfx::Rect rect, std::string path, Handler screenShotHandler) {
    YIELD(WaitForEndOfFrame());
    auto photo = PhotoOf(*Graphics::screen(), rect);
    // Leaves encoding and writing to the next frame, so they don't prolong the one just captured.
    YIELD();
    SaveAndReport(path, photo, screenShotHandler);
}

void ScreenCapture::CaptureFullCamera(Ptr<SceneObject> cameraObject, std::string fileName, Handler screenShotHandler) {
    CaptureCamera(cameraObject, fileName, WholeScreen(), screenShotHandler);
}

void ScreenCapture::CaptureCamera(
    Ptr<SceneObject> cameraObject, std::string fileName, gfx::Rect rect, Handler screenShotHandler) {
    auto camera = cameraObject->Get<Camera>();
    if (!camera) return screenShotHandler("", nullptr);
    auto target = New<RenderTexture>(int(rect.w), int(rect.h));
    // The camera gets its former target back after this one picture. Otherwise it would keep
    // drawing into the texture.
    auto former = std::exchange(camera->targetTexture, target);
    camera->Render();
    camera->targetTexture = former;
    target->Fetch();
    SaveAndReport(ScreenshotsPath() + "/" + fileName, PhotoOf(*target, rect), screenShotHandler);
}

bool ScreenCapture::CheckAOSPermission() { return CurrentActivity::CheckPermission(); }

bool ScreenCapture::SaveToSystemScreenshots(const std::string& file) {
    if (!CheckAOSPermission() || !FileUtil::FileExist(file)) return false;
    std::string copy = CurrentActivity::GetScreenshotsPath() + "/" + FileUtil::GetFileName(file);
    FileUtil::CreateDirectoryByFile(copy);
    // The copy keeps the file's name, so saving the same file again replaces the earlier copy.
    FileUtil::CopyFile(file, copy, /*overwrite=*/true);
    CurrentActivity::ScannerScanFile(copy);
    return true;
}
