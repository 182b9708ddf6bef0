// Makes NPCs appear, disappear and move as their agents request.
#include "characters/agents/agent_manager.h"
#include "characters/npcs/npc_manager.h"
#include "characters/npcs/waypoint_pool.h"
#include "characters/presence/avatar_manager.h"
#include "characters/states/character_state_idle.h"
#include "characters/states/character_state_walk.h"
#include "core/game/world_scene_data.h"
#include "foundation/log/log_channels.h"
#include "protocol/dweller.h"
#include "protocol/outfit.h"
#include "protocol/shop.h"
#include "protocol/table.h"
#include "state/data_manager.h"
#include "world/objects/go_helper.h"

// ---- appearing and disappearing

void NPCManager::OnSceneBeforeChanging() {
    // The loop runs over a copy of the list, so it stays valid even if a state change makes an NPC
    // remove itself from `npcs`.
    for (auto& npc : std::vector(npcs)) npc->ChangeState(New<CharacterStateIdle>());
}

void NPCManager::OnScenePreparing() {
    // NPCs without a location are skipped here, not hidden. Only UpdateSpawnLoc passes a missing
    // location on to ApplySpawnLoc.
    for (auto& [id, data] : dataSlots)
        if (data->SpawnLoc()) Guard("an NPC's arrival", [&] { ApplySpawnLoc(data); });
}

bool NPCManager::UpdateSpawnLoc(Ref<AgentData> agent) {
    auto data = GetData(agent->agentID);
    if (!data) return false;
    // An agent without a current exec gets a null location. IsToBeShown answers false for that, so
    // the NPC is hidden and its character destroyed.
    data->SetSpawnLoc(agent->currentExec ? agent->currentExec->spawnLoc : nullptr);
    return ApplySpawnLoc(data);
}

// Returns true if both are IDs of rows for the same kind of shop, possibly of different grades.
template<class ShopRow, class Kind> static bool AreOfOneKind(InstanceID one, InstanceID other, Kind ShopRow::* kind) {
    auto first = Row<ShopRow>(int32_t(one.No)), second = Row<ShopRow>(int32_t(other.No));
    // Both rows must exist, so two IDs that are missing from the table don't count as the same
    // kind.
    return first && second && (*first).*kind == (*second).*kind;
}

// Returns whether an NPC with this location is shown in the current scene. Returns nullopt if the NPC should stay as it
// is, shown or hidden.
static std::optional<bool> IsToBeShown(Ref<AgentLocation> location) {
    using enum IdentifierType;
    auto scene = DataManager::Instance().GetWorldScene();
    if (!location) return false;
    if (!location->indoor) return scene->IsOutdoor();
    InstanceID room = scene->InteriorID;
    if (!scene->IsOutdoor() && AreOfOneKind(room, location->interiorID, &Blueprint::Shop::ShopType)) return true;
    // Houses, aquariums and craft shops show an NPC with any indoor location, even if it names
    // another room. Other types of room hide it. Only beauty shops get past this check.
    if (room.Type != BeautyShopInterior)
        return room.Type == HouseInterior || room.Type == AquariumInterior || room.Type == CraftShopInterior;
    if (AreOfOneKind(room, location->interiorID, &Blueprint::BeautyShop::GroupID)) return true;
    // Reached in a beauty shop whose group isn't known to match the location's. The empty result
    // equals neither true nor false, so ApplySpawnLoc calls neither ActivateAgent nor
    // DeactivateAgent.
    return {};
}

// The result is read from the character afterwards, not from `shown`. A failed activation
// therefore returns false, and an NPC that was left as it is returns true if it is still active.
bool NPCManager::ApplySpawnLoc(Ref<NpcData> data) {
    auto shown = IsToBeShown(data->SpawnLoc());
    if (shown == true) ActivateAgent(data);
    if (shown == false) DeactivateAgent(data);
    if (!GOHelper::IsActive(data->npc)) return false;
    if (data->npc->IsLoaded()) data->npc->NotifySpawn(); // an NPC that is still loading does this itself later
    return true;
}

// Shows the NPC, creating its character first if necessary. A character that exists and whose
// location hasn't changed is only enabled, so it continues from where it was. If there is no
// character yet, the data must have a location. ApplySpawnLoc ensures this, because a null
// location is never shown.
bool NPCManager::ActivateAgent(Ref<NpcData> data) {
    bool keepsItsPlace = data->npc && !data->spawnLocDirty;
    if (!data->npc) {
        InstanceID room = DataManager::Instance().GetWorldScene()->InteriorID;
        // The returned pointer is only tested. The code below relies on `data->npc` being set by
        // this call.
        if (!CreateNPC(data->npcRef->ID, room, data, data->SpawnLoc()->immediatePartsLoading)) return false;
        data->spawnLocDirty = true; // a new character needs its orders, even in its old location
    }
    data->npc->SetActive(true);
    if (!keepsItsPlace) {
        // If no position can be found for the location, the character is destroyed, so that it
        // doesn't remain active in an outdated place.
        if (!data->UpdatePositionFromSpawnLoc(*waypointPool)) {
            Unplace(data->npc);
            SetAgentDeactive(*data);
            return false;
        }
        Place(data->npc);
    }
    SetAgentActive(*data);
    return true;
}

