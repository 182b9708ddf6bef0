// The player and a neighbour in one town, over real connections.
#include "core/config/system_result.h"
#include "core/game/game_manager.h"
#include "core/jobs/job_manager.h"
#include "engine/net/net_server.h"
#include "game_test.h"
#include "net/network_manager.h"
#include "protocol/dweller.h"
#include "protocol/town.h"
#include "requests/social/peer_routes.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/session/connection_info.h"

namespace {
// Connects two clients to one local server: the player through the NetworkManager, and the
// neighbour through a client of its own. Both join the same group, through which the routes
// travel.
class PeerRoutesTest : public GameTest {
protected:
    // The server must stay above town, since members are initialized in this order and NewGroup
    // needs it.
    NetServer server{"127.0.0.1"};
    HostId town = server.NewGroup();
    NetworkManager& network = NetworkManager::Instance();
    std::vector<Ref<Record>> heard; // received by the neighbour
    TownNetClient neighbour{{[this](Ref<Record> route, Ref<Obj>, HostId sender) {
                                 EXPECT_EQ(sender, network.GetLocalHostID());
                                 heard.push_back(route);
                             },
        [](Ref<SystemResult> result) { FAIL() << result->LogMessage; }, nullptr}};

    PeerRoutesTest() {
        JobManager::Instance().Awake();
        // This must be set before either client connects, or a player could join without entering
        // the group.
        server.onJoin = [this](HostId player) { server.AddToGroup(town, player, "player"); };
        network.OpenTownServer("127.0.0.1", server.Port());
        neighbour.Open("127.0.0.1", server.Port());
        Pump();
    }
    // All sides run on this one thread, so each round gives every one of them a turn. A message
    // may need several rounds to pass from one client through the server to the other.
    void Pump() {
        for (int i = 0; i < 50; ++i) {
            RunFrames(1, 0.01f);
            network.Update();
            server.Pump();
            neighbour.Update();
        }
    }
};
}

TEST_F(PeerRoutesTest, EveryRouteArrivesUnchangedAndOnlyALemurHitIsSentBack) {
    ASSERT_EQ(GameManager->Connection->P2pGroupID, town);
    Texts sent, arrived, cameBack;
    // Going through all record types includes new routes without a change here; records that are
    // not routes are skipped.
    for (const RecordType* type : AllRecords()) {
        auto route = As<Orvo::RouteBase>(type->New());
        if (!route) continue;
        network.MessageHandlers[type] = [&](Ref<Record> back, Ref<Obj>, HostId) {
            cameBack.push_back(back->type().name);
        };
        network.SendRouteTo(TSocketType::TS, town, route, P2POption::ReliableSend);
        sent.push_back(type->name);
    }
    Pump();
    for (auto& route : heard) arrived.push_back(route->type().name);
    // Without this count, the next comparison would also pass if no route had been found at all.
    EXPECT_EQ(sent.size(), 21u);
    EXPECT_EQ(arrived, sent);
    EXPECT_EQ(cameBack, Texts{"Orvo.LemurGameHitRoute"});

    DataManager::Instance().MyAvatarID = 77;
    NetworkHelper::P2P::SendPositionMove(5, {1.5f, -2.25f}, 90, 0.5f, true);
    Pump();
    // The list still holds the routes sent above, so the move is its last entry.
    auto move = As<Orvo::PositionMoveRoute>(heard.back());
    ASSERT_TRUE(move);
    EXPECT_EQ(std::tuple(move->ActorId, move->SyncId, move->TarPos->Y), std::tuple(77, 5, -2.25f));
}

TEST_F(PeerRoutesTest, AMoveDuringAnOutageArrivesAfterIt) {
    // Only the player's side runs here, for 40 steps of 0.25, while the server and the neighbour
    // get no turn.
    constexpr int outage = 40;
    for (int i = 0; i < outage; ++i) { // the server is silent
        RunFrames(1, 0.25f);
        network.Update();
    }
    NetworkHelper::P2P::SendPositionMove(5, {1, 2}, 90, 0, false);
    Pump();
    // Exactly one route means that the move was neither lost nor sent twice.
    ASSERT_EQ(heard.size(), 1u);
    EXPECT_TRUE(As<Orvo::PositionMoveRoute>(heard[0]));
}

TEST_F(PeerRoutesTest, APlayerWhoLeavesDuringAChangeOfTownIsRemoved) {
    auto& peers = DataManager::Instance().PeerLocations;
    ASSERT_EQ(peers.size(), 1u);
    DataManager::Instance().MyAvatar = New<MyAvatarData>();
    // The lock stays on while the neighbour leaves, so the removal must not depend on jobs being
    // unlocked.
    JobManager::Instance().Lock();
    neighbour.Close();
    Pump();
    EXPECT_EQ(peers.size(), 0u);
}
