/*
 * Keeps the agents, moves them through their stacks of states and runs their sequences. Update
 * first carries out queued tasks, then hands the collected events to the top states, then updates
 * the agents whose NPC is in the scene. State changes go through LeaveState and EnterState, which
 * stop the old state's sequences and call OnLeave and OnEnter. Routines share one JobRunner,
 * created on first use. Sequences have to be dropped before the agents are let go, because a
 * routine may hold a reference to its agent.
 */
#include "characters/agents/agent_manager.h"
#include "characters/agents/agent_tasks.h"
#include "characters/agents/states/agent_states.h"
#include "characters/dialogs/dialog_manager.h"
#include "characters/dialogs/trigger_manager.h"
#include "characters/dialogs/variables/script_variables.h"
#include "characters/npcs/npc_manager.h"
#include "core/game/game_manager.h"
#include "core/jobs/job_helper.h"
#include "core/jobs/job_runner.h"
#include "engine/object/parse.h"
#include "foundation/log/log_channels.h"
#include "protocol/dweller.h"
#include "scripting/behaviortree/blackboard.h"
#include "ui/states/manager/ui_manager.h"
#include "world/cached_scene_objects.h"
#include <algorithm>

static Ref<INTAgentState> StateOf(const AgentData& agent) {
    auto state = agent.currentExec ? agent.currentExec->currentState : nullptr;
    return state ? state->nt : nullptr;
}

// ---- sequences

static Routine RunSequence(Ref<NTAgentStateContext> sequence) {
    sequence->SetRunning();
    YIELD(sequence->current);
    // Reached if the inner routine ends by itself. If it is stopped halfway, StopSequences clears
    // the context instead.
    sequence->Clear();
}

static void StopSequences(AgentExecutionData& level) {
    // Takes the list out of the level before stopping anything, so code that runs during a stop
    // can't change the list that this loop walks through.
    for (auto& context : std::exchange(level.currentSeqContexts, {})) {
        if (context->nt->ctrl) context->nt->ctrl->Stop();
        context->nt->Clear();
    }
}

// Stops all of the agent's sequences. Otherwise, a routine that refers to its agent would keep the agent in memory.
static void DropSequences(AgentData& agent) {
    // A queued StartSequence task holds a routine too, so stopping the attached sequences alone
    // wouldn't be enough.
    agent.pendingTaskQ.clear();
    for (auto& level : agent.execStack) StopSequences(*level);
}

Ptr<JobRunner> AgentManager::Runner() {
    if (!runner) {
        runner = SceneObject::Create("Agent")->Add<JobRunner>();
        GameManager->Scene->AttachRunner(runner->object);
    }
    return runner;
}

Ptr<Running> AgentManager::YieldRoutine(Routine routine) { return Runner()->StartRoutine(std::move(routine)); }

void AgentManager::StopRoutine(Ptr<Running> routine) {
    if (routine) routine->Stop();
}

void AgentManager::StopAllRoutines() {
    for (auto& agent : agents) DropSequences(*agent);
    if (runner) runner->StopAllRoutines();
}

AgentManager::~AgentManager() {
    for (auto& agent : agents) DropSequences(*agent);
}

void AgentManager::UnloadTown(bool) {
    StopAllRoutines();
    agents.clear();
}

// ---- the agents

void AgentManager::AddAgent(Ref<Blueprint::Npc> npcRef) {
    if (npcRef->DefaultAgentState.empty()) return;
    auto agent = New<AgentData>();
    agent->agentID = {IdentifierType::Npc, npcRef->ID};
    ScriptVariables::BindForAgent(agent);
    agents.push_back(agent);
    Guard("an NPC's ExistenceCond", [&] { CheckExistence(npcRef, agent); });
    // By the time the job runs, the town may have been unloaded or loaded again. The job therefore
    // holds the agent weakly and compares it with the one now registered under this ID. If they
    // differ, for example because the same row was added twice and GetAgent finds the first agent,
    // no state is pushed.
    JobHelper::Push([SELF, npcRef, added = Ptr<AgentData>(agent)] {
        if (added && added == Ptr<AgentData>(GetAgent(added->agentID)))
            PushState(added->agentID, npcRef->DefaultAgentState);
    });
}

Ref<AgentData> AgentManager::GetAgent(InstanceID agentID) const {
    auto found = std::ranges::find(agents, agentID, [](auto& agent) { return agent->agentID; });
    return found == agents.end() ? nullptr : *found;
}

Ref<AgentData> AgentManager::GetActor(const std::string& actor, Ref<AgentData> agent) const {
    int64_t npcID = 0;
    return Parse(actor, npcID) ? GetAgent({IdentifierType::Npc, npcID}) : agent;
}

std::string AgentManager::GetCurrentState(InstanceID agentID) const {
    auto agent = GetAgent(agentID);
    auto state = agent ? StateOf(*agent) : nullptr;
    return state ? state->ID() : "";
}

