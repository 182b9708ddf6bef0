#pragma once
#include "characters/npcs/npc_data.h"
#include "core/game/manager_base.h"
#include "foundation/ordered_map.h"

class AgentData;

// The NPCs of the current town. Each active row of the Npc table has an NpcData, stored under its ID until the town is
// unloaded. Its agent decides where the NPC should be. The NPC only appears while the player is in the same scene.
// Otherwise, its character is disabled if it is outdoors, and destroyed if it is in a building.
class NPCManager final : public ManagerBase<NPCManager> {
public:
    static constexpr int32_t SailorID = 1370;

    NPCManager();
    ~NPCManager() override;

    // ---- slots and characters: npc_manager.cpp
    void Load(); // loads the map's waypoints and creates the slots; does nothing indoors
    void LoadWaypoints();
    // Adds the waypoints of a file such as "Maps/Map01.Npc.xml". Logs an error for each set that it can't read:
    //   <Waypoints> <Set Group="fixed" ID="1000"> <Point X="-20" Y="-23" Z="0"/> </Set> </Waypoints>
    void AddWaypoints(const std::string& xml);
    void InitializeDataSlots();
    void RegisterAgents();
    void UnloadTown(bool switchTown) override;

    // Functions that return a single NPC, or its data, return null if there is none.
    const OrderedMap<int32_t, Ref<NpcData>>& GetDataList() const { return dataSlots; }
    Ref<NpcData> GetData(InstanceID id) const;
    const std::vector<Ptr<NPC>>& GetNPCList() const { return npcs; } // including disabled ones
    Ptr<NPC> GetNPC(InstanceID id) const;
    Ptr<NPC> GetNPC(int32_t npcRefID) const;
    Vec3 GetOutdoorSpawnLoc(int32_t id) const; // the start of that NPC's path; (0, 0, 0) if it has none

    // Creates an NPC, without placing it or adding it to the list. Without data, it wears the outfit in its row. With
    // `immediatePartsLoading`, its outfit is loaded immediately, otherwise only once it is visible or near the camera.
    // Returns null if there is no such row.
    Ptr<NPC> CreateNPC(int32_t npcRefID, InstanceID interiorID, Ref<NpcData> data, bool immediatePartsLoading = false);
    void Place(Ptr<NPC> npc);   // moves the NPC to the position in its data and adds it to the list
    void Unplace(Ptr<NPC> npc); // destroys the NPC; does nothing for null
    void AddNPC(Ptr<NPC> npc);
    void RemoveNPC(Ptr<NPC> npc) { std::erase(npcs, npc); }
    Ptr<NPC> ReleaseNPC(Ptr<NPC> npc); // removes the NPC from the list and returns it; null: it wasn't in the list
    void ReleaseWaypoints(Ref<NpcData> data);
    void Teleport(int32_t npcRefID, Ptr<SceneObject> target); // places the NPC a few steps in front of the target
    void ApplyQualitySetting();

    Ptr<NPC> SpawnSailor(Ptr<SceneObject> seat, Ref<CharacterState> state); // null: the sailor's row isn't active
    bool PlaceOnRaft(Ptr<NPC> npc, Ptr<SceneObject> seat, Ref<CharacterState> state); // false: the seat is disabled

    // These functions only consider NPCs that the player can meet now.
    Ptr<NPC> FindNearestNPC(Vec2 position) const; // null: there is none within 15 units
    bool IsExistNearNPC(Vec2 position, float distance) const;
    bool IsGridOccupied(int gridX, int gridY) const;

    // ---- requests of agents: npc_manager_agents.cpp
    // These three functions return true if the NPC is now shown.
    bool UpdateSpawnLoc(Ref<AgentData> agent);
    bool ApplySpawnLoc(Ref<NpcData> data);
    bool ActivateAgent(Ref<NpcData> data);

    void DeactivateAgent(Ref<NpcData> data);

    // These functions do nothing while the agent's NPC has no character.
    using Target = Ref<Reactive::TargetBase>;
    void SetAgentPosition(Ref<AgentData> agent, Vec2 position);
    void SetAgentStand(Ref<AgentData> agent, bool lookAtPlayer, bool stepAwayFromPlayer, float range);
    void SetAgentMoveAlong(
        Ref<AgentData> agent, CharacterBase::WaypointPlayMode playMode, bool connectStartPos, Target target);
    void SetAgentMoveTo(Ref<AgentData> agent, bool run, bool lookAtPlayer, Target target);
    void SetAgentFollow(Ref<AgentData> agent, bool run, Target target);
    void SetAgentLookAt(Ref<AgentData> agent, Target target, bool step); // target: a Direction, a Pos or the Player
    void SetAgentChangeState(Ref<AgentData> agent, Ref<CharacterState> state);

private:
    Ptr<NPC> FindNearestWithin(Vec2 position, float distance) const;
    void OnScenePreparing();
    void OnSceneBeforeChanging();
    void SetAgentActive(const NpcData& data);
    void SetAgentDeactive(const NpcData& data);

    std::vector<Ptr<NPC>> npcs; // each removes itself when it is destroyed
    OrderedMap<int32_t, Ref<NpcData>> dataSlots;
    const Ref<WaypointPool> waypointPool;
};
