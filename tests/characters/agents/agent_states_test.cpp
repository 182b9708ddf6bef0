/*
 * Runs NPCs in their scripted states and checks what a player would see of them: who is shown,
 * where, and what they do. NPCs are added with a state and options first, then the agents are
 * started, and only then do moves between rooms, events or state changes follow. Many checks poll
 * for a condition up to a limit in game time, so an expected false uses up that whole limit.
 */
#include "characters/attachments/character_widget_holder.h"
#include "characters/people_test.h"
#include "core/events/timer_manager.h"
#include "core/game/server_clock.h"
#include "features/tutorials/cutscene_manager.h"
#include "protocol/shop.h"
#include "scripting/behaviortree/blackboard.h"
#include "state/town/aquarium_data.h"

namespace {
class AgentStateTest : public PeopleTest {
protected:
    static constexpr InstanceID Outdoors{}, Home{IdentifierType::HouseInterior, 101},
        ClothesShop{IdentifierType::ShopInterior, 501}, FurnitureShop{IdentifierType::ShopInterior, 601},
        Salon{IdentifierType::BeautyShopInterior, 701}, Workshop{IdentifierType::CraftShopInterior, 951};

    static bool IsShown(int32_t id) { return Npc(id) && Npc(id)->object->Active() && Agent(id)->character; }
    void Tell(E_WORLD_EVENT type, std::vector<EventArgument> params = {}) {
        WorldEventManager::Instance().SendEvent(type, std::move(params));
        Play(0.3f);
    }
    // The start position is captured once, when the lambda is made, and not on each poll. More
    // than 0.3 away from it counts as a stroll.
    bool Strolls(int32_t id, float seconds = 60) {
        return Until([&, from = Npc(id)->currentPosition] { return !IsAt(Npc(id), from, 0.3f); }, seconds);
    }
};
}

TEST_F(AgentStateTest, OnlyActiveNpcsThatExistStandAtTheirPlaces) {
    AddNpc(Wiz, "OutdoorFixed_Default", "'DefaultLookAtPos':'0,-3'");
    AddNpc(James, "OutdoorFixed_Default", "'ExistenceCond':'false'");
    AddNpc(El, "OutdoorFixed_Default")->Active = false;
    AddNpc(Daniel, "");
    AddNpc(7, "OutdoorFixed_Default"); // an NPC without a waypoint
    StartAgents();
    Play(1);
    EXPECT_TRUE(IsShown(Wiz) && IsAt(Npc(Wiz), PlaceOfWiz));
    EXPECT_NEAR(Npc(Wiz)->currentAngle, 90, 1);
    EXPECT_EQ(StateOf(James), "OutdoorFixed_NonExists");
    EXPECT_FALSE(Agent(El) || Agent(Daniel) || Agent(7)->isTargetActive);
    // Wiz and the player; the others have no character in the scene.
    EXPECT_EQ(scene.CharacterGroup->Children().size(), 2u);
}

TEST_F(AgentStateTest, AStandingNpcIsHiddenWhileThePlayerIsIndoors) {
    AddNpc(Wiz, "OutdoorFixed_Default");
    StartAgents();
    auto wiz = Npc(Wiz);
    // Moved away from his own place, so that a return to it would show if he were spawned anew.
    NTAgentHelper::SetPosition(Agent(Wiz), {-20, -1});
    GoInto(Home);
    EXPECT_FALSE(IsShown(Wiz) || npcs.FindNearestNPC({-20, -1}) || npcs.IsGridOccupied(-20, -1));
    GoInto(Outdoors);
    EXPECT_TRUE(IsShown(Wiz) && IsAt(wiz, {-20, -1}) && npcs.IsGridOccupied(-20, -1));
    // The search for the nearest NPC has a limit: Wiz at x -20 is found from 14 away, but not from
    // 15.
    EXPECT_EQ(npcs.FindNearestNPC({-6, -1}), wiz);
    EXPECT_FALSE(npcs.FindNearestNPC({-5, -1}));
}

