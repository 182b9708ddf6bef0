// What the player's game sends to other players.
#include "characters/character_test.h"
#include "characters/presence/avatar_manager.h"
#include "characters/presence/character_net_sync.h"
#include "characters/test_props.h"
#include "core/game/game_manager.h"
#include "protocol/facility.h"
#include "protocol/login.h"
#include "state/session/connection_info.h"
#include "ui/states/manager/ui_manager.h"
#include "world/action_points/trait_prop_action_point.h"
#include "world/objects/identity.h"

namespace {
// Everything the game sends over the TS client reaches the fake server, which keeps it in routes
// and answers with null. The constructor turns on multi mode and adds an active friend nine cells
// away on both axes, since without an active visitor nothing is sent. The player has avatar ID 1,
// which comes back as ActorId in the actions.
struct NetSyncTest : CharacterTest {
    static constexpr int Group = 50, Host = 7;
    Meadow meadow = Meadow::Open(31);
    Ptr<Stroller> player = NewCharacter();
    Ptr<CharacterNetSync> sync;
    Ref<AvatarData> visitor = New<AvatarData>(2);
    std::vector<Ref<Record>> routes;

    NetSyncTest() {
        NetworkManager::Instance().Client(TSocketType::TS).UseFakeServer([this](const Record& route) -> Ref<Record> {
            // The server gets a const reference but Ref takes a mutable pointer, hence the cast.
            // Holding the record in a Ref lets a test read its fields after the call.
            routes.push_back(Ref(const_cast<Record*>(&route)));
            return nullptr;
        });
        GameManager->Connection->P2pGroupID = Group;
        GameManager->NetSync = NetSyncMode::Multi;
        DataManager::Instance().PeerLocations[Host] = New<PeerLocation>();
        visitor->Character = NewCharacter({-9, -9});
        AvatarManager::Instance().OnlineFriends.push_back(visitor);
        player->object->Add<Identity>()->Set(InstanceID{IdentifierType::Avatar, 1}, 0);
        sync = player->object->Add<CharacterNetSync>();
        SetUIState(UIState::Normal);
    }

