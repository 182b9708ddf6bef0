// What becomes of the pictures that the player takes.
#pragma once
#include "platform/device/screen_capture.h"

namespace PhotoAlbum {
Ptr<ScreenCapture> Camera();
void Share(std::string file);
std::string Keep(std::string file); // among the device's pictures; gives what to tell the player, also of a failure
}