void AgentManager::CheckExistence(Ref<Blueprint::Npc> npcRef, Ref<AgentData> agent) {
    auto& condition = npcRef->ExistenceCond;
    // The result is optional. A value of false still enters this branch and sets isTargetExists to
    // false. Without a value, the flag keeps its old value. An empty condition counts as true.
    if (auto exists = condition.empty() ? true : agent->blackboard->GetBoolFromExpr(condition))
        agent->isTargetExists = *exists;
    else
        ACon::LogError("Check out ExistenceCond: {0} NpcRefID={1}", condition, npcRef->ID);
}

void AgentManager::SetAgentActive(InstanceID agentID, Ptr<CharacterBase> character) {
    auto agent = GetAgent(agentID);
    if (!agent) return;
    agent->isTargetActive = bool(character);
    agent->character = character;
}

void AgentManager::Despawn(Ref<AgentData> agent) {
    if (!agent->currentExec) return;
    // Read before UpdateSpawnLoc, so that nothing it does to the flags affects the answer. If both
    // flags are already false, as they can be in a repeated Despawn, the stack is left alone
    // instead of losing another level.
    bool wasThere = std::exchange(agent->isTargetExists, false) || agent->isTargetActive;
    // Clears the location even if the NPC isn't in the scene. Otherwise, it would appear at the next scene change.
    agent->currentExec->spawnLoc = nullptr;
    NPCManager::Instance().UpdateSpawnLoc(agent);
    if (wasThere) PopStateNow(agent);
}

// ---- the agents' states

static Ref<AgentState> FindState(Ref<AgentData> agent, const std::string& stateID) {
    if (auto state = NewAgentState(stateID, agent)) return New<AgentState>(state);
    ACon::LogError("Cannot find state ID={0} in {1}'s resources", stateID, agent->agentID.ToString());
    return nullptr;
}

static void LeaveState(AgentData& agent) {
    auto state = StateOf(agent);
    if (!state) return;
    // Sequences end before OnLeave, so they can't run on after the state has cleaned up.
    StopSequences(*agent.currentExec);
    Guard("an agent's OnLeave", [&] { state->OnLeave(); });
}

static void EnterState(AgentData& agent) {
    if (auto state = StateOf(agent)) Guard("an agent's OnEnter", [&] { state->OnEnter(); });
}

void AgentManager::PushState(InstanceID agentID, const std::string& stateID) {
    if (auto agent = GetAgent(agentID)) PushState(agent, stateID);
}

void AgentManager::PushState(Ref<AgentData> agent, const std::string& stateID) {
    LeaveState(*agent);
    agent->PushState(FindState(agent, stateID));
    EnterState(*agent);
}

void AgentManager::PopState(InstanceID agentID) {
    if (auto agent = GetAgent(agentID)) PopStateNow(agent);
}

void AgentManager::PopStateNow(Ref<AgentData> agent) {
    if (agent->execStack.size() < 2) return;
    LeaveState(*agent);
    agent->PopState();
    EnterState(*agent);
}

void AgentManager::ChangeState(InstanceID agentID, const std::string& stateID) {
    auto agent = GetAgent(agentID);
    if (!agent) return;
    auto current = StateOf(*agent);
    if (!current) return ACon::LogWarning("Current agent state is null (@ChangeState): NextID={0}", stateID);
    auto next = FindState(agent, stateID);
    if (!next) return DCon::LogError("Not found: StateID={0}", stateID);

    // From Level 0 to Level 1, the new state goes on top. From Level 1 to Level 0, the pop first
    // re-enters the level below, so OnEnter runs there, and then that state is replaced. At most
    // one level is popped, whatever the difference. With equal levels, the top state is replaced.
    if (next->Level() > current->Level()) return PushState(agent, stateID);
    if (next->Level() < current->Level()) PopStateNow(agent);
    ChangeState(agent, stateID);
}

void AgentManager::ChangeState(Ref<AgentData> agent, const std::string& stateID) {
    if (!agent->currentExec) return PushState(agent, stateID);
    LeaveState(*agent);
    agent->SetCurrentState(FindState(agent, stateID));
    EnterState(*agent);
}

// ---- updating

static void DeliverEvents(const EventStorage& events, const AgentData& agent) {
    using enum EventBits;
    auto state = StateOf(agent);
    EventBits wanted = state ? events.Bits() & state->WaitEventMask() : None;
    if (wanted == None) return;
    for (auto kind : {None, PlayerApproached, PlayerInRange, PlayerOutOfRange, WorldAction, SystemAction, PlayerAction,
             CharacterAction, UIAction}) {
        // None passes this test whatever is wanted, so a state that wants at least one other kind
        // also gets the events filed under None. Events arrive grouped by kind in the order of
        // this list.
        if ((kind & wanted) != kind) continue;
        for (auto& event : events.GetEvents(kind))
            if (auto hearer = StateOf(agent)) // an event may have changed the state
                Guard("an agent's OnCatch", [&] { hearer->OnCatch(event); });
    }
}

