/*
 * Makes the state object that belongs to a state ID and binds it to an agent. The type list in
 * NewAgentState is what makes a class reachable by its ID, so a new state has to be added there.
 */
#include "characters/agents/states/agent_states.h"
#include "characters/agents/states/keeper_states.h"
#include "characters/agents/states/outdoor_states.h"
#include "characters/agents/states/resident_states.h"

// Tests the listed types in order and doesn't stop at a match. Each StateID must therefore be
// unique: with a duplicate, the later class would replace the earlier one.
template<class... State> static Ref<INTAgentState> NewStateAmong(const std::string& stateID, Ptr<AgentData> agent) {
    Ref<NTAgentStateBase> state;
    ((stateID == State::StateID ? void(state = New<State>()) : void()), ...);
    if (state) state->Bind(stateID, agent);
    return state;
}

Ref<INTAgentState> NewAgentState(const std::string& stateID, Ptr<AgentData> agent) {
    // clang-format off
    return NewStateAmong<
        NTAgentStateInactive,
        NTAgentStateOutdoorFixed_Default,
        NTAgentStateOutdoorFixed_NonExists,
        NTAgentStateOutdoorFixed_EventQuest,
        NTAgentStateOutdoorFixed_RunAndDisappear,
        NTAgentStateOutdoorFollow_Default,
        NTAgentStateOutdoorDweller_StartActive,
        NTAgentStateOutdoorDweller_Active,
        NTAgentStateIndoorDweller_Active,
        NTAgentStateAquariumVisitor_Default,
        NTAgentStateAquariumVisitor_Inactive,
        NTAgentStateIndoorShopkeeper_Default,
        NTAgentStateCraftShopKeeper_Default,
        NTAgentStateHairDesigner_Default,
        NTAgentStateEventShop_Default,
        NTAgentStateEventShop_NonExists>(stateID, agent);
    // clang-format on
}
