// A player's profile, as a screen of its own. WidgetManager::ShowAvatarInfo lays it over the open one.
#pragma once
#include <cstdint>

namespace Screens {
void ShowAvatarInfo(int64_t avatarID, bool isConnectFromFriend = false, bool isExistBackWidget = false);
}
