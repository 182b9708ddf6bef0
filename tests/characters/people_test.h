/*
 * Gives tests a town with a player, friends and NPCs who act as they do in the game, with time
 * that moves only when a test asks for it. The constructor resets the shared managers and places
 * the player. A test then adds its rows with AddNpc and calls StartAgents, which turns the table
 * into running agents. After that Play and Until advance events, agents and the scene together
 * through Step. As the managers are singletons, all helpers work on the same state.
 */
#pragma once
#include "characters/agents/agent_manager.h"
#include "characters/agents/nt_agent_helper.h"
#include "characters/dialogs/trigger_manager.h"
#include "characters/npcs/npc_manager.h"
#include "characters/presence/avatar_manager.h"
#include "core/events/world_event_manager.h"
#include "jobs/session/scene_change.h"
#include "protocol/avatar.h"
#include "protocol/dweller.h"
#include "protocol/outfit.h"
#include "protocol/town.h"
#include "records.h"
#include "state/avatar/character_appearence_data.h"
#include "town_map_test.h"
#include "ui/states/manager/ui_manager.h"

// The player stands in the empty main town, at 0,-1. The table of NPCs is empty, so each test adds those that it needs.
// Rooms are bare floors on the town's ground.
class PeopleTest : public TownMapTest {
protected:
    using enum E_CHARACTER_STATE;
    using Pos = Reactive::TargetPos;
    // StartAgents has a waypoint set under each of these IDs. A new constant needs a set there
    // too.
    static constexpr int32_t James = 1000, Wiz = 2001, El = 5000, Daniel = 6033; // NPCs with waypoints
    // The same point as set 2001 in StartAgents; the two have to be changed together.
    static constexpr Vec2 PlaceOfWiz{-24, -3};

    DataManager& data = DataManager::Instance();
    AvatarManager& avatars = AvatarManager::Instance();
    NPCManager& npcs = NPCManager::Instance();
    AgentManager& agents = AgentManager::Instance();
    Ptr<PlayerCharacter> player;

    PeopleTest() {
        SetTable(New<decltype(Table<Blueprint::Npc>())>());
        WorldEventManager::Instance().Awake();
        TriggerManager::Instance().Awake();
        UIManager::Instance().ChangeState(New<BareState>(UIState::Normal));
        data.Town->TownRefID = MainMap;
        data.MyAvatarID = me->ID;
        Dress(*me);
        avatars.RemapAvatarID(me);
        player = avatars.GetPlayerCharacter();
        // The position has to be set before PlaceAvatar, which takes only the avatar's data and no
        // place.
        me->Position = {.TownRefID = MainMap, .y = -1};
        avatars.PlaceAvatar(me, /*onTrain=*/false, /*onBalloon=*/false);
    }

    struct BareState final : UIStateBase {
        explicit BareState(UIState id) : UIStateBase(id) {}
        bool IsTargetActionAllowed() const override { return true; }
    };

