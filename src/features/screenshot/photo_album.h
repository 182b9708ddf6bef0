// Saves and shares the screenshots that the player takes.
#pragma once
#include "platform/device/screen_capture.h"

namespace PhotoAlbum {
Ptr<ScreenCapture> Camera();
void Share(std::string file);
// Copies the file to the device's photos. Returns a message that tells the player whether it worked.
std::string Save(std::string file);
}
