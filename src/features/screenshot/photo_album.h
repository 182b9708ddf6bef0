// Saves and shares the screenshots that the player takes.
#pragma once
#include "platform/device/screen_capture.h"

namespace PhotoAlbum {
Ptr<ScreenCapture> Camera();
void Share(std::string file);
// Saves the file among the device's pictures. Returns a message for the player, even if it fails.
std::string Save(std::string file);
}
