/*
 * Places shopkeepers and takes them away again as the player moves through the world. An indoor
 * keeper reacts to scene changes, and gets the order to stand only once its character has spawned.
 * The hair designer adds two routines, started by the beauty shop's screen, that walk to the chair
 * and back. The keeper of an event's shop switches between a state that spawns it outdoors and one
 * that despawns it, driven by a timer and by the player's level.
 */
#include "characters/agents/states/keeper_states.h"
#include "characters/agents/agent_manager.h"
#include "characters/agents/nt_agent_helper.h"
#include "characters/states/character_state_wardrobe.h"
#include "core/events/timer_manager.h"
#include "core/game/world_scene_data.h"
#include "protocol/dweller.h"
#include "protocol/shop.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "world/interiors/interior_manager.h"

// ---- behind a counter

void NTAgentStateKeeper::OnEvent(E_WORLD_EVENT type) {
    if (type != E_WORLD_EVENT::SCENE_CHANGED) return;
    if (DataManager::Instance().GetWorldScene()->InteriorID.Type != roomType) return NTAgentHelper::Despawn(Agent());
    // The scene is matched by room type alone, but the room's ID is built from the BuildingID of
    // the keeper's own row.
    NTAgentHelper::SpawnAtIndoor(Agent(), InstanceID{roomType, NpcRow()->BuildingID},
        New<Reactive::TargetPos>(CounterPosition()), /*immediatePartsLoading=*/false);
}

Vec2 NTAgentStateKeeper::CounterPosition() const {
    auto room = InteriorManager::Instance().Find<InteriorController>();
    auto counter = room ? room->GetSceneObject()->Find("SOCK/shopkeeper") : nullptr;
    if (!counter) return IndoorPosOfRow();
    return {counter->WorldPosition().x, counter->WorldPosition().z};
}

void NTAgentStateKeeper::OnSpawned() {
    NTAgentHelper::Stand(Agent(), /*lookAtPlayer=*/true, /*stepAwayFromPlayer=*/true, /*range=*/3);
}

// ---- the hair designer

void NTAgentStateHairDesigner_Default::OnEvent(E_WORLD_EVENT type) {
    NTAgentStateKeeper::OnEvent(type);
    bool begins = type == E_WORLD_EVENT::UI_STATE_BEAUTYSHOP_ENTER;
    if (!begins && type != E_WORLD_EVENT::UI_STATE_BEAUTYSHOP_LEAVE) return;
    // If the player closes the screen while the designer is still walking to the chair, the old
    // routine would otherwise go on and start the haircut during the walk back.
    NTAgentHelper::StopAllSequence(Agent());
    NTAgentHelper::StartSequence(Agent(), begins ? MoveToMakeover() : BackToWelcomeStage());
}

Routine NTAgentStateHairDesigner_Default::MoveToMakeover() {
    const Vec2 besideTheChair{-2, -0.96f};
    WalkTo(besideTheChair, /*lookAtPlayer=*/true);
    YIELD(NTAgentHelper::WaitUntilArrive(Agent(), /*tolerant=*/true));
    YIELD(WaitForSeconds(1));
    // The routine has waited over several frames, and the character may be gone by now.
    if (Character()) Character()->ChangeState(New<CharacterStateHairCut>());
}

Routine NTAgentStateHairDesigner_Default::BackToWelcomeStage() {
    WalkTo(IndoorPosOfRow(), /*lookAtPlayer=*/true);
    YIELD(NTAgentHelper::WaitUntilArrive(Agent(), /*tolerant=*/true));
    // The designer has arrived facing the wall, and now turns to the player.
    NTAgentHelper::LookAt(Agent(), /*step=*/true, New<Reactive::TargetPlayer>());
}

// ---- the shop of an event

// Removes the keeper when the season ends, unless the next season follows immediately.
static void RemoveKeeperAfterSeason(InstanceID keeper) {
    constexpr TimeSpan tick{1}; // a season isn't open yet at its exact start time
    // Each check sets the timer for the next one. If a season ends at T and another starts at T,
    // the check at T + tick finds the second and waits for its end.
    if (auto season = DataManager::Instance().MyAvatar->FindOpendSeasonEvent())
        TimerManager::Instance().RunAt(season->EndAt + tick, [keeper] { RemoveKeeperAfterSeason(keeper); });
    else
        NTAgentHelper::ChangeState(keeper, NTAgentStateEventShop_NonExists::StateID);
}

void NTAgentStateEventShop_Default::OnEnter() {
    constexpr int32_t keeperOfTheSeason = 6033;
    const bool isOfTheSeason = NpcRow()->ID == keeperOfTheSeason;
    // An open season matters only to this one keeper; the others depend on isTargetExists alone.
    if (!Agent()->isTargetExists || (isOfTheSeason && !DataManager::Instance().MyAvatar->FindOpendSeasonEvent()))
        return ChangeState(NTAgentStateEventShop_NonExists::StateID);
    if (isOfTheSeason) RemoveKeeperAfterSeason(Agent()->agentID);
    SpawnAtOwnPlace(/*immediatePartsLoading=*/false);
}

void NTAgentStateEventShop_NonExists::OnEnter() {
    if (Agent()->currentExec->spawnLoc) NTAgentHelper::Despawn(Agent()); // spawnLoc is set even while the NPC is hidden
}

void NTAgentStateEventShop_NonExists::OnEvent(E_WORLD_EVENT type) {
    if (type != E_WORLD_EVENT::PLAYER_LEVEL_UP) return;
    // Has to run before isTargetExists is read, which would otherwise still hold the earlier
    // result.
    AgentManager::Instance().CheckExistence(NpcRow(), Agent());
    if (Agent()->isTargetExists) ChangeState(NTAgentStateEventShop_Default::StateID);
}