// Keeps the character, disabled, only if it is outdoors, still has a location and its agent has a
// target. ActivateAgent can then reuse it. In all other cases it is destroyed, and the next
// activation creates a new one.
void NPCManager::DeactivateAgent(Ref<NpcData> data) {
    auto agent = AgentManager::Instance().GetAgent(data->id);
    bool willBeBack = data->npc && data->npc->isOutdoor && data->SpawnLoc() && agent && agent->isTargetExists;
    if (!willBeBack) Unplace(data->npc);
    SetAgentDeactive(*data);
}

void NPCManager::SetAgentActive(const NpcData& data) { AgentManager::Instance().SetAgentActive(data.id, data.npc); }

void NPCManager::SetAgentDeactive(const NpcData& data) {
    // There may be no character, because it was never created or DeactivateAgent has just
    // destroyed it. The agent is told in either case.
    if (data.npc) data.npc->SetActive(false);
    AgentManager::Instance().SetAgentDeactive(data.id);
}

// ---- orders

static void ResetToIdle(NPC& npc) {
    // Ends the movement of the previous order. Callers store the new mode in the data first, and
    // SetAgentMoveTo calls MoveTo only after this, so that the reset doesn't cancel the new walk.
    npc.ResetMove();
    npc.ChangeState(New<CharacterStateIdle>());
}

void NPCManager::SetAgentPosition(Ref<AgentData> agent, Vec2 position) {
    auto npc = GetNPC(agent->agentID);
    if (!npc) return;
    npc->SetPosition(position);
    npc->ForceUpdatePhysics();
    // The standing place moves too, otherwise it would still be the one from before the order.
    npc->standPos = position;
}

void NPCManager::SetAgentStand(Ref<AgentData> agent, bool lookAtPlayer, bool stepAwayFromPlayer, float range) {
    auto npc = GetNPC(agent->agentID);
    if (!npc) return;
    npc->GetNpcData()->SetStandMode(lookAtPlayer, stepAwayFromPlayer, range);
    ResetToIdle(*npc);
}

void NPCManager::SetAgentMoveAlong(
    Ref<AgentData> agent, CharacterBase::WaypointPlayMode playMode, bool connectStartPos, Target target) {
    auto npc = GetNPC(agent->agentID);
    if (!npc) return;
    // The target is dereferenced, so it must not be null. The same goes for SetAgentMoveTo and
    // SetAgentFollow.
    npc->GetNpcData()->SetMoveAlongMode(playMode, connectStartPos, *target, *waypointPool);
    ResetToIdle(*npc);
}

void NPCManager::SetAgentMoveTo(Ref<AgentData> agent, bool run, bool lookAtPlayer, Target target) {
    auto npc = GetNPC(agent->agentID);
    if (!npc) return;
    auto data = npc->GetNpcData();
    Vec3 goal = data->SetMoveToMode(run, lookAtPlayer, *target);
    ResetToIdle(*npc);
    // A goal of (0, 0, 0) normally means that there is none, and the NPC stays idle. With a
    // TargetPos the NPC walks in any case, since the origin can be a place that was asked for.
    bool hasGoal = data->moveType != CharacterBase::MoveType::Undefined && goal != Vec3();
    if (hasGoal || As<Reactive::TargetPos>(target)) npc->MoveTo(goal);
}

void NPCManager::SetAgentFollow(Ref<AgentData> agent, bool run, Target target) {
    auto npc = GetNPC(agent->agentID);
    if (!npc) return;
    npc->GetNpcData()->SetFollowMode(run, *target);
    ResetToIdle(*npc);
}

void NPCManager::SetAgentLookAt(Ref<AgentData> agent, Target target, bool step) {
    auto npc = GetNPC(agent->agentID);
    if (!npc) return;
    float angle = 0;
    if (auto direction = As<Reactive::TargetDirection>(target))
        angle = direction->Angle();
    else if (auto position = As<Reactive::TargetPos>(target))
        angle = MathFunctions::GetTargetAngle(npc, ToEngineVector2(position));
    else if (target->targetType == Reactive::Targets::Player)
        angle = MathFunctions::GetTargetAngle(npc, AvatarManager::Instance().GetPlayerCharacter()->currentPosition);
    else if (target->targetType != Reactive::Targets::Object)
        return DCon::LogError(Reactive::UnusableTarget);

    // With `step`, the NPC leaves its current state to turn. Without it, only the angle changes,
    // and the NPC carries on with what it is doing.
    if (step)
        npc->ChangeState(New<CharacterStateTurn>(angle));
    else
        npc->targetAngle = angle;
}

void NPCManager::SetAgentChangeState(Ref<AgentData> agent, Ref<CharacterState> state) {
    // Unlike the orders above, this changes neither the mode in the NPC's data nor its current
    // movement.
    if (auto npc = GetNPC(agent->agentID)) npc->ChangeState(state);
}