void AgentManager::Update() {
    UIState ui = UIManager::Instance().GetCurrentState();
    if (ui == UIState::Idle || ui == UIState::Transition || ui == UIState::Dialog) return;
    auto forEachAgent = [&](auto step) {
        // Counts by index because a step may add or remove agents, which could invalidate
        // iterators. The lambda's own reference keeps the agent alive during its step.
        for (size_t i = 0; i < agents.size(); ++i) Guard("an agent", [&, agent = agents[i]] { step(agent); });
    };

    forEachAgent([&](auto agent) { RunPendingTasks(agent); });
    if (auto& store = TriggerManager::Instance().AgentEvents; store.GetCount() > 0) {
        // Moves the events out first. Events raised during delivery land in the emptied store and
        // wait for the next update, and the agents all receive the same batch.
        auto events = std::exchange(store, {});
        forEachAgent([&](auto agent) { DeliverEvents(events, *agent); });
    }
    InstanceID talkerID = DialogManager::Instance().DialogTalkerID();
    forEachAgent([&](auto agent) {
        if (agent->isTargetActive && agent->agentID != talkerID) UpdateAgent(agent);
    });
}

void AgentManager::RunPendingTasks(Ref<AgentData> agent) {
    using Task = AgentStateTasks;
    if (!agent->currentExec) return; // the tasks wait until the agent has its first state
    bool stateReplaced = false;      // true: the sequences in later tasks were meant for the previous state
    while (!agent->pendingTaskQ.empty()) {
        auto task = agent->pendingTaskQ.front();
        // Removed before it runs, because a task can run state code that clears this queue, as
        // SpawnAt does.
        agent->pendingTaskQ.pop_front();
        auto level = agent->currentExec;
        bool replacesState = task->taskType == Task::ChangeState || task->taskType == Task::Despawn;
        // Suppose the queue holds StartSequence, ChangeState, StartSequence, ChangeState. The
        // first sequence is attached and then stopped when its state is left, the second is
        // skipped, and the last change still happens.
        if (stateReplaced && !replacesState) continue;
        stateReplaced = replacesState;
        switch (task->taskType) {
        case Task::StartSequence: level->currentSeqContexts.push_back(task->context); break;
        case Task::StopSequence: std::erase(level->currentSeqContexts, task->context); break;
        case Task::StopAllSequences: StopSequences(*level); break;
        case Task::ChangeState: ChangeState(agent, task->id); break;
        case Task::Despawn: Despawn(agent); break;
        case Task::None: break;
        }
    }
    std::erase_if(agent->currentExec->currentSeqContexts, [](auto& context) { return context->IsObsolete(); });
}

void AgentManager::UpdateAgent(Ref<AgentData> agent) {
    auto state = StateOf(*agent);
    if (!state) return;
    agent->currentExec->lastUpdateTime = Time::now;
    ++agent->currentExec->frameCount;
    Guard("an agent's OnUpdate", [&] { state->OnUpdate(); });
    // currentExec is read again because OnUpdate may have changed the state. The loop walks over a
    // copy and tests the conditions for each entry, since a sequence that has just been started
    // may change the list or deactivate the NPC.
    for (auto& context : std::vector(agent->currentExec->currentSeqContexts))
        if (context->nt->pending && agent->isTargetActive)
            Runner()->StartUnlessRunning(context->nt->ctrl, RunSequence(context->nt));
}

// ---- orders that a conversation interrupts

void AgentManager::StoreCharacterAction(Ref<AgentData> agent, Ref<AgentCharacterAction> action) {
    auto& orders = agent->characterContext;
    auto kind = action->actionType;
    // LookAt and ChangeState add to the orders before them, while the other kinds replace them
    // all. Stand, LookAt, LookAt leaves Stand and the second LookAt; a MoveTo after that leaves
    // just MoveTo. Repeats are dropped only at the end of the list, so LookAt, ChangeState, LookAt
    // keeps all three.
    if (kind != AgentCharacterActions::LookAt && kind != AgentCharacterActions::ChangeState) orders.clear();
    while (!orders.empty() && orders.back()->actionType == kind) orders.pop_back();
    orders.push_back(action);
}

void AgentManager::SaveCharacterContext(Ref<AgentData> agent) {
    auto saved = New<AgentSequenceContext>();
    saved->currentPos = agent->character->currentPosition;
    saved->targetPos = agent->character->targetPosition;
    saved->waypointTimer = agent->character->waypointTimer;
    saved->characterContext = agent->characterContext;
    agent->sequenceContexts.push_back(saved);
}

void AgentManager::RestoreCharacterContext(Ref<AgentData> agent) {
    if (agent->sequenceContexts.empty()) return;
    auto saved = agent->sequenceContexts.back();
    agent->sequenceContexts.pop_back();
    // Calls give directly, so the orders aren't stored a second time. The timer is set afterwards,
    // so that an order that resets it can't undo this.
    for (auto& order : saved->characterContext) order->give(agent);
    agent->character->waypointTimer = saved->waypointTimer;
}
