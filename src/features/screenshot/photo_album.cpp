/*
 * Reaches the screenshot camera through the game's tools, and hands finished picture files to the
 * device for sharing or saving.
 */
#include "features/screenshot/photo_album.h"
#include "core/game/game_manager.h"
#include "core/locale/string_util.h"
#include "platform/in_game_tools.h"
#include "platform/native/t_native_calls.h"

namespace PhotoAlbum {
Ptr<ScreenCapture> Camera() { return GameManager->Tools->screenCapture; }

void Share(std::string file) { TNativeCalls::SharePhoto(file, StringUtil::GetUIString("FriendInvite_Photo_Message")); }

std::string Save(std::string file) {
    // Stays false unless the copy reports success, so Photo_NotSaved is the answer in every other
    // case.
    bool isSaved = false;
    Guard("saving a picture", [&] { isSaved = ScreenCapture::SaveToSystemScreenshots(file); });
    if (!ScreenCapture::CheckAOSPermission()) CurrentActivity::RequestStoragePermission();
    return StringUtil::GetUIString(isSaved ? "Photo_Saved" : "Photo_NotSaved");
}
}