    static void Dress(AvatarData& avatar) {
        avatar.Appearence->CopyFrom(Blueprint::Gender::Male,
            MakeRecord<Orvo::AvatarOutfit>(
                "'HairRef':10000,'FaceRef':10002,'BodyRef':10001,'HairColorRef':1,'SkinColorRef':1"));
    }
    Ref<AvatarData> AddFriend(int64_t id, Vec2 place) {
        auto other = New<AvatarData>(id);
        Dress(*other);
        other->Position = {.TownRefID = MainMap, .x = place.x, .y = place.y, .height = -30};
        avatars.PlaceAvatar(avatars.SetFriendOnline(other), /*onTrain=*/false, /*onBalloon=*/false);
        return other;
    }
    // further holds more fields of the row in the same notation, without a leading comma, as it is
    // added here: "'Height':2" becomes ",'Height':2".
    static Ref<Blueprint::Npc> AddNpc(int32_t id, const std::string& state, const std::string& further = "") {
        return AddRow<Blueprint::Npc>(
            id, "'Active':true,'Gender':1,'BoneName':'human','AnimSets':['human'],'Hair':10000,"
                "'Face':10002,'Body':10001,'HairColorID':1,'SkinColorID':1,"
                "'DefaultAgentState':'" +
                    state + "'" + (further.empty() ? "" : "," + further));
    }
    // Call it after the last AddNpc, because the data slots and agents are set up here. The
    // waypoints come first, so that agents can find their paths as soon as they start. The half
    // second at the end is ten steps in which they take up their first state.
    void StartAgents() {
        npcs.AddWaypoints(R"(<Waypoints>
            <Set ID="1000"><Point X="-20" Y="-23" Z="0"/></Set>
            <Set ID="2001"><Point X="-24" Y="-3" Z="0"/></Set>
            <Set ID="5000"><Point X="-11" Y="-2" Z="0"/></Set>
            <Set ID="6033"><Point X="-14" Y="-7" Z="0"/></Set>
            <Set Group="street"><Point X="-20" Y="-1" Z="0"/><Point X="-18" Y="-1" Z="0"/><Point X="-16" Y="-1" Z="0"/></Set>
            </Waypoints>)");
        npcs.InitializeDataSlots();
        npcs.RegisterAgents();
        Play(0.5f);
    }
    static Ref<AgentData> Agent(int32_t id) { return NTAgentHelper::GetAgent(id); }
    static Ptr<NPC> Npc(int32_t id) { return NTAgentHelper::GetNpc(id); }
    std::string StateOf(int32_t id) const { return agents.GetCurrentState({IdentifierType::Npc, id}); }

    // Events come first and agents second, so that what they decide shows in the frame that
    // follows. A step is 0.05 seconds, or 20 to the second.
    void Step() {
        WorldEventManager::Instance().Update();
        agents.Update();
        Scene::RunFrame(0.05f);
    }
    void Play(float seconds) {
        // The loop ends only because Step moves the game's clock. Real time plays no part, so the
        // result doesn't depend on the speed of the machine.
        for (double end = Time::now + seconds; Time::now < end;) Step();
    }
    // The condition is tested before each step, so no time passes if it is true already. It is
    // evaluated once more for the result, which also catches success in the very last step, so it
    // must not have side effects. Running out of time shows only in the returned value.
    template<class F> [[nodiscard]] bool Until(F done, float seconds = 30) {
        for (double end = Time::now + seconds; Time::now < end && !done();) Step();
        return done();
    }
    static bool IsAt(Ptr<CharacterBase> character, Vec2 place, float within = 0.1f) {
        // A missing character counts as not being there, so this can be polled with Until before
        // an NPC has appeared.
        return character && Length(character->currentPosition - place) < within;
    }

    // Lets the player enter the room, or go outdoors if there is no ID.
    void GoInto(InstanceID room) {
        const SceneChange change("PeopleTest");
        change.SendBeforeChanging();
        // The building is a shop with the same number as the room, so shop interior 3 lies in shop
        // 3. An invalid ID is passed on unchanged and stands for being outdoors.
        InstanceID building = room == InstanceID::InvalidID ? room : InstanceID{IdentifierType::Shop, room.No};
        data.SetCurrentScene(data.Town->ID, MainMap, building, 0, room, 0, 0);
        auto floor = New<CData::GridByteData>();
        floor->Initialize(9, 9);
        for (int y = 0; y < 9; ++y)
            for (int x = 0; x < 9; ++x) floor->Set(x, y, 1);
        grids.LoadIndoor(floor, {4, 4}, nullptr, {});
        // The player is moved after the scene and its grid have been replaced, and before the
        // listeners hear that the change is being prepared and then done.
        me->Reposition(/*positionAsFollower=*/false, /*positionChanged=*/true, room, {3, 3, 0});
        change.SendPreparing();
        change.SendChanged();
        Play(0.5f);
    }
};
