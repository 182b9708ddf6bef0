#pragma once
#include "characters/npcs/npc_data.h"
#include "core/game/manager_base.h"
#include "foundation/ordered_map.h"

class AgentData;

// The NPCs of the town on screen. Each active row of the table Npc has a slot of data, under its id, for as long as the
// town lasts. Its agent says where it is to be, and it has a character only while that place is near the player's: one
// outdoors is switched off while the player is in a building, all others are destroyed.
class NPCManager final : public ManagerBase<NPCManager> {
public:
    static constexpr int32_t SailorID = 1370;

    NPCManager();
    ~NPCManager() override;

    // ---- slots and characters: npc_manager.cpp
    void Load(); // the map's waypoints, and new slots; does nothing indoors
    void LoadWaypoints();
    // As in "Maps/Map01.Npc.xml". A set that can't be read is left out, with an error in the log:
    //   <Waypoints> <Set Group="fixed" ID="1000"> <Point X="-20" Y="-23" Z="0"/> </Set> </Waypoints>
    void AddWaypoints(const std::string& xml);
    void InitializeDataSlots();
    void RegisterAgents();
    void UnloadTown(bool switchTown) override;

    // What asks for a single NPC, or for its data, gives null when there is none.
    const OrderedMap<int32_t, Ref<NpcData>>& GetDataList() const { return dataSlots; }
    Ref<NpcData> GetData(InstanceID id) const;
    const std::vector<Ptr<NPC>>& GetNPCList() const { return npcs; } // also those that are switched off
    Ptr<NPC> GetNPC(InstanceID id) const;
    Ptr<NPC> GetNPC(int32_t npcRefID) const;
    Vec3 GetOutdoorSpawnLoc(int32_t id) const; // where the path of that NPC begins; (0, 0, 0) when it has none

    // Neither placed nor listed. Without data it looks as its row says. It is dressed at once, or else when it is near or
    // seen. Null: there is no such row.
    Ptr<NPC> CreateNPC(int32_t npcRefID, InstanceID interiorID, Ref<NpcData> data, bool immediatePartsLoading = false);
    void Place(Ptr<NPC> npc);   // where its data says, and lists it
    void Unplace(Ptr<NPC> npc); // destroys it, if there is one
    void AddNPC(Ptr<NPC> npc);
    void RemoveNPC(Ptr<NPC> npc) { std::erase(npcs, npc); }
    Ptr<NPC> ReleaseNPC(Ptr<NPC> npc); // takes it off the list, and gives it; null: it wasn't there
    void ReleaseWaypoints(Ref<NpcData> data);
    void Teleport(int32_t npcRefID, Ptr<SceneObject> target); // some steps in front of it
    void ApplyQualitySetting();

    Ptr<NPC> SpawnSailor(Ptr<SceneObject> seat, Ref<CharacterState> state);           // null: his row is not active
    bool PlaceOnRaft(Ptr<NPC> npc, Ptr<SceneObject> seat, Ref<CharacterState> state); // false: the seat is off

    // Among those that the player can meet now.
    Ptr<NPC> FindNearestNPC(Vec2 position) const; // null: none is within 15
    bool IsExistNearNPC(Vec2 position, float distance) const;
    bool IsGridOccupied(int gridX, int gridY) const;

    // ---- what agents ask for: npc_manager_agents.cpp
    bool UpdateSpawnLoc(Ref<AgentData> agent); // these three tell whether the NPC is shown then
    bool ApplySpawnLoc(Ref<NpcData> data);
    bool ActivateAgent(Ref<NpcData> data);
    void DeactivateAgent(Ref<NpcData> data);

    // These do nothing while the agent's NPC has no character.
    using Target = Ref<Reactive::TargetBase>;
    void SetAgentPosition(Ref<AgentData> agent, Vec2 position);
    void SetAgentStand(Ref<AgentData> agent, bool lookAtPlayer, bool stepAwayFromPlayer, float range);
    void SetAgentMoveAlong(
        Ref<AgentData> agent, CharacterBase::WaypointPlayMode playMode, bool connectStartPos, Target target);
    void SetAgentMoveTo(Ref<AgentData> agent, bool run, bool lookAtPlayer, Target target);
    void SetAgentFollow(Ref<AgentData> agent, bool run, Target target);
    void SetAgentLookAt(Ref<AgentData> agent, Target target, bool step); // a Direction, a Pos or the Player
    void SetAgentChangeState(Ref<AgentData> agent, Ref<CharacterState> state);

private:
    Ptr<NPC> FindNearestWithin(Vec2 position, float distance) const;
    void OnScenePreparing();
    void OnSceneBeforeChanging();
    void SetAgentActive(const NpcData& data);
    void SetAgentDeactive(const NpcData& data);

    std::vector<Ptr<NPC>> npcs; // each takes itself off when it is destroyed
    OrderedMap<int32_t, Ref<NpcData>> dataSlots;
    const Ref<WaypointPool> waypointPool;
};
