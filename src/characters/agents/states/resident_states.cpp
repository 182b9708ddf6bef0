/*
 * Moves the residents: dwellers in the town or in a room, and visitors to the aquarium. An outdoor
 * dweller appears at the door of the house in the starting state, which hands over to the active
 * one; that one strolls, and despawns the NPC when it ends. A visitor is placed again when the
 * scene changes to an aquarium, shows a cue if it has enough coins, and alternates between a
 * gesture and a walk.
 */
#include "characters/agents/states/resident_states.h"
#include "characters/agents/nt_agent_helper.h"
#include "characters/attachments/character_widget_holder.h"
#include "characters/movement/spawn_points.h"
#include "characters/npcs/npc_manager.h"
#include "characters/states/character_state_gestures.h"
#include "core/game/world_scene_data.h"
#include "foundation/math/random.h"
#include "protocol/dweller.h"
#include "state/data_manager.h"
#include "state/town/aquarium_data.h"
#include "world/buildings/building_manager.h"
#include "world/buildings/house_controller.h"

static void RemoveRewardCue(const AgentData& agent) {
    if (auto npc = NPCManager::Instance().GetNPC(agent.agentID))
        npc->Get<CharacterWidgetHolder>()->Despawn(CharacterUI3D::RewardCue);
}

// ---- dwellers

void NTAgentStateOutdoorDweller::OnSpawned() {
    NTAgentHelper::Stand(Agent(), /*lookAtPlayer=*/true, /*stepAwayFromPlayer=*/true, /*range=*/1);
    if (!FaceDefaultLookAtPos()) NTAgentHelper::LookAt(Agent(), /*step=*/false, New<Reactive::TargetPlayer>());
    spawned = true;
}

void NTAgentStateOutdoorDweller_StartActive::OnEnter() {
    auto house = BuildingManager::Instance().FindHouse();
    auto building = house ? house->GetSceneObject() : nullptr;
    auto door = building ? SceneHelper::GetBuildingSpawnPoint(building) : nullptr;
    // A missing house, building object or spawn point ends up here as a null door, and the dweller
    // appears at its own place instead.
    if (!door) return SpawnAtOwnPlace(/*immediatePartsLoading=*/true);
    Vec3 step = door->WorldPosition();
    NTAgentHelper::SpawnAtOutdoor(Agent(), New<Reactive::TargetPos>(step.x, step.z), /*immediatePartsLoading=*/true);
}

void NTAgentStateOutdoorDweller_StartActive::OnUpdate() {
    // The change waits until the character has spawned, so that the active state finds it and
    // doesn't spawn the dweller a second time.
    if (spawned) ChangeState(NTAgentStateOutdoorDweller_Active::StateID);
}

void NTAgentStateOutdoorDweller_Active::OnEnter() {
    if (!Character()) return SpawnAtOwnPlace(/*immediatePartsLoading=*/true);
    // Cancels the Despawn that OnLeave has requested if the dweller was already active.
    Agent()->pendingTaskQ.clear();
    // This path spawns nothing, so OnSpawned is called directly. It comes after the queue is
    // cleared so that its own orders aren't cleared as well.
    OnSpawned();
}

void NTAgentStateOutdoorDweller_Active::OnUpdate() {
    StopIfSelected();
    // The first stroll has no random delay; later ones wait 3.3 seconds on average. Since moved is
    // set only after a point is found, a refused first point is followed by another try in the
    // next frame.
    if (!spawned || !MayStroll() || (moved && !IsRandomlyDue(AverageRestSeconds))) return;
    auto point = RandomWanderPoint(StrollAreaWidth, Cell::Free);
    if (!point) return;
    WalkTo(*point, /*lookAtPlayer=*/true);
    moved = true;
}

void NTAgentStateOutdoorDweller_Active::OnLeave() {
    RemoveRewardCue(*Agent());
    NTAgentHelper::Despawn(Agent());
}

void NTAgentStateIndoorDweller_Active::OnUpdate() {
    StopIfSelected();
    // Strolls are 33 seconds apart on average. MayStroll must come before isOutdoor is read,
    // because it rules out a null character.
    if (!spawned || !MayStroll() || Character()->isOutdoor || !IsRandomlyDue(10 * AverageRestSeconds)) return;
    if (auto point = RandomWanderPoint(/*spread=*/2, Cell::Walkable)) WalkTo(*point, /*lookAtPlayer=*/false);
}

// ---- visitors

void NTAgentStateAquariumVisitor_Default::OnEnter() {
    spawned = Agent()->isTargetExists; // a visitor who already exists is placed by OnEvent, after the scene change
    if (!spawned) SpawnInThisRoom();
}

void NTAgentStateAquariumVisitor_Default::SpawnInThisRoom() {
    NTAgentHelper::SpawnAtIndoor(Agent(), DataManager::Instance().GetWorldScene()->InteriorID,
        New<Reactive::TargetPos>(IndoorPosOfRow()), /*immediatePartsLoading=*/false);
}

void NTAgentStateAquariumVisitor_Default::OnEvent(E_WORLD_EVENT type) {
    if (type != E_WORLD_EVENT::SCENE_CHANGED) return;
    if (DataManager::Instance().GetWorldScene()->InteriorID.Type == IdentifierType::AquariumInterior)
        SpawnInThisRoom();
    else
        NTAgentHelper::Despawn(Agent());
}

void NTAgentStateAquariumVisitor_Default::OnSpawned() {
    constexpr int fewestCoinsToGive = 10;
    auto& data = DataManager::Instance();
    auto aquarium = data.GetInterior<AquariumInteriorData>(data.GetWorldScene()->InteriorID);
    if (!aquarium || !Character()) return;
    // A visitor with 10 coins gets the cue, and one with 9 doesn't.
    for (auto& visitor : aquarium->VisitorList)
        if (visitor->NpcRef == NpcRow() && visitor->Coin >= fewestCoinsToGive)
            Character()->Get<CharacterWidgetHolder>()->SpawnRewardCue(/*isCoin=*/true);
    spawned = true;
}

void NTAgentStateAquariumVisitor_Default::OnUpdate() {
    auto character = Character();
    if (!spawned || !character->IsArrived(/*tolerant=*/false) || !character->IsInState({E_CHARACTER_STATE::IDLE}))
        return;
    // playedAnim stays true from the gesture until the next walk starts. If a point is refused,
    // the visitor tries another walk later without repeating the gesture.
    if (!std::exchange(playedAnim, true)) {
        const char* clip = Random::Range(0, 2) == 0 ? "lookaround01" : "lookaround02";
        character->ChangeState(New<CharacterStatePlayAnim>(clip, /*playOnce=*/true));
    } else if (auto point =
                   IsRandomlyDue(AverageRestSeconds) ? RandomWanderPoint(StrollAreaWidth, Cell::Free) : std::nullopt) {
        WalkTo(*point, /*lookAtPlayer=*/false);
        playedAnim = false;
    }
}

void NTAgentStateAquariumVisitor_Default::OnLeave() {
    RemoveRewardCue(*Agent());
    NTAgentHelper::Despawn(Agent());
}

// RemoveRewardCue does nothing if the NPC can't be found, so this may follow a state that has
// already despawned it.
void NTAgentStateAquariumVisitor_Inactive::OnEnter() { RemoveRewardCue(*Agent()); }
