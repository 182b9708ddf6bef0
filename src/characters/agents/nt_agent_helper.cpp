/*
 * Turns script commands into calls on AgentManager and NPCManager. Spawning acts at once, while
 * starting and stopping sequences and despawning are queued in the agent's pendingTaskQ, which
 * AgentManager works through in its update. Orders such as MoveTo pass through StoreAndRunAction,
 * which records them before carrying them out, so that they can be given again after a
 * conversation. Commands that take an Agent dereference it, so it must not be null.
 */
#include "characters/agents/nt_agent_helper.h"
#include "characters/agents/agent_manager.h"
#include "characters/agents/agent_tasks.h"
#include "characters/looks/character_outfit.h"
#include "characters/movement/spawn_points.h"
#include "characters/movement/train_arrival.h"
#include "characters/npcs/npc_manager.h"
#include "characters/presence/avatar_manager.h"
#include "core/events/world_event_manager.h"
#include "protocol/avatar.h"
#include "protocol/outfit.h"
#include "protocol/table.h"
#include "state/avatar/character_appearence_data.h"
#include "state/data_manager.h"

namespace NTAgentHelper {
// ---- agents

Agent GetAgent(int32_t npcRefID) { return AgentManager::Instance().GetAgent({IdentifierType::Npc, npcRefID}); }

Ptr<NPC> GetNpc(int32_t npcRefID) { return NPCManager::Instance().GetNPC(npcRefID); }

Vec3 GetPosNearPlayer(float distance) {
    auto player = AvatarManager::Instance().GetPlayerCharacter();
    auto spot = SceneHelper::FindEmptyPositionAroundActor(player, distance, /*searchRadius=*/4);
    // The spot is a point on the ground plane, so its y becomes the world's z. Position (3, 4)
    // with height 1 gives (3, 1, 4).
    return {spot.position.x, spot.height, spot.position.y};
}

void ChangeState(Agent agent, const std::string& stateID) { ChangeState(agent->agentID, stateID); }

void ChangeState(InstanceID agentID, const std::string& stateID) {
    AgentManager::Instance().ChangeState(agentID, stateID);
}

void ChangeStateOnceInitialized(Agent agent, const std::string& stateID) {
    // Without a state, AgentManager::ChangeState would just log a warning and drop the request. A
    // queued task waits, because RunPendingTasks does nothing until currentExec is set.
    if (agent->currentExec)
        ChangeState(agent, stateID);
    else
        agent->pendingTaskQ.push_back(New<AgentStateTask>(stateID));
}

void StartSequence(Agent agent, Routine sequence) {
    auto context = New<AgentStateContext>();
    context->nt = New<NTAgentStateContext>();
    // Marks the sequence for UpdateAgent, which starts pending sequences while the NPC is active.
    // The sequence belongs to the level that is on top when the task is carried out, not when it
    // is queued.
    context->nt->pending = true;
    context->nt->current = std::move(sequence);
    agent->pendingTaskQ.push_back(New<AgentStateTask>(AgentStateTasks::StartSequence, context));
}

void StopAllSequence(Agent agent) {
    agent->pendingTaskQ.push_back(New<AgentStateTask>(AgentStateTasks::StopAllSequences));
}

void Despawn(Agent agent) { agent->pendingTaskQ.push_back(New<AgentStateTask>(AgentStateTasks::Despawn)); }

// ---- places

static void SpawnAt(Agent agent, Ref<AgentLocation> location, Target target, bool immediatePartsLoading) {
    // A Despawn queued earlier would otherwise remove the NPC again in the next update. The
    // location is stored in the current level, so currentExec must be set by now; SpawnAtOutdoor
    // pushes a default state if there is none.
    agent->pendingTaskQ.clear();
    target->ExprToValue(agent->blackboard);
    location->targetPos = target;
    location->immediatePartsLoading = immediatePartsLoading;
    agent->currentExec->spawnLoc = location;
    NPCManager::Instance().UpdateSpawnLoc(agent);
}

void SpawnAtOutdoor(Agent agent, Target target, bool immediatePartsLoading) {
    if (!agent->currentExec) AgentManager::Instance().PushState(agent, "OutdoorFixed_Default");
    SpawnAt(agent, New<AgentLocation>(), target, immediatePartsLoading);
}

void SpawnAtIndoor(Agent agent, InstanceID interiorID, Target target, bool immediatePartsLoading) {
    auto location = New<AgentLocation>();
    location->indoor = true;
    location->interiorID = interiorID;
    SpawnAt(agent, location, target, immediatePartsLoading);
}

void SetPosition(Agent agent, Vec2 position) {
    NPCManager::Instance().SetAgentPosition(agent, position);
    // Stand replaces the stored orders, so an earlier walk isn't resumed from the new position
    // after a conversation.
    Stand(agent, /*lookAtPlayer=*/true, /*stepAwayFromPlayer=*/false, /*range=*/0);
}

void OffTrain(Agent agent) {
    ArriveByTrain(agent->character, DataManager::Instance().IsInMyTown() ? TrainKind::MyTown : TrainKind::OtherTown);
}

// ---- orders

static void StoreAndRunAction(Agent agent, AgentCharacterActions kind, Action<Agent> give) {
    // The agent's own list keeps `give`, so the function must not capture the agent, or the agent
    // would hold a reference to itself. That is why the lambdas below take it as the parameter
    // `actor`. The same parameter lets RestoreCharacterContext give the order again.
    AgentManager::Instance().StoreCharacterAction(agent, New<AgentCharacterAction>(kind, give));
    give(agent);
}

void Stand(Agent agent, bool lookAtPlayer, bool stepAwayFromPlayer, float range) {
    StoreAndRunAction(agent, AgentCharacterActions::Stand,
        [=](Agent actor) { NPCManager::Instance().SetAgentStand(actor, lookAtPlayer, stepAwayFromPlayer, range); });
}

void LookAt(Agent agent, bool step, Target target) {
    // Evaluated before the lambda captures the target, so a repeated order uses the values from
    // the time of the command.
    target->ExprToValue(agent->blackboard);
    StoreAndRunAction(agent, AgentCharacterActions::LookAt,
        [=](Agent actor) { NPCManager::Instance().SetAgentLookAt(actor, target, step); });
}

void Follow(Agent agent, bool run, Target target) {
    target->ExprToValue(agent->blackboard);
    StoreAndRunAction(agent, AgentCharacterActions::Follow,
        [=](Agent actor) { NPCManager::Instance().SetAgentFollow(actor, run, target); });
}

void MoveTo(Agent agent, bool run, bool lookAtPlayer, Target target) {
    target->ExprToValue(agent->blackboard);
    StoreAndRunAction(agent, AgentCharacterActions::MoveTo,
        [=](Agent actor) { NPCManager::Instance().SetAgentMoveTo(actor, run, lookAtPlayer, target); });
}

void MoveAlong(Agent agent, CharacterBase::WaypointPlayMode playMode, bool connectStartPos, Target target) {
    target->ExprToValue(agent->blackboard);
    StoreAndRunAction(agent, AgentCharacterActions::MoveAlong,
        [=](Agent actor) { NPCManager::Instance().SetAgentMoveAlong(actor, playMode, connectStartPos, target); });
}

void ChangeCharacterState(Agent agent, Fn<Ref<CharacterState>()> newState) {
    StoreAndRunAction(agent, AgentCharacterActions::ChangeState,
        [=](Agent actor) { NPCManager::Instance().SetAgentChangeState(actor, newState()); });
}

// ---- speech and outfits

void Speak(Agent agent, std::string tag) {
    WorldEventManager::Instance().SendEvent(E_WORLD_EVENT::CHARACTER_SPEAK, {agent->character, tag});
}

static Ref<CharacterAppearenceData> OwnLookOf(Agent agent) {
    return NPCManager::Instance().GetData(agent->agentID)->appearence;
}

void ChangeOutfit(Agent agent, int32_t equipmentRefID) {
    auto character = agent->character;
    if (!character) return;
    // Hair takes its colours from the NPC's own appearance data, other pieces from the skin that
    // the character has now.
    if (Row<Blueprint::Equipment>(equipmentRefID)->Socket == Blueprint::Socket::Hair) {
        auto colors = CharacterHelper::ColorsOf(*Row<Blueprint::HairColor>(OwnLookOf(agent)->HairColorRefID));
        CharacterHelper::ChangeHairAndHairColor(character, equipmentRefID, colors, /*playAnim=*/false);
    } else {
        auto skin = character->GetSkin().value();
        CharacterHelper::ChangeOutfit(
            character, equipmentRefID, skin.Color1, skin.RimColor, skin.RimPower, /*playAnim=*/false);
    }
}

void ResetOutfit(Agent agent) {
    // ChangeOutfit alters the character but not the NPC's appearance data, so applying that data
    // brings the original look back.
    if (agent->character) CharacterHelper::ApplyOutfit(OwnLookOf(agent), agent->character);
}
}
