// The tasks in an agent's queue, and the orders that it has given to its NPC.
#pragma once
#include "characters/agents/agent_data.h"
#include "engine/object/fn.h"

enum class AgentStateTasks { None, StartSequence, StopSequence, StopAllSequences, ChangeState, Despawn };

// A task for AgentManager, which carries it out in its next update.
struct AgentStateTask final : Obj {
    explicit AgentStateTask(AgentStateTasks taskType) : taskType(taskType) {}
    AgentStateTask(AgentStateTasks taskType, Ref<AgentStateContext> context) : taskType(taskType), context(context) {}
    explicit AgentStateTask(std::string stateID) : taskType(AgentStateTasks::ChangeState), id(std::move(stateID)) {}

    const AgentStateTasks taskType;
    const Ref<AgentStateContext> context; // the sequence to start or to stop
    const std::string id;                 // the state to change to
};

enum class AgentCharacterActions { Stand, MoveTo, MoveAlong, Follow, LookAt, ChangeState };

// An order to the NPC, which is repeated afterwards if a conversation interrupts it.
struct AgentCharacterAction final : Obj {
    AgentCharacterAction(AgentCharacterActions actionType, Action<Ref<AgentData>> give)
        : actionType(actionType), give(std::move(give)) {}

    const AgentCharacterActions actionType;
    const Action<Ref<AgentData>> give;
};
