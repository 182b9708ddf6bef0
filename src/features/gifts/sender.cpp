#include "features/gifts/sender.h"
#include "jobs/session/scene_helper.h"
#include "protocol/names.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

namespace Sender {
bool CanBeVisited() { return BlueprintStorage::CheckActionPermitLevel(Blueprint::PermitActionType::TownTrip); }

void Visit(int64_t senderID) {
    if (!CanBeVisited()) return;
    UIManager::Instance().ChangeToBasicState();
    SceneHelper::LeaveTown(senderID, /*tryVisitHouse=*/false);
}

void ShowProfile(int64_t senderID) {
    WidgetManager::Instance().ShowAvatarInfo(senderID, /*isConnectFromFriend=*/false, /*isExistBackWidget=*/true);
}
}
