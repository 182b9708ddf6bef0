/*
 * Lets a script read the group, the ID and the frame count of the state that an agent is
 * executing.
 */
#include "characters/dialogs/variables/agent_state_variable.h"
#include "characters/agents/agent_data.h"

AgentStateVariable::AgentStateVariable(Ptr<AgentData> agent)
    : BlackboardVariableBase(BComplexType::AgentState), agentData(agent) {}

Ref<BehaviorTree::IBValue> AgentStateVariable::GetProperty(std::string property) {
    // Read at each call, so one variable follows the agent through its states. The agent must have
    // a currentExec.
    auto& exec = *agentData->currentExec;
    if (property == "GroupID") return New<BehaviorTree::StringValue>(exec.currentState->GroupID());
    if (property == "ID") return New<BehaviorTree::StringValue>(exec.currentState->ID());
    if (property == "FrameCount") return New<BehaviorTree::IntValue>(exec.frameCount);
    return BlackboardVariableBase::GetProperty(std::move(property));
}
