/*
 * Carries out the cutscene steps that concern NPCs, the player's visits to buildings, and the
 * opening of shops. PlayNpcStep looks up the NPC's agent and passes the step to a helper, most of
 * which work through NTAgentHelper. Steps that only start a movement return at once, and a later
 * step can wait for the arrival; the others hold the cutscene until they are done. The text in a
 * step's value changes its meaning with the action: a speed, a table row, a list of outfit IDs, a
 * clip or a line to speak.
 */
#include "characters/agents/agent_data.h"
#include "characters/agents/agent_manager.h"
#include "characters/agents/nt_agent_helper.h"
#include "characters/agents/target_base.h"
#include "characters/base/character_helper.h"
#include "characters/movement/spawn_points.h"
#include "characters/movies/movie_steps.h"
#include "characters/players/player_character.h"
#include "characters/players/player_helper.h"
#include "characters/states/character_state_gestures.h"
#include "characters/states/character_state_travel.h"
#include "core/audio/sound_manager.h"
#include "core/game/game_manager.h"
#include "core/game/world_scene_data.h"
#include "engine/object/loader.h"
#include "foundation/log/log_channels.h"
#include "jobs/session/scene_helper.h"
#include "net/net_message_context.h"
#include "protocol/outfit.h"
#include "protocol/shop.h"
#include "requests/town/building_requests.h"
#include "state/data_manager.h"
#include "state/session/warp_context.h"
#include "state/town/shop_data.h"
#include "ui/states/manager/ui_manager.h"
#include "world/buildings/building_manager.h"
#include "world/buildings/shop_controller.h"
#include "world/buildings/workshop_controllers.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/scene/door.h"
#include "world/scene/warp.h"
#include <ranges>

