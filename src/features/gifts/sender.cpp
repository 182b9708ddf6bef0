/*
 * Takes the player out of their town to the sender's if travel is allowed at the moment, or opens
 * the sender's profile over the current screen.
 */
#include "features/gifts/sender.h"
#include "jobs/session/scene_helper.h"
#include "state/town/visiting.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

namespace Sender {
void Visit(int64_t senderID) {
    if (!Visiting::MayTravel()) return;
    UIManager::Instance().ChangeToBasicState();
    SceneHelper::LeaveTown(senderID, /*tryVisitHouse=*/false);
}

void ShowProfile(int64_t senderID) {
    WidgetManager::Instance().ShowAvatarInfo(senderID, /*isConnectFromFriend=*/false, /*isExistBackWidget=*/true);
}
}
