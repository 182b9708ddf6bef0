#pragma once
#include "characters/agents/agent_data.h"
#include "core/game/manager_base.h"
#include "protocol/names.h"

class EventStorage;
class JobRunner;

// Gives each NPC an agent: a stack of states (agents/states/), of which the top one hears events, works in every frame
// and runs sequences. Agents rest during a change of scene and during a dialog; events wait for them meanwhile. What
// fails in one agent is a line in the log, and the others go on. Scripts use NTAgentHelper.
// An operation that takes an id does nothing when no agent has it.
class AgentManager final : public ManagerBase<AgentManager>, public IUpdatable {
public:
    ~AgentManager() override;
    void Update() override;
    void UnloadTown(bool switchTown) override;
    void UnloadGame() override { StopAllRoutines(); }

    // ---- the agents
    void AddAgent(Ref<Blueprint::Npc> npcRef); // a job gives it its DefaultAgentState; a row without one gets no agent
    Ref<AgentData> GetAgent(InstanceID agentID) const; // null: there is none
    Ref<AgentData> GetActor(
        const std::string& actor, Ref<AgentData> agent) const;             // of the NPC of that number, or `agent`
    std::string GetCurrentState(InstanceID agentID) const;                 // its id; empty: it has none
    void CheckExistence(Ref<Blueprint::Npc> npcRef, Ref<AgentData> agent); // asks the row's ExistenceCond again
    void SetAgentActive(InstanceID agentID, Ptr<CharacterBase> character);
    void SetAgentDeactive(InstanceID agentID) { SetAgentActive(agentID, nullptr); }
    void Despawn(Ref<AgentData> agent); // now: its NPC goes, and its top level if it has several

    // ---- their states. Each leaves one and enters another before it returns; an unknown state is an error in the log
    void PushState(InstanceID agentID, const std::string& stateID);
    void PushState(Ref<AgentData> agent, const std::string& stateID);
    void PopState(InstanceID agentID); // the level below begins again with its first state; the last level stays
    void ChangeState(InstanceID agentID, const std::string& stateID);   // pushes or pops as the states' levels say
    void ChangeState(Ref<AgentData> agent, const std::string& stateID); // within the top level

    // ---- routines that no component owns. All end with the town
    Ptr<Running> YieldRoutine(Routine routine);
    void StopRoutine(Ptr<Running> routine);

    // ---- orders that a talk interrupts
    void StoreCharacterAction(Ref<AgentData> agent, Ref<AgentCharacterAction> action);
    void SaveCharacterContext(Ref<AgentData> agent);
    void RestoreCharacterContext(Ref<AgentData> agent); // gives the orders of the last Save again, if there was one

private:
    Ptr<JobRunner> Runner();
    void StopAllRoutines();
    void PopStateNow(Ref<AgentData> agent);
    void WorkOffTasks(Ref<AgentData> agent);
    void UpdateAgent(Ref<AgentData> agent);

    std::vector<Ref<AgentData>> agents;
    Ptr<JobRunner> runner;
};
