#pragma once
#include "engine/object/component.h"
#include "engine/render/image.h"

// Takes pictures of the screen, for name cards and snapshots. They lie as PNG files in a folder of the game's own, which
// is emptied at each start. Rectangles are in pixels from the lower left corner.
class ScreenCapture final : public Component {
public:
    // Gets the file and the picture; an empty path and null when either could not be made.
    using Handler = Action<std::string, Ref<gfx::Image>>;

    std::string prefix = "Screenshot"; // of the files' names
    std::string ScreenshotsPath() const;
    std::string GetFileName() const; // by the device's time

    // Of the frame as it ends; the handler runs a frame later. False: nothing is drawn here, and it never runs.
    bool CaptureScreen(gfx::Rect rect, Handler screenShotHandler);
    bool CaptureFullScreen(Handler screenShotHandler);
    // Of what the object's camera sees, within the call.
    void CaptureCamera(Ptr<SceneObject> cameraObject, std::string fileName, gfx::Rect rect, Handler screenShotHandler);
    void CaptureFullCamera(Ptr<SceneObject> cameraObject, std::string fileName, Handler screenShotHandler);

    static bool CheckAOSPermission();
    // Among the device's own pictures, to stay. False: that isn't allowed, or there is no such file. Throws when it fails.
    static bool SaveToSystemScreenshots(const std::string& file);

    void Awake() override { InitStorage(); }

private:
    void InitStorage();
    Routine CaptureAtEndOfFrame(gfx::Rect rect, std::string path, Handler screenShotHandler);
};