TEST_F(AgentStateTest, AStandingNpcWatchesThePlayerMakesRoomAndReturns) {
    AddNpc(Wiz, "OutdoorFixed_Default");
    StartAgents();
    auto watchesFrom = [&](float distance) {
        player->WarpTo(PlaceOfWiz + Vec2{distance, 0});
        Play(1);
        return Npc(Wiz)->IsInState({IDLE_LOOK_AT});
    };
    // Watching starts nearer than it ends, so that he does not waver at the edge: 4.5 is too far
    // to begin, 3.9 begins it, 4.5 then keeps it and 5.1 ends it. The order of these calls
    // matters.
    EXPECT_FALSE(watchesFrom(4.5f));
    EXPECT_TRUE(watchesFrom(3.9f));
    EXPECT_TRUE(watchesFrom(4.5f));
    EXPECT_FALSE(watchesFrom(5.1f));

    // Too close: he steps back until there is more than 1.3 between them, and returns once the
    // player has gone.
    player->WarpTo(PlaceOfWiz + Vec2{0.7f, 0});
    Play(2);
    EXPECT_GT(Npc(Wiz)->DistanceToPlayer, 1.3f);
    player->WarpTo({0, -1});
    EXPECT_TRUE(Until([&] { return IsAt(Npc(Wiz), PlaceOfWiz); }));
}

TEST_F(AgentStateTest, AnEventsNpcStrollsAndThenLeaves) {
    AddNpc(Wiz, "Inactive");
    StartAgents();
    NTAgentHelper::ChangeState(Agent(Wiz), "OutdoorFixed_EventQuest");
    UIManager::Instance().ChangeState(New<BareState>(UIState::FocusTargetAndMoveTo));
    EXPECT_FALSE(Strolls(Wiz, /*seconds=*/15));
    UIManager::Instance().ChangeState(New<BareState>(UIState::Normal));
    EXPECT_TRUE(Strolls(Wiz));
    // Runs for the full 300 seconds unless he gets more than 8 away.
    EXPECT_FALSE(Until([&] { return !IsAt(Npc(Wiz), PlaceOfWiz, 8); }, /*seconds=*/300)) << "it stays near its place";

    NTAgentHelper::ChangeState(Agent(Wiz), "OutdoorFixed_RunAndDisappear");
    EXPECT_TRUE(Until([&] { return !Npc(Wiz); }));
    EXPECT_EQ(StateOf(Wiz), "Inactive");
}

TEST_F(AgentStateTest, ALeavingNpcRunsBackToWhereItAppeared) {
    AddNpc(Wiz, "Inactive");
    StartAgents();
    NTAgentHelper::SpawnAtOutdoor(Agent(Wiz), New<Pos>(14, -1), /*immediatePartsLoading=*/true);
    Play(0.5f);
    // Away from both the spawn point and his own place, so that the run has to lead to the
    // remembered spawn point at {14, -1}.
    NTAgentHelper::SetPosition(Agent(Wiz), {5, -1});
    NTAgentHelper::ChangeState(Agent(Wiz), "OutdoorFixed_RunAndDisappear");
    EXPECT_TRUE(Until([&] { return Npc(Wiz)->IsInState({RUN}); }));
    EXPECT_TRUE(Until([&] { return IsAt(Npc(Wiz), {14, -1}); }));
    EXPECT_TRUE(Until([&] { return !Npc(Wiz); }));
}

TEST_F(AgentStateTest, AFollowerKeepsUpAndIsTeleportedWhenLeftBehind) {
    AddNpc(Wiz, "OutdoorFollow_Default");
    StartAgents();
    // The second place is 33 units from the first, and he has 5 seconds to get near it.
    for (Vec2 place : {Vec2{-7, -1}, Vec2{-40, -1}}) {
        player->WarpTo(place);
        EXPECT_TRUE(Until([&] { return IsAt(Npc(Wiz), place, 3); }, 5)) << place.x;
    }
}

