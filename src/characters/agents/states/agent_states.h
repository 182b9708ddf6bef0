// The states that an agent can be in. An NPC's row names its first one as DefaultAgentState.
#pragma once
#include "characters/agents/nt_agent_state.h"

class AgentData;

Ref<INTAgentState> NewAgentState(const std::string& stateID, Ptr<AgentData> agent); // null: there is no such state
