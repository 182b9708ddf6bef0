#pragma once
#include "scripting/variables/blackboard_variable_base.h"

class AgentData;

// The state that an agent is in now:   {$State.ID}
class AgentStateVariable final : public BlackboardVariableBase {
public:
    explicit AgentStateVariable(Ptr<AgentData> agent);
    Ref<BehaviorTree::IBValue> GetProperty(std::string property) override; // GroupID, ID, FrameCount

private:
    const Ptr<AgentData> agentData;
};
