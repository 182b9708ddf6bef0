/*
 * Implements the agent's stack of states. Each change of state ends by setting the blackboard's
 * State variable anew, after currentExec has been updated.
 */
#include "characters/agents/agent_data.h"
#include "characters/agents/agent_tasks.h"
#include "characters/base/character_base.h"
#include "characters/dialogs/variables/character_variables.h"
#include "engine/time/time.h"
#include "scripting/behaviortree/blackboard.h"

// An outdoor location without a target gives "Outdoor@".
std::string AgentLocation::ToString() const {
    return (indoor ? interiorID.ToString() : "Outdoor") + "@" + (targetPos ? targetPos->ToString() : "");
}

void NTAgentStateContext::SetRunning() {
    pending = false;
    running = true;
}

void NTAgentStateContext::Clear() {
    pending = running = false;
    ctrl = nullptr;
    current = nullptr;
}

AgentExecutionData::AgentExecutionData(Ref<AgentState> state)
    : initialState(state), currentState(state), lastUpdateTime(Time::now) {}

AgentData::AgentData() : blackboard(New<BehaviorTree::Blackboard>()) {}

AgentData::~AgentData() = default;

void AgentData::PushState(Ref<AgentState> state) {
    auto exec = New<AgentExecutionData>(state);
    if (currentExec) {
        // The level below loses its routine contexts but stays on the stack. The new level
        // inherits its spawn location, so the NPC's place carries over.
        currentExec->currentSeqContexts.clear();
        exec->spawnLoc = currentExec->spawnLoc;
    }
    execStack.push_back(exec);
    currentExec = exec;
    UpdateStateVariable();
}

void AgentData::PopState() {
    if (execStack.size() < 2) return;
    execStack.pop_back();
    currentExec = execStack.back();
    // The uncovered level restarts from its initial state, not from the one it had reached before
    // the push.
    currentExec->currentState = currentExec->initialState;
    UpdateStateVariable();
}

void AgentData::SetCurrentState(Ref<AgentState> state) {
    if (!currentExec) currentExec = New<AgentExecutionData>(state);
    currentExec->currentSeqContexts.clear();
    currentExec->currentState = state;
    // The frame count belongs to the state, so it starts again from zero.
    currentExec->frameCount = 0;
    UpdateStateVariable();
}

void AgentData::UpdateStateVariable() { blackboard->SetVar("State", New<AgentStateVariable>(this)); }
