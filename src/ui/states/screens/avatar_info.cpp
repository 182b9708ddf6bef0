/*
 * Switches to a profile screen whose ID is derived from the avatar ID, and sets the three
 * arguments on it through a callback passed along with the state change.
 */
#include "ui/states/screens/avatar_info.h"
#include "features/profile/profile_screen.h"
#include "ui/states/manager/ui_manager.h"

void Screens::ShowAvatarInfo(int64_t avatarID, bool isConnectFromFriend, bool isExistBackWidget) {
    UIManager::Instance().ChangeToGUIView<ProfileScreen>(
        ProfileScreen::ScreenIdFor(avatarID), GUIViewOption::HUD, [=](auto screen) {
            screen->avatarID = avatarID;
            screen->isConnectFromFriend = isConnectFromFriend;
            screen->isExistBackWidget = isExistBackWidget;
        });
}
