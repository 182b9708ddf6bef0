#pragma once
#include "characters/agents/agent_data.h"
#include "core/game/manager_base.h"
#include "protocol/names.h"

class EventStorage;
class JobRunner;

// Manages the agents that control the NPCs. Each agent has a stack of states (agents/states/). The top state receives
// events. While the NPC is in the scene, this state is also updated every frame, and runs sequences. Updates pause
// during scene changes and dialogs, and the events are received afterwards. Errors are logged, and don't affect the
// other agents. Scripts use NTAgentHelper. A function that takes an ID does nothing if there is no such agent.
class AgentManager final : public ManagerBase<AgentManager>, public IUpdatable {
public:
    ~AgentManager() override;
    void Update() override;
    void UnloadTown(bool switchTown) override;
    void UnloadGame() override { StopAllRoutines(); }

    // ---- the agents
    // Adds the row's agent, unless the row has no DefaultAgentState. A job then enters this state.
    void AddAgent(Ref<Blueprint::Npc> npcRef);
    Ref<AgentData> GetAgent(InstanceID agentID) const; // null: there is no such agent
    // Returns the agent of the NPC with the ID `actor`. If `actor` isn't a number, returns `agent`.
    Ref<AgentData> GetActor(const std::string& actor, Ref<AgentData> agent) const;
    std::string GetCurrentState(InstanceID agentID) const; // the state's ID; empty: the agent has no state
    void CheckExistence(Ref<Blueprint::Npc> npcRef, Ref<AgentData> agent); // evaluates the row's ExistenceCond again
    void SetAgentActive(InstanceID agentID, Ptr<CharacterBase> character);
    void SetAgentDeactive(InstanceID agentID) { SetAgentActive(agentID, nullptr); }
    // Removes the NPC now. If the agent's isTargetExists or isTargetActive is true, also calls PopState.
    void Despawn(Ref<AgentData> agent);

    // ---- the agents' states
    // These functions change the state immediately. An unknown state is logged as an error.
    void PushState(InstanceID agentID, const std::string& stateID);
    void PushState(Ref<AgentData> agent, const std::string& stateID);
    void PopState(InstanceID agentID); // returns to the first state of the level below, if there is one
    void ChangeState(InstanceID agentID, const std::string& stateID); // pushes or pops if the state has another Level
    // Changes the state within the top level of the stack.
    void ChangeState(Ref<AgentData> agent, const std::string& stateID);

    // ---- routines that no component owns
    // These routines are stopped when the player leaves the town.
    Ptr<Running> YieldRoutine(Routine routine);
    void StopRoutine(Ptr<Running> routine);

    // ---- orders that a conversation interrupts
    void StoreCharacterAction(Ref<AgentData> agent, Ref<AgentCharacterAction> action);
    void SaveCharacterContext(Ref<AgentData> agent);
    void RestoreCharacterContext(Ref<AgentData> agent); // repeats the most recently saved orders, if any

private:
    Ptr<JobRunner> Runner();
    void StopAllRoutines();
    void PopStateNow(Ref<AgentData> agent);
    void RunPendingTasks(Ref<AgentData> agent);
    void UpdateAgent(Ref<AgentData> agent);

    std::vector<Ref<AgentData>> agents;
    Ptr<JobRunner> runner;
};