namespace MovieSteps {
using NTAgentHelper::Agent;

// Goes through a float, which holds whole numbers exactly up to 16,777,216. A fraction is cut off,
// so "3.7" gives row 3, and text that isn't a number throws.
static int32_t RowOf(const MovieSetting& step) { return int32_t(ValueAsNumber(step)); }

static Ref<Reactive::TargetBase> PlaceOf(const MovieSetting& step) {
    return New<Reactive::TargetPos>(step.position.x, step.position.z);
}

// The types are tried in this order, so if two buildings of different types share a row ID, the
// earlier type wins.
static Ref<BuildingController> BuildingWithRoom(int32_t refID) {
    using enum IdentifierType;
    for (IdentifierType type : {Shop, BeautyShop, Aquarium, CraftShop})
        if (auto building = BuildingManager::Instance().FindByRefID(type, refID)) return building;
    return nullptr;
}

// Sends the character to the building's door, and then calls exactly one of the two actions.
static void WalkToDoor(Ptr<CharacterBase> who, Ref<BuildingController> building, Action<> arrived, Action<> stopped) {
    auto entry = SceneHelper::GetBuildingSpawnPoint(building->GetSceneObject());
    who->MoveToTransform(entry, /*turnToBackward=*/true, std::move(arrived), std::move(stopped));
}

// ---- NPCs

static void SpawnInShop(Agent agent, const MovieSetting& step, bool immediatePartsLoading) {
    NTAgentHelper::SpawnAtIndoor(
        agent, {IdentifierType::ShopInterior, RowOf(step)}, PlaceOf(step), immediatePartsLoading);
}

// Chooses between three cases: no value puts the NPC outdoors, an NPC already in a room moves
// within it, and otherwise the NPC appears in the shop whose row is the value. If the town has no
// such shop, nothing happens.
static void NpcSetPosition(Agent agent, const MovieSetting& step) {
    if (step.value.empty()) {
        NTAgentHelper::SpawnAtOutdoor(agent, PlaceOf(step), /*immediatePartsLoading=*/false);
        NTAgentHelper::Stand(agent, /*lookAtPlayer=*/true, /*stepAwayFromPlayer=*/true, /*range=*/1);
    } else if (agent->character && !agent->character->isOutdoor) {
        NTAgentHelper::SetPosition(agent, {step.position.x, step.position.z});
    } else if (BuildingManager::Instance().FindByRefID(IdentifierType::Shop, RowOf(step))) {
        SpawnInShop(agent, step, /*immediatePartsLoading=*/true);
    }
}

// Without a value the NPC runs; with one, "1" walks and "2" runs. An NPC without a character can't
// walk, so it appears at the destination instead.
static void NpcMoveTo(Agent agent, MovieSetting step) {
    constexpr float slowestRun = 2;
    if (agent->character)
        return NTAgentHelper::MoveTo(
            agent, step.value.empty() || ValueAsNumber(step) >= slowestRun, /*lookAtPlayer=*/true, PlaceOf(step));
    // `step` is a copy, so clearing the value doesn't change the cutscene's own list.
    step.value.clear(); // here, the value is a speed and not a shop's ID
    NpcSetPosition(agent, step);
}

static Routine ComeByTrain(Agent agent) {
    // OffTrain needs a character, so one is created at the origin if the NPC has none. The step's
    // own position isn't used.
    if (!agent->character)
        NTAgentHelper::SpawnAtOutdoor(agent, New<Reactive::TargetPos>(0, 0), /*immediatePartsLoading=*/true);
    // Keeps the agent in the "Inactive" state during the ride. Each push needs its pop, which is
    // why the loop below also ends if the character disappears.
    AgentManager::Instance().PushState(agent, "Inactive");
    NTAgentHelper::OffTrain(agent);
    while (agent->character && agent->character->onRiding) YIELD();
    AgentManager::Instance().PopState(agent->agentID);
}

// "101;205" puts on 101 and then 205. Pieces that can't be parsed are skipped, and an empty value
// only resets the outfit.
static void ReplaceOutfit(Agent agent, const std::string& equipmentIDs) {
    NTAgentHelper::ResetOutfit(agent);
    for (auto word : std::views::split(equipmentIDs, ';'))
        if (int32_t id = 0; Parse(std::string_view(word.begin(), word.end()), id))
            NTAgentHelper::ChangeOutfit(agent, id);
}

static Routine Animate(Ptr<CharacterBase> character, MovieSetting step) {
    const std::string& clip = step.value;
    character->InitAnimation({"human", "human_movie"});
    character->EnsurePartsLoaded();
    // A missing clip is only logged; the state change below still takes place.
    if (!character->HasAnimation(clip)) DCon::LogError("No clip {0} in the animation set human_movie", clip);
    // The clip's name decides whether it repeats: "sit_idle" loops, while "wave" plays once.
    bool loops = clip.find("idle") != clip.npos || clip.find("passout") != clip.npos;
    character->ChangeState(New<CharacterStatePlayAnim>(clip, /*playOnce=*/!loops), /*reset=*/true);
    // Lets the new state run for a turn before the face is set, so that the step's face is applied
    // last.
    YIELD();
    if (step.face == Blueprint::FacialExpressions::Undefined)
        character->StopFacialExpression();
    else
        character->ChangeFacialExpression(step.face);
}

// `step` is taken by value because a coroutine keeps its parameters in its own frame, where they
// survive the waits. A reference could outlive the caller's setting.
Routine PlayNpcStep(MovieSetting step) {
    using enum E_MOVIE_ACTION;
    auto agent = NTAgentHelper::GetAgent(step.npcRefID);
    if (!agent) {
        DCon::LogError("[npcID] Input npc id: {0} can't find the NPC {1}", Name(step.action), step.npcRefID);
        co_return;
    }
    // May be null if the NPC isn't in the scene. The first three actions below cope with that by
    // looking at the agent themselves, and two of them can create the character.
    Ptr<CharacterBase> character = agent->character;
    switch (step.action) {
    case Npc_MoveTo: NpcMoveTo(agent, step); break;
    case Npc_SetPosition: NpcSetPosition(agent, step); break;
    case Npc_Train: YIELD(ComeByTrain(agent)); break;
    case Npc_Disappear: NTAgentHelper::Despawn(agent); break;
    case Npc_Style: ReplaceOutfit(agent, step.value); break;
    case Npc_Anim: YIELD(Animate(character, step)); break;
    case Npc_Emotion:
        character->InitAnimation({"human", "human_emotion"});
        CharacterHelper::ExpressEmotion(character, step.emotion, step.face, /*lookAtCamera=*/false);
        break;
    case Npc_LookCamera:
        // Nothing here undoes this change; a later Npc_LookDefault step gives the NPC a fixed move
        // type again.
        character->moveType = CharacterBase::MoveType::UserControlled;
        character->FaceCamera();
        break;
    case Npc_LookDefault: character->SetFixedMoveType(); break;
    case Npc_Enter_Building:
        // Doesn't wait for the walk. The callback therefore holds copies of the agent and the
        // step, since it can run after this routine has ended. If the walk is stopped, the NPC
        // doesn't enter.
        if (auto building = BuildingWithRoom(RowOf(step)))
            WalkToDoor(
                character, building, [=] { SpawnInShop(agent, step, /*immediatePartsLoading=*/false); }, nullptr);
        break;
    case Camera_Npc: GameManager->Scene->CameraController->SetLookAtTarget(character->object); break;
    case Speak: NTAgentHelper::Speak(agent, step.value); break;
    case SpeakAndWait: YIELD(NTAgentHelper::SpeakAndWait(agent, step.value)); break;
    case TalkAndWait: YIELD(NTAgentHelper::TalkAndWait(agent, step.value, /*move=*/true, /*hideArrow=*/true)); break;
    case Wait_NpcArrive: YIELD(NTAgentHelper::WaitUntilArrive(agent, /*tolerant=*/false)); break;
    // PlayMovie passes on every action it doesn't handle, so a new action that has no case in
    // either switch ends up here.
    default: throw std::logic_error(Name(step.action) + " isn't a step of an NPC");
    }
}

// ---- the player and buildings

static void OpenDoorAndVisit(Ref<BuildingController> building) {
    auto object = building->GetSceneObject();
    if (auto door = object->GetInChildren<Door>()) door->OpenTheDoor(nullptr);
    SoundManager::Instance().PlayOnTarget(0, "3D-Door-Open", 0.8f, /*loop=*/false, object);
    PlayerHelper::GetPlayer()->ChangeState(New<CharacterStateOpenDoor>());
    SceneHelper::VisitBuilding(building->ID(), nullptr);
}

// Walks to the door if the player is outdoors, and otherwise switches rooms directly. An
// unreadable or unknown building ID is logged and ends the step without a visit.
Routine PlayerVisitBuilding(MovieSetting step) {
    int32_t refID = 0;
    if (!Parse(step.value, refID)) {
        DCon::LogError("[value] Input building id");
        co_return;
    }
    auto building = BuildingWithRoom(refID);
    if (!building) {
        DCon::LogError("[value] Shop not exist : {0}", step.value);
        co_return;
    }

    auto& data = DataManager::Instance();
    // Compares the building too, because being indoors could also mean another building.
    auto isInside = [&data, id = building->ID()] {
        return !data.IsOutdoor() && data.GetWorldScene()->BuildingID == id;
    };
    if (data.IsOutdoor()) {
        // Goes in even if the way is blocked, because the story continues inside.
        auto goIn = [building] { OpenDoorAndVisit(building); };
        WalkToDoor(PlayerHelper::GetPlayer(), building, goIn, goIn);
    } else {
        DCon::LogWarning("Is not outdoor.");
        // A player who is already in the right building stays there; visiting again would reload
        // it for nothing.
        if (!isInside()) SceneHelper::VisitBuilding(building->ID(), nullptr);
    }
    while (!isInside() || !UIManager::Instance().IsBasicState()) YIELD();
}

Routine MoveOutdoor() {
    constexpr float timeToLookAround = 2;
    auto& data = DataManager::Instance();
    if (data.IsOutdoor()) co_return;
    // Being outdoors isn't enough to go on, since the transition may still be on screen. The waits
    // therefore follow in order: the scene, the UI, and then two seconds for the viewer.
    SceneHelper::FindExitWarp()->OnWarp();
    while (!data.IsOutdoor() || UIManager::Instance().GetCurrentState() == UIState::Transition) YIELD();
    YIELD(NTAgentHelper::WaitUntilBasicUIState());
    YIELD(WaitForSeconds(timeToLookAround));
}

// Waits for the end of each request, whatever the result is, so that a refusal doesn't stop the story.
static Routine OpenBeautyShop(Ref<BeautyShopData> shop) {
    if (!shop->BeautyShopRef->Dummy) co_return;
    if (!shop->IsUnfinished()) {
        YIELD(NetworkHelper::SendBeautyShopUpgrade()->ToRoutine());
        // Still not under construction after the request, so the upgrade didn't take effect and
        // there is nothing to complete.
        if (!shop->IsUnfinished()) co_return;
        shop->BuildState = BuildingBuildState::COMPLETECLICKED;
    }
    // Takes back the "complete clicked" mark if the server refuses, so that the building doesn't
    // stay in that state.
    auto keepScaffold = [shop] { shop->BuildState = BuildingBuildState::NONE; };
    YIELD(NetworkHelper::SendBeautyShopComplete()->OnFailure(keepScaffold)->ToRoutine());
}

// The value must be a number even when the beauty shop is meant, because the row is read before
// the search. The beauty shop is considered only if no shop has that row; a shop that is already
// open ends the step.
Routine OpenShop(MovieSetting step) {
    auto& buildings = BuildingManager::Instance();
    if (auto shop = As<ShopController>(buildings.FindByRefID(IdentifierType::Shop, RowOf(step)))) {
        if (!shop->Data->ShopRef->Dummy) co_return;
        YIELD(NetworkHelper::SendShopUpgrade(int32_t(shop->ID().No))->ToRoutine());
    } else if (auto beautyShop = buildings.FindBeautyShop()) {
        YIELD(OpenBeautyShop(beautyShop->Data));
    }
}
}
