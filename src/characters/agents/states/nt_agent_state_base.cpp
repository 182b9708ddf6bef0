/*
 * Gives the agents' states their shared tools: access to the agent and its row, orders to spawn
 * and walk, and the checks behind strolling. OnCatch splits incoming events between OnSpawned and
 * OnEvent. A strolling state calls StopIfSelected, then MayStroll, and then asks for a random
 * point, which may be refused.
 */
#include "characters/agents/states/nt_agent_state_base.h"
#include "characters/agents/nt_agent_helper.h"
#include "characters/movement/company.h"
#include "foundation/math/random.h"
#include "protocol/dweller.h"
#include "protocol/table.h"
#include "protocol/town.h"
#include "ui/states/manager/ui_manager.h"
#include "world/grid/grid_system.h"
#include <utility>

// Must be called before the state is used, since Agent, NpcRow and Character dereference
// agentData. A subclass's constructor therefore can't call them.
void NTAgentStateBase::Bind(std::string id, Ptr<AgentData> agent) {
    stateID = std::move(id);
    agentData = agent;
}

void NTAgentStateBase::OnCatch(Ref<EventBase> eventData) {
    auto type = As<WorldEvent>(eventData)->Type();
    // A spawn event never reaches OnEvent, and the spawn of another agent's character is dropped.
    if (type != E_WORLD_EVENT::CHARACTER_SPAWNED)
        OnEvent(type);
    else if (eventData->GetParam<InstanceID>(0) == agentData->agentID)
        OnSpawned();
}

Ref<AgentData> NTAgentStateBase::Agent() const { return Ref(&*agentData); }

Ref<Blueprint::Npc> NTAgentStateBase::NpcRow() const { return Row<Blueprint::Npc>(int32_t(agentData->agentID.No)); }

void NTAgentStateBase::ChangeState(const std::string& nextID) { NTAgentHelper::ChangeState(Agent(), nextID); }

// ---- places

void NTAgentStateBase::SpawnAtOwnPlace(bool immediatePartsLoading) {
    NTAgentHelper::SpawnAtOutdoor(Agent(), New<Reactive::TargetWaypoint>("fixed", NpcRow()->ID), immediatePartsLoading);
}

void NTAgentStateBase::StandAtOwnPlace() {
    NTAgentHelper::Stand(Agent(), /*lookAtPlayer=*/true, /*stepAwayFromPlayer=*/true, /*range=*/1);
    FaceDefaultLookAtPos();
}

bool NTAgentStateBase::FaceDefaultLookAtPos() {
    std::string place = NpcRow()->DefaultLookAtPos;
    if (!place.empty()) NTAgentHelper::LookAt(Agent(), /*step=*/false, New<Reactive::TargetPos>(place));
    return !place.empty();
}

Vec2 NTAgentStateBase::IndoorPosOfRow() const {
    auto place = NpcRow()->IndoorPos;
    return place ? Vec2{place->X, place->Y} : Vec2();
}

void NTAgentStateBase::WalkTo(Vec2 place, bool lookAtPlayer) {
    NTAgentHelper::MoveTo(Agent(), /*run=*/false, lookAtPlayer, New<Reactive::TargetPos>(place));
}

// ---- strolling

void NTAgentStateBase::StopIfSelected() {
    bool isNow = Character() && UIManager::Instance().GetSelectedTarget() == Character()->object;
    // isSelected holds the answer of the previous call, so the NPC is stopped only when the
    // selection begins.
    if (!std::exchange(isSelected, isNow) && isNow) Character()->StopPathMove(/*lookAtCamera=*/false);
}

bool NTAgentStateBase::MayStroll() const {
    auto& ui = UIManager::Instance();
    bool isAwaited = isSelected || ui.IsTutorialMode() || ui.GetCurrentState() == UIState::FocusTargetAndMoveTo;
    // A true result also means that Character() isn't null, which callers rely on when they
    // dereference it.
    return !isAwaited && Character() && Character()->IsArrived(/*tolerant=*/false);
}

std::optional<Vec2> NTAgentStateBase::RandomWanderPoint(float spread, Cell wanted) const {
    return RandomPointAround(Character()->currentPosition, spread, wanted);
}

std::optional<Vec2> NTAgentStateBase::RandomPointAround(Vec2 place, float spread, Cell wanted) const {
    // With a spread of 10, each axis is shifted by -5 to 5. There is a single try; callers can ask
    // again in a later frame.
    Vec2 point = place + Vec2{Random::Range(-0.5f, 0.5f), Random::Range(-0.5f, 0.5f)} * spread;
    auto* cell = GridSystem::Instance().GetGrid(Character()->isOutdoor, GridPos(point));
    if (!cell || !cell->IsWalkable() || (wanted == Cell::Free && cell->HasOccupant())) return {};
    if (!Company::IsFreeAt(*Character(), point)) return {};
    return point;
}

// At 60 frames per second and 3.3 seconds, the chance is 0.0167 / 3.3, or about 0.5% per frame:
// once in 198 frames on average.
bool NTAgentStateBase::IsRandomlyDue(float seconds) { return Random::Range(0.f, seconds) < Time::delta; }