    static void SetUIState(UIState id) { UIManager::Instance().ChangeState(New<UIStateBase>(id)); }
    // Returns the first route of the introduction, or null if none was sent. The exchange empties
    // routes, so that later checks count only what follows.
    Ref<Orvo::PositionSpawnRoute> Introduce(int to) {
        sync->NotifySpawn(to);
        auto sentNow = std::exchange(routes, {});
        return sentNow.empty() ? nullptr : As<Orvo::PositionSpawnRoute>(sentNow[0]);
    }
    Ref<Orvo::PositionMoveRoute> Move(size_t index) { return As<Orvo::PositionMoveRoute>(routes.at(index)); }
};

TEST_F(NetSyncTest, TargetsAreSentAtMostOncePerSecond) {
    Introduce(Group);
    Run(2);
    player->MoveTo({14, 0, 0}, 2, nullptr, nullptr);
    Run(0.6f);
    player->MoveTo({-14, 0, 0});
    // 1.3 seconds after the first order only one route has gone out, and it holds the first
    // target. The turn to -14 has to wait for the next one.
    Run(0.7f);
    ASSERT_EQ(routes.size(), 1u);
    EXPECT_EQ(Move(0)->SyncId, 1);
    EXPECT_EQ(Move(0)->TarPos->X, 14);
    EXPECT_EQ(Move(0)->StopDistance, 2);
    EXPECT_NEAR(Move(0)->TarAngle, 90, 0.1f);
    Run(6);
    ASSERT_EQ(routes.size(), 2u);
    EXPECT_EQ(Move(1)->TarPos->X, -14);
}

TEST_F(NetSyncTest, OnlyWideTurnsAreSent) {
    Introduce(Group);
    player->targetAngle = 30;
    Run(2);
    EXPECT_TRUE(routes.empty());
    // From 30 to 31 is a single degree, so the turn is measured from the angle that the other
    // players have, not from the previous target angle.
    player->targetAngle = 31;
    Run(2);
    EXPECT_EQ(Move(0)->TarAngle, 31);
}

// Three reasons for silence, one after another: a walk started by ManualSyncMoveTo, a visitor who
// is inactive, and an open dialog. The visitor is active again before the dialog opens, so that
// only the dialog can hold back the last walk.
TEST_F(NetSyncTest, NothingIsSentDuringDialogsOrWithoutActiveVisitors) {
    Introduce(Group);
    player->ManualSyncMoveTo({0, 0, 12}, 0, nullptr);
    Run(5);
    visitor->Character->SetActive(false);
    player->MoveTo({0, 0, -12});
    Run(7);
    visitor->Character->SetActive(true);
    SetUIState(UIState::Dialog);
    player->MoveTo({0, 0, 12});
    Run(2);
    EXPECT_TRUE(routes.empty());
}

TEST_F(NetSyncTest, AWalkThatInterruptsASyncedWalkIsSent) {
    Introduce(Group);
    player->ManualSyncMoveTo({0, 0, 12}, 0, nullptr);
    Run(1.5f);
    // The synced walk alone sends nothing, so without this route the others would still see the
    // player heading for 0,12.
    player->MoveTo({12, 0, 0});
    Run(2);
    EXPECT_EQ(Move(0)->TarPos->X, 12);
}

TEST_F(NetSyncTest, TheWalkToASeatIsNotSentOnceThePlayerSits) {
    auto bench = Instantiate(ParseTemplate(TestProps::Bench));
    Run(1);
    Introduce(Group);
    player->MoveTo({4, 0, 5});
    // Half a second is too short for the target to be sent, so it is still pending when the player
    // sits down. The two seconds at the end would be enough to send it.
    Run(0.5f);
    player->StopPathMove(/*lookAtCamera=*/false);
    CharacterHelper::SetPropAttached(player, bench->Get<TraitPropActionPoint>(), nullptr);
    Run(2);
    EXPECT_TRUE(routes.empty());
}

TEST_F(NetSyncTest, TheLooksAreSentOnlyToPlayersWhoDoNotKnowThem) {
    me->Nickname = "Mira";
    me->Head = New<Orvo::AvatarHead>();
    player->WarpTo({3, 4});
    // Host has an entry in PeerLocations and gets the looks, the group gets a route without them,
    // and Host + 1, which has no entry, gets no route.
    auto first = Introduce(Host);
    EXPECT_EQ(first->PeerInfo->Nickname, "Mira");
    EXPECT_EQ(first->PeerInfo->Head, me->Head);
    EXPECT_EQ(first->CurPos->Y, 4);
    EXPECT_FALSE(first->Action);
    EXPECT_FALSE(Introduce(Group)->PeerInfo);
    EXPECT_FALSE(Introduce(Host + 1));
}

TEST_F(NetSyncTest, ANewcomerIsSentTheSeatAndTheOpenScreen) {
    auto bench =
        Instantiate(ParseTemplate("Bench @TraitPropActionPointSit socketSets=[[Seat,Front]]\n  Seat\n  Front 0,0,1"));
    bench->Add<Identity>()->Set(InstanceID{IdentifierType::Facility, 55}, 0);
    CharacterHelper::SetPropAttached(player, bench->Get<TraitPropActionPoint>(), nullptr);
    SetUIState(UIState::GUIView);
    auto action = Introduce(Group)->Action;
    EXPECT_EQ(action->FacilitySit->FacilityId, 55);
    EXPECT_EQ(action->FacilitySit->ActorId, 1);
    EXPECT_EQ(action->FacilitySit->SyncId, 0);
    EXPECT_EQ(action->UpdateState->UIState, "GUIView");
    EXPECT_EQ(sync->NextSyncID(), 1) << "players who were already there, and aren't notified, miss no action";
}
}
