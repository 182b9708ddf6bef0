/*
 * Runs the NPCs of the town: those at a fixed place, those who stroll there for a quest, those who
 * leave, and those who follow the player. OnEnter requests a spawn, gives an order or moves on to
 * another state. OnSpawned acts once the character is there, and OnUpdate then decides when it
 * strolls, disappears or is brought back to the player.
 */
#include "characters/agents/states/outdoor_states.h"
#include "characters/agents/nt_agent_helper.h"
#include "characters/npcs/npc_manager.h"
#include "state/data_manager.h"

void NTAgentStateOutdoorFixed_Default::OnEnter() {
    if (!Agent()->isTargetExists) return ChangeState(NTAgentStateOutdoorFixed_NonExists::StateID);
    SpawnAtOwnPlace(/*immediatePartsLoading=*/false);
}

// ---- an event's quest

void NTAgentStateOutdoorFixed_EventQuest::OnEnter() {
    // For an NPC who is already shown, nothing is spawned here, so its place is recorded directly.
    if (Character())
        OnSpawned();
    else
        SpawnAtOwnPlace(/*immediatePartsLoading=*/false);
}

void NTAgentStateOutdoorFixed_EventQuest::OnSpawned() {
    if (!Character()) return;
    Character()->StopPathMove(/*lookAtCamera=*/false);
    if (!ownPlace) ownPlace = Character()->currentPosition; // doesn't change when the NPC appears again
}

void NTAgentStateOutdoorFixed_EventQuest::OnUpdate() {
    StopIfSelected();
    if (!ownPlace || !MayStroll() || !IsRandomlyDue(AverageRestSeconds)) return;
    // The centre is fixed, so strolls don't add up: with an own place at x = 20, each target lies
    // between 15 and 25.
    if (auto point = RandomPointAround(*ownPlace, StrollAreaWidth, Cell::Walkable))
        WalkTo(*point, /*lookAtPlayer=*/true);
}

void NTAgentStateOutdoorFixed_RunAndDisappear::OnEnter() {
    constexpr int tries = 5;
    if (!Character()) return Disappear();
    auto location = Agent()->currentExec->spawnLoc;
    if (location && location->targetPos->targetType == Reactive::Targets::Pos)
        return NTAgentHelper::MoveTo(Agent(), /*run=*/true, /*lookAtPlayer=*/true, location->targetPos);
    // If all five points are refused, no walk starts, and OnUpdate removes the NPC as soon as it
    // counts as arrived.
    for (int i = 0; i < tries; ++i)
        if (auto point = RandomWanderPoint(StrollAreaWidth, Cell::Free)) return WalkTo(*point, /*lookAtPlayer=*/true);
}

void NTAgentStateOutdoorFixed_RunAndDisappear::OnUpdate() {
    if (Character() && Character()->IsArrived(/*tolerant=*/false)) Disappear();
}

void NTAgentStateOutdoorFixed_RunAndDisappear::Disappear() {
    // The despawn comes first because a state must not act after it has changed.
    NTAgentHelper::Despawn(Agent());
    ChangeState(NTAgentStateInactive::StateID);
}

// ---- a follower

void NTAgentStateOutdoorFollow_Default::OnEnter() {
    if (!Agent()->isTargetExists) return ChangeState(NTAgentStateOutdoorFixed_NonExists::StateID);
    SpawnBesidePlayer();
}

void NTAgentStateOutdoorFollow_Default::SpawnBesidePlayer() {
    NTAgentHelper::SpawnAtOutdoor(Agent(), New<Reactive::TargetPlayer>(), /*immediatePartsLoading=*/false);
}

void NTAgentStateOutdoorFollow_Default::OnSpawned() {
    NTAgentHelper::Follow(Agent(), /*run=*/true, New<Reactive::TargetPlayer>());
    FaceDefaultLookAtPos();
}

void NTAgentStateOutdoorFollow_Default::OnUpdate() {
    constexpr float lostBeyond = 20;
    auto leader = NPCManager::Instance().GetData(Agent()->agentID)->followTarget; // null until the follower has spawned
    // The distance counts only while the player is outdoors. A gap of exactly 20 is still
    // tolerated.
    if (leader && Character() && DataManager::Instance().IsOutdoor() && Character()->DistanceTo(*leader) > lostBeyond)
        SpawnBesidePlayer();
}
