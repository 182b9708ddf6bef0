/*
 * Drives one agent's stack of states through push, replace and pop, and watches two things: which
 * state the blackboard's {$State.ID} resolves to, and whether the list of running sequences is
 * emptied.
 */
#include "characters/agents/agent_data.h"
#include "characters/base/character_base.h"
#include "game_test.h"
#include "scripting/behaviortree/blackboard.h"

using AgentDataTest = GameTest;

namespace {
struct TestState final : INTAgentState {
    explicit TestState(std::string id) : id(std::move(id)) {}
    std::string ID() const override { return id; }
    const std::string id;
};
}

TEST_F(AgentDataTest, PoppingRestoresTheStateThatWasPushedBefore) {
    auto state = [](const char* id) { return New<AgentState>(New<TestState>(id)); };
    auto agent = New<AgentData>();
    auto shown = [&] { return agent->blackboard->GetStringFromExpr("{$State.ID}"); };
    agent->PushState(state("Stand"));
    agent->currentExec->spawnLoc = New<AgentLocation>();
    // A reference into the execution that is current now. Once Talk has been pushed, it shows the
    // list of the state below.
    auto& sequences = agent->currentExec->currentSeqContexts;
    sequences.push_back(nullptr);
    agent->SetCurrentState(state("Walk"));
    EXPECT_TRUE(sequences.empty()) << "the previous state's sequences have been removed";
    sequences.push_back(nullptr);
    EXPECT_EQ(shown(), "Walk");
    agent->PushState(state("Talk"));
    EXPECT_EQ(shown(), "Talk");
    EXPECT_TRUE(sequences.empty()) << "the sequences of the state below have been removed, too";
    EXPECT_TRUE(agent->currentExec->spawnLoc);
    // Walk took the place of Stand on the same level, yet popping Talk brings back Stand.
    agent->PopState();
    EXPECT_EQ(shown(), "Stand") << "as at the beginning";
    agent->PopState();
    EXPECT_EQ(shown(), "Stand") << "the last state can't be removed";
}
