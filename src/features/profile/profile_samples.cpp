#include "state/data_manager.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/widget_manager.h"

static void ShowProfileOf(int64_t avatarID) {
    WidgetManager::Instance().ShowAvatarInfo(avatarID, /*isConnectFromFriend=*/false, /*isExistBackWidget=*/false);
}

SAMPLE("MySocialInfo Widget") { ShowProfileOf(DataManager::Instance().MyAvatarID); }

SAMPLE("SocialInfo Widget") { ShowProfileOf(DataManager::Instance().MyAvatarID + 1); }