TEST_F(AgentStateTest, ADwellerStrollsWhileAtWork) {
    AddNpc(El, "IndoorDweller_Active");
    StartAgents();
    EXPECT_FALSE(Npc(El));
    NTAgentHelper::ChangeState(Agent(El), "OutdoorDweller_StartActive");
    EXPECT_TRUE(IsAt(Npc(El), {-11, -2})); // there is no house that El could come out of
    CutsceneManager::Instance().ChangeToTutorialState(true);
    EXPECT_FALSE(Strolls(El, /*seconds=*/15)) << "the player would arrive where she no longer is";
    CutsceneManager::Instance().ChangeToTutorialState(false);
    EXPECT_TRUE(Strolls(El));
    EXPECT_EQ(StateOf(El), "OutdoorDweller_Active");

    // Entered again by name, this time without OutdoorDweller_StartActive before it: she must stay
    // in view and go on strolling.
    NTAgentHelper::ChangeState(Agent(El), "OutdoorDweller_Active");
    EXPECT_TRUE(Strolls(El) && IsShown(El));
    NTAgentHelper::ChangeState(Agent(El), "IndoorDweller_Active");
    Play(0.2f);
    EXPECT_FALSE(Npc(El));
}

TEST_F(AgentStateTest, ADwellerWhoStopsWorkingWhileThePlayerIsIndoorsStaysAway) {
    AddNpc(El, "OutdoorDweller_Active");
    StartAgents();
    Agent(El)->isTargetExists = false; // as happens after any earlier rest
    GoInto(Home);
    // Her character is only hidden now. The change must keep it from being shown again when the
    // player comes out.
    NTAgentHelper::ChangeState(Agent(El), "IndoorDweller_Active");
    Play(0.2f);
    GoInto(Outdoors);
    EXPECT_FALSE(Npc(El));
}

TEST_F(AgentStateTest, ARestingDwellerStrollsAboutInARoom) {
    AddNpc(El, "IndoorDweller_Active");
    StartAgents();
    GoInto(Home);
    NTAgentHelper::SpawnAtIndoor(Agent(El), Home, New<Pos>(-2, -1), /*immediatePartsLoading=*/true);
    EXPECT_TRUE(Strolls(El, /*seconds=*/900));
}

TEST_F(AgentStateTest, EachKeeperAppearsOnlyInTheirOwnKindOfRoom) {
    AddNpc(1, "IndoorShopkeeper_Default", "'BuildingID':501,'IndoorPos':{'X':1,'Y':-2}");
    AddNpc(2, "IndoorShopkeeper_Default", "'BuildingID':601");
    AddNpc(3, "HairDesigner_Default", "'BuildingID':701");
    AddNpc(4, "CraftShopkeeper_Default", "'BuildingID':951");
    StartAgents();
    // Each keeper's BuildingID is the number of the room, 501 to 951; 0 stands for a room without
    // a keeper. The clothes shop comes last because keeper 1 is examined after the loop.
    std::vector<std::pair<InstanceID, int32_t>> keepers{
        {FurnitureShop, 2}, {Salon, 3}, {Workshop, 4}, {Home, 0}, {ClothesShop, 1}};
    for (auto [room, keeper] : keepers) {
        GoInto(Outdoors);
        EXPECT_TRUE(npcs.GetNPCList().empty());
        // Otherwise, the next room would show them.
        for (auto& [id, slot] : npcs.GetDataList()) EXPECT_FALSE(slot->SpawnLoc()) << id;
        GoInto(room);
        for (int32_t id : {1, 2, 3, 4}) EXPECT_EQ(IsShown(id), id == keeper) << id << " in " << room.ToString();
    }
    EXPECT_TRUE(IsAt(Npc(1), {1, -2}));
    EXPECT_EQ(Npc(1)->standRange, 3);
}

TEST_F(AgentStateTest, TheHairDesignerGoesToTheChairAndBack) {
    AddNpc(3, "HairDesigner_Default", "'BuildingID':701,'IndoorPos':{'X':2,'Y':-2}");
    StartAgents();
    GoInto(Salon);
    Tell(E_WORLD_EVENT::UI_STATE_BEAUTYSHOP_ENTER);
    EXPECT_TRUE(Until([&] { return Npc(3)->IsInState({HAIR_CUT}); }));
    EXPECT_TRUE(IsAt(Npc(3), {-2, -0.96f}));
    Tell(E_WORLD_EVENT::UI_STATE_BEAUTYSHOP_LEAVE);
    EXPECT_TRUE(Until([&] { return IsAt(Npc(3), {2, -2}); }));
    Play(1);
    EXPECT_NEAR(Npc(3)->currentAngle, MathFunctions::GetTargetAngle(Npc(3), player->currentPosition), 1);

    // Leaving 0.3 s after entering: the walk to the chair must be called off, so that no hair cut
    // begins later.
    Tell(E_WORLD_EVENT::UI_STATE_BEAUTYSHOP_ENTER);
    Tell(E_WORLD_EVENT::UI_STATE_BEAUTYSHOP_LEAVE);
    EXPECT_FALSE(Until([&] { return Npc(3)->IsInState({HAIR_CUT}); }, 6));
}

