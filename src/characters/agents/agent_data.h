// The data of an agent, which controls an NPC: a stack of states, each with its running routines. AgentManager pushes,
// pops and changes them.
#pragma once
#include "characters/agents/nt_agent_state.h"
#include "characters/agents/target_base.h"
#include "core/game/instance_id.h"
#include "engine/math/vec2.h"
#include "engine/routine/running.h"
#include <deque>
#include <vector>

namespace BehaviorTree {
class Blackboard;
}
class CharacterBase;
struct AgentCharacterAction;
struct AgentStateTask;

// Where the agent wants its NPC to appear.
struct AgentLocation final : Obj {
    bool indoor = false;
    InstanceID interiorID, buildingID;
    Ref<Reactive::TargetBase> targetPos;
    float targetAngle = 0;
    bool immediatePartsLoading = false;

    std::string ToString() const;
};

struct AgentState final : Obj {
    explicit AgentState(Ref<INTAgentState> state) : nt(std::move(state)) {}
    const Ref<INTAgentState> nt;

    int32_t Level() const { return nt->Level(); }
    std::string ID() const { return nt->ID(); }
    EventBits WaitEventMask() const { return nt->WaitEventMask(); }
    std::string GroupID() const { return nt->GroupID(); }
};

// A state's routine. It is pending until AgentManager starts it, and then running until it ends or is stopped.
struct NTAgentStateContext final : Obj {
    bool pending = false, running = false;
    Ptr<Running> ctrl;
    Routine current;

    void SetRunning();
    void Clear();
};

struct AgentStateContext final : Obj {
    Ref<NTAgentStateContext> nt;
    // Returns true once the routine has ended, failed or been stopped.
    bool IsObsolete() const { return !nt || !(nt->pending || nt->ctrl); }
};

struct AgentExecutionData final : Obj {
    explicit AgentExecutionData(Ref<AgentState> state);
    Ref<AgentLocation> spawnLoc; // null: the NPC shouldn't appear
    Ref<AgentState> initialState, currentState;
    double lastUpdateTime; // in game time
    int32_t frameCount = 0;
    std::vector<Ref<AgentStateContext>> currentSeqContexts;
};

// What the NPC was doing before a conversation.
struct AgentSequenceContext final : Obj {
    Vec2 currentPos, targetPos;
    float waypointTimer = 0;
    std::vector<Ref<AgentCharacterAction>> characterContext;
};

class AgentData final : public Obj {
public:
    AgentData();
    ~AgentData() override;
    void PushState(Ref<AgentState> state);
    void PopState(); // does nothing at the lowest level of the stack
    void SetCurrentState(Ref<AgentState> state);

    InstanceID agentID; // the NPC's ID
    bool isTargetExists = false, isTargetActive = false;
    Ptr<CharacterBase> character; // null: not in the scene
    std::vector<Ref<AgentCharacterAction>> characterContext;
    const Ref<BehaviorTree::Blackboard> blackboard;
    Ref<AgentStateContext> context, currentContext;
    Ref<AgentExecutionData> currentExec; // null: no state
    std::vector<Ref<AgentExecutionData>> execStack;
    bool statePopSuspended = false, statePopResumed = false;
    std::vector<Ref<AgentSequenceContext>> sequenceContexts; // the last is the newest
    std::deque<Ref<AgentStateTask>> pendingTaskQ;
    bool enableLog = false;

private:
    void UpdateStateVariable();
};
