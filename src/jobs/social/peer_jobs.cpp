#include "jobs/social/peer_jobs.h"
#include "core/game/game_manager.h"
#include "net/network_manager.h"
#include "state/data_manager.h"
#include "state/session/connection_info.h"
#include "state/session/peer_location.h"

Routine Jobs::SyncP2PJoin(int hostID, int groupHostID) {
    if (hostID == NetworkManager::Instance().GetLocalHostID()) co_return;
    GameManager->Connection->P2pGroupID = groupHostID;
    auto& peer = DataManager::Instance().PeerLocations[hostID];
    if (!peer) peer = New<PeerLocation>();
}

Routine Jobs::SyncP2PLeave(int hostID, int groupHostID) {
    bool isOurs = groupHostID == GameManager->Connection->P2pGroupID;
    if (isOurs && hostID != NetworkManager::Instance().GetLocalHostID())
        DataManager::Instance().PeerLocations.erase(hostID);
    co_return;
}