TEST_F(AgentStateTest, VisitorsOfTheAquariumShowTheirCoinsLookAroundAndStroll) {
    auto room = New<AquariumInteriorData>();
    room->Set(800, 801);
    data.AddAquarium(800)
        ->Set(800, 801, MainMap, New<Orvo::GrPos>(), Blueprint::Direction::South)
        ->SetInteriorData(room);
    // The number serves as both the NPC's ID and the coins: 9 show no cue, 10 do.
    for (int32_t coins : {9, 10}) {
        AddNpc(coins, "AquariumVisitor_Inactive", "'IndoorPos':{'X':0,'Y':-1}");
        room->VisitorList.push_back(New<VisitorData>(coins));
        room->VisitorList.back()->Coin = coins;
    }
    StartAgents();
    for (int32_t id : {9, 10}) NTAgentHelper::ChangeState(Agent(id), "AquariumVisitor_Default");
    GoInto(room->InteriorId);
    auto cueOf = [](int32_t id) { return Npc(id)->Get<CharacterWidgetHolder>()->GetUI3D(CharacterUI3D::RewardCue); };
    EXPECT_FALSE(cueOf(9));
    EXPECT_TRUE(cueOf(10));
    EXPECT_TRUE(Npc(10)->IsInState({PLAY_ANIM}));
    EXPECT_TRUE(Strolls(10, /*seconds=*/200));

    NTAgentHelper::ChangeState(Agent(10), "AquariumVisitor_Inactive");
    // The cue goes at once, the character itself only when the game has run on.
    EXPECT_FALSE(cueOf(10));
    Play(0.2f);
    EXPECT_FALSE(Npc(10));
}

TEST_F(AgentStateTest, AnEventsKeeperAppearsWhenThePlayersLevelMeetsTheCondition) {
    auto row = AddNpc(Wiz, "EventShop_Default", "'ExistenceCond':'false'");
    StartAgents();
    Tell(E_WORLD_EVENT::PLAYER_LEVEL_UP, {int16_t(2)});
    EXPECT_EQ(StateOf(Wiz), "EventShop_NonExists");
    // The condition is evaluated again at the next level-up, so the changed row counts from then
    // on.
    row->ExistenceCond = "true";
    Tell(E_WORLD_EVENT::PLAYER_LEVEL_UP, {int16_t(3)});
    EXPECT_TRUE(IsShown(Wiz));
}

TEST_F(AgentStateTest, TheSeasonsKeeperLeavesWhenTheSeasonEndsEvenWhileHidden) {
    AddNpc(Daniel, "EventShop_Default");
    StartAgents();
    EXPECT_EQ(StateOf(Daniel), "EventShop_NonExists");

    auto season = New<Orvo::SeasonShopEvent>();
    season->StartAt = ServerClock->Now() - Minutes(1);
    season->EndAt = ServerClock->Now() + Minutes(1);
    me->SeasonShopEvents.push_back(season);
    // Entering the state again makes it look for a season; at the start there was none, and it
    // went to EventShop_NonExists.
    NTAgentHelper::ChangeState(Agent(Daniel), "EventShop_Default");
    EXPECT_TRUE(IsShown(Daniel));

    GoInto(Home);
    // Past the season's end, which lies one minute ahead. The update then runs the timers that are
    // due, while he is hidden.
    LocalClock::Set(LocalClock::Now() + Minutes(2));
    TimerManager::Instance().Update();
    Play(0.2f);
    GoInto(Outdoors);
    EXPECT_FALSE(Npc(Daniel));
}
