#pragma once
#include "engine/object/component.h"
#include "engine/render/image.h"

// Takes screenshots, for name cards and snapshots. They are saved as PNG files in one of the game's folders, which is
// emptied whenever the game starts. Rectangles are in pixels from the lower left corner.
class ScreenCapture final : public Component {
public:
    // Receives the path of the file and the image, or an empty path and null if either couldn't be created.
    using Handler = Action<std::string, Ref<gfx::Image>>;

    std::string prefix = "Screenshot"; // the files' names begin with this
    std::string ScreenshotsPath() const;
    std::string GetFileName() const; // contains the device's time

    // Captures the current frame when it ends, and calls the handler one frame later. Returns false, and never calls
    // the handler, if nothing is rendered here.
    bool CaptureScreen(gfx::Rect rect, Handler screenShotHandler);
    bool CaptureFullScreen(Handler screenShotHandler);
    // Renders what the object's camera sees, and calls the handler before it returns.
    void CaptureCamera(Ptr<SceneObject> cameraObject, std::string fileName, gfx::Rect rect, Handler screenShotHandler);
    void CaptureFullCamera(Ptr<SceneObject> cameraObject, std::string fileName, Handler screenShotHandler);

    static bool CheckAOSPermission();
    // Copies the file to the device's own photos. Returns false if that isn't allowed, or if the file doesn't exist.
    // Throws if copying fails.
    static bool SaveToSystemScreenshots(const std::string& file);

    void Awake() override { InitStorage(); }

private:
    void InitStorage();
    Routine CaptureAtEndOfFrame(gfx::Rect rect, std::string path, Handler screenShotHandler);
};
