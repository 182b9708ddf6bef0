// Opens a player's profile in a state of its own. WidgetManager::ShowAvatarInfo shows it in front of the open screen
// instead.
#pragma once
#include <cstdint>

namespace Screens {
void ShowAvatarInfo(int64_t avatarID, bool isConnectFromFriend = false, bool isExistBackWidget = false);
}
