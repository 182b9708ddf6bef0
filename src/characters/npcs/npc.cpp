/*
 * Runs one computer-controlled character: each frame it measures the distance to the player, moves
 * by moveType, and then plays the animation. The movement settings come from NpcData: ResetMove
 * and ResetPosition copy them into the character, and OnTargetReached writes the reached position
 * back. Reactions to the player work through character states, so they look at the current state
 * before they replace it. Scene events show, hide or reposition the NPC, and dialog events switch
 * it into the talking state and back to idle.
 */
#include "characters/npcs/npc.h"
#include "characters/agents/agent_manager.h"
#include "characters/dialogs/talk/talk.h"
#include "characters/movement/company.h"
#include "characters/movement/spawn_points.h"
#include "characters/npcs/npc_manager.h"
#include "characters/presence/avatar_manager.h"
#include "characters/states/character_state_gestures.h"
#include "characters/states/character_state_idle.h"
#include "characters/states/character_state_walk.h"
#include "core/events/scene_changed_event_args.h"
#include "core/events/world_event_manager.h"
#include "core/resources/layer_def.h"
#include "engine/object/component_type.h"
#include "foundation/log/log_channels.h"
#include "foundation/math/math_functions.h"
#include "state/data_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/objects/go_helper.h"
#include "world/objects/ground_casts.h"

COMPONENT(NPC, CharacterBase)

// ---- lifecycle

NPC::NPC() = default;
NPC::~NPC() = default;

Ref<NpcData> NPC::GetNpcData() const { return npcData; }

void NPC::SetNpcData(Ref<NpcData> data) { npcData = std::move(data); }

void NPC::Awake() {
    CharacterBase::Awake();
    moveType = MoveType::Fixed;
}

void NPC::Start() {
    CharacterBase::Start();
    playerCharacter = AvatarManager::Instance().GetPlayerCharacter();
    // CreateNPC leaves the type Undefined. If nothing has given the NPC a movement by now, it
    // stands still without a target, but a type set in the meantime, for example by ResetMove, is
    // kept.
    if (moveType != MoveType::Undefined) return;
    moveType = MoveType::Fixed;
    followTarget = nullptr;
}

void NPC::OnDestroy() {
    CharacterBase::OnDestroy();
    NPCManager::Instance().RemoveNPC(this);
}

void NPC::OnSpawned() {
    CharacterBase::OnSpawned();
    NotifySpawn();
}

void NPC::NotifySpawn() {
    // The flag is cleared before the event is sent, so a handler that leads back here can't send
    // the event twice.
    if (npcData && std::exchange(npcData->spawnLocDirty, false))
        WorldEventManager::Instance().SendEvent(E_WORLD_EVENT::CHARACTER_SPAWNED, {npcData->id, npcData->npc});
}

void NPC::Update() {
    CharacterBase::Update();
    if (!object) return;
    if (playerCharacter) DistanceToPlayer = DistanceTo(*playerCharacter);
    // In UI mode the NPC only runs its state machines. Movement, riding and the PlayAnim call
    // below are left out.
    if (moveType == MoveType::UI) return UpdateStateMachines();
    UpdateMovement();
    BecomeIdleAfterEmotion();
    if (onRiding) CopyRidePosition();
    PlayAnim();
}

// Follow and Path are handled before the check for riding, so they also run on a ride. Of the last
// three actions at most one runs per frame: walking the waypoints comes first, then making room
// for others, then keeping away from the player.
void NPC::UpdateMovement() {
    if (moveType == MoveType::Follow) return CheckForFollow(followTarget);
    if (moveType == MoveType::Path) return void(FollowPath(Time::delta));
    if (onRiding || (moveType != MoveType::Fixed && moveType != MoveType::Waypoint)) return;
    if (lookAtPlayer) CheckForIdleLookAt(playerCharacter);
    if (moveType == MoveType::Waypoint)
        UpdateWaypoint(Time::delta);
    else if (auto aside = SpotToStepAside())
        WalkStraightTo(*aside);
    else if (stepAwayFromPlayer)
        CheckForStepAwayFrom(playerCharacter);
}

std::optional<Vec2> NPC::SpotToStepAside() const {
    using enum E_CHARACTER_STATE;
    auto& ui = UIManager::Instance();
    bool isStaged = ui.IsTutorialMode() || ui.IsCinematicMode(); // a tutorial or cutscene needs the NPC where it stands
    // An NPC that is walking somewhere, showing an emotion or talking isn't free, so making room
    // never breaks that off.
    bool isFree = !HasSomewhereToGo() && !HasEmotion() && IsInState({IDLE, IDLE_LOOK_AT});
    if (isStaged || !isFree) return {};
    // Ignores the player if the NPC steps away from them anyway, which takes it farther than stepping aside would.
    bool keepsAway = stepAwayFromPlayer && playerCharacter && ShouldStepAwayFrom(*playerCharacter);
    return Company::SpotToStepAside(*this, /*countsPlayer=*/!keepsAway);
}

void NPC::CopyRidePosition() {
    Vec3 place = object->WorldPosition();
    SetPosition(MathFunctions::GetLogicPosByPhysicPos(/*isOutdoor=*/true, place));
    SetHeight(MathFunctions::GetWorldHeightByPhysicPos(/*isOutdoor=*/true, place));
    // Must come before the angle is read, so that the logical angle includes this frame's turn.
    TurnWhileSitting();
    SetAngle(object->WorldAngles().y);
}

void NPC::TurnWhileSitting() {
    using enum E_CHARACTER_STATE;
    if (!IsInState({TALKING, IDLE})) return; // an NPC who rows or rides a train looks ahead
    const float aside = object->Angles().y;
    // SetAngles takes an angle relative to the seat, but targetAngle is in the world. With the
    // seat at 90, the NPC turned 10 aside and a target of 120, the world angle is 100 and the
    // result is 10 + 120 - 100 = 30, which is 120 seen from the seat. Outside a conversation, 0 is
    // straight ahead.
    const float wanted = IsInState({TALKING}) ? aside + targetAngle - object->WorldAngles().y : 0;
    object->SetAngles({0, LerpAngle(aside, wanted, Time::delta * rotationSpeed), 0});
}

// ---- moving as its NpcData says

void NPC::CopyMovementFromData() {
    moveType = npcData->moveType;
    standPos = {npcData->pos.x, npcData->pos.y};
    standRange = npcData->standRange;
    ignoreFollowRange = moveType == MoveType::Follow;
    followRange = npcData->followRange;
    followTarget = npcData->followTarget;
    waypointPlayMode = npcData->waypointPlayMode;
    waypoints = npcData->waypoints;
    waypointTimer = 0;
    waypointSpeed = NpcData::waypointSpeed;
}

void NPC::ResetMove() {
    if (onRiding) return;
    // The old walk ends before the new settings are copied, otherwise the NPC could go on to a
    // place that they no longer name.
    if (IsOnItsWay()) StopPathMove(/*lookAtCamera=*/false);
    StandInPlace();
    CopyMovementFromData();
    lookAtPlayer = npcData->lookAtPlayer;
    stepAwayFromPlayer = npcData->stepAwayFromPlayer;
    // Replaces the speed that the NPC got when its figure was built. It is 0 unless the data asks
    // for running.
    runSpeed = npcData->run ? npcData->RunSpeed() : 0;
}

void NPC::ResetPosition() {
    if (onRiding || !npcData) return;
    // Has to come first, because it sets the standPos that is used for the position and the height
    // below.
    CopyMovementFromData();
    SetPosition(standPos);
    SetHeight(MathFunctions::GetCharacterHeightByLogicPos(
        isOutdoor, standPos, npcData->pos.height, /*characterSize=*/1, LayerDef::maskForGroundHeight));
    UpdatePhysics(/*smooth=*/false);
}

void NPC::OnTargetReached() {
    CharacterBase::OnTargetReached();
    // Without this, a later ResetPosition would put the NPC back where it was before the walk.
    if (npcData) npcData->UpdatePosBack();
}

void NPC::Follow(Ptr<SceneObject>) { DCon::LogError("[NPC] Not available."); } // doesn't call the base function

bool NPC::UpdatePositionDataAtBeginningScene(NpcData& data, Ref<SceneChangedEventArgs> args) {
    using namespace SceneHelper;
    using enum OutdoorSpawnPoint::PointType;
    auto scene = DataManager::Instance().GetWorldScene();
    if (onRiding) return scene->IsOutdoor();

    InstanceID building = As<TownSceneChangedEventArgs>(args)->prevBuildingID;
    // There are three ways to arrive: into a room, out of a building, or outdoors without a
    // previous building. Only the last uses the station entry, and there the NPC isn't placed as a
    // follower.
    bool usesDoor = !scene->IsOutdoor() || building != InstanceID::InvalidID;
    auto point = scene->IsOutdoor() ? GetOutdoorSpawnPoint(usesDoor ? BuildingEntry : StationEntry, building)
                                    : GetIndoorSpawnPoint();
    if (point) data.pos.interiorID = scene->InteriorID;
    MoveToSpawnPoint(data.pos, point, /*asFollower=*/usesDoor);
    return true;
}

// ---- reacting to the player

void NPC::CheckForFollow(Ptr<PhysicalObject> target) {
    using enum E_CHARACTER_STATE;
    if (!target || HasEmotion() || !IsInState({IDLE, WALK, RUN})) return;
    CharacterStateFollow::BeginIfNeeded(
        *this, target, {.tooNear = 1, .tooFar = 1.8f, .outOfSight = 10, .minDistance = 1.5f, .retargetDistance = 2});
}

void NPC::CheckForIdleLookAt(Ptr<PhysicalObject> target) {
    using enum E_CHARACTER_STATE;
    if (!target || HasEmotion()) return;
    // A Fixed NPC with distance left has been sent to a spot, and watching the player would keep
    // it from getting there. An NPC on waypoints may break off its walk to watch.
    bool isSentElsewhere = moveType == MoveType::Fixed && distanceToStop > 0;
    if (IsInState({IDLE_LOOK_AT}) || (IsInState({IDLE, WALK, RUN}) && !isSentElsewhere)) WatchWhileNear(target);
}

static constexpr float Crowded = 1, StepAwayDistance = 1.5f;

bool NPC::ShouldStepAwayFrom(const PhysicalObject& player) const {
    // A standRange up to StoppedDistance means that there is no limit. With a larger one, the NPC
    // stops backing off once it has left the range.
    const bool isInRange = standRange <= StoppedDistance || Length(currentPosition - standPos) < standRange;
    return isInRange && DistanceTo(player) < Crowded &&
           CharacterStateStepAway::IsPossible(*this, player, StepAwayDistance);
}

// The distances are staggered so that the NPC doesn't flicker between states: it backs off when
// the player is nearer than 1, can stop early from 5, and returns to standPos from 6.
void NPC::CheckForStepAwayFrom(Ptr<PhysicalObject> player) {
    using enum E_CHARACTER_STATE;
    constexpr float clear = 5, gone = 6, wellInside = 0.3f;
    if (!player || HasEmotion() || !IsInState({IDLE, IDLE_LOOK_AT, WALK, RUN, STEP_AWAY})) return;
    float distance = DistanceTo(*player);
    bool hasRange = standRange > StoppedDistance;
    float beyondRange = Length(currentPosition - standPos) - standRange;

    if (IsInState({STEP_AWAY})) {
        // Ends the state on arrival, or early once the player is far enough away. An NPC with a
        // range ends early only when it is outside that range.
        if (!HasSomewhereToGo() || (distance >= clear && (!hasRange || beyondRange > 0))) {
            StopMove(/*lookAtCamera=*/false);
            ChangeState(New<CharacterStateIdle>());
            return;
        }
    } else if (ShouldStepAwayFrom(*player)) {
        ChangeState(New<CharacterStateStepAway>(player, StepAwayDistance, /*retargetDistance=*/2.f));
        return;
    } else if (UIManager::Instance().IsTutorialMode()) {
        // During a tutorial, an NPC that isn't already stepping away is neither pushed back into
        // its range nor sent to standPos.
        return;
    } else if (distance < Crowded && hasRange && beyondRange >= 0 && distanceToTarget <= StoppedDistance) {
        // With a range of 3 and the NPC 3.4 from standPos, beyondRange is 0.4. The step is 0.7
        // long and ends at 2.7, a little inside the edge, so the NPC doesn't stand right on the
        // limit.
        const Vec2 inside = MoveTowards(currentPosition, standPos, beyondRange + wellInside);
        // Walks there only if there is room, otherwise the NPC would have to step aside again.
        if (Company::CanStepTo(*this, inside)) WalkStraightTo(inside);
        return;
    }
    // The comparison with targetPositionOrigin keeps the walk back from being started again each
    // frame.
    if (distance >= gone && targetPositionOrigin != standPos && Company::IsFreeAt(*this, standPos))
        WalkStraightTo(standPos);
}

void NPC::WalkStraightTo(Vec2 place) {
    ChangeState(New<CharacterStateIdle>()); // first, because leaving the old state may turn the character
    UpdateTargetPosition(place);
}

// ---- events

bool NPC::OnMessage(Ref<EventBase> msg) {
    CharacterBase::OnMessage(msg);
    if (auto event = As<WorldEvent>(msg)) {
        if (event->Type() == E_WORLD_EVENT::SCENE_PREPARING)
            OnScenePreparing(event->GetParam<Ref<SceneChangedEventArgs>>(0));
        return HandleGiftEvent(*event);
    }
    auto event = As<WidgetEvent>(msg);
    auto talk = event ? event->GetParam<Ptr<Talk>>(0) : nullptr;
    // The first parameter tells whose Talk the event is about. Without the comparison, each NPC
    // would react when any of them is spoken to.
    if (!GOHelper::IsActive(talk) || talk->object != object) return false;
    if (event->Type() == E_WIDGET_EVENT::NPC_DIALOG_OPEN) OnDialogOpened();
    if (event->Type() == E_WIDGET_EVENT::NPC_DIALOG_CLOSE) OnDialogClosed();
    return false;
}

void NPC::OnScenePreparing(Ref<SceneChangedEventArgs> args) {
    // While a new spawn location is pending, the old position in the data is no longer wanted.
    if (!npcData || npcData->spawnLocDirty) return;
    auto outdoors = As<OutdoorSceneChangedEventArgs>(args);
    if (isOutdoor) SetActive(bool(outdoors));
    // If the player has only been in a building, the NPC is still in place.
    bool beginsAnew = isOutdoor ? outdoors && outdoors->prevBuildingID == InstanceID::InvalidID
                                : bool(As<IndoorSceneChangedEventArgs>(args));
    if (beginsAnew) ResetPosition();
}

static Ref<AgentData> ActingAgentOf(Ref<NpcData> data) {
    auto agent = data ? AgentManager::Instance().GetAgent(data->id) : nullptr;
    return agent && agent->character ? agent : nullptr;
}

void NPC::OnDialogOpened() {
    if (IsInState({E_CHARACTER_STATE::SAILOR_ROWING})) return; // the sailor talks with both hands on the oar
    // The context is saved before the state changes, so that it describes what the character did
    // before the conversation.
    if (auto agent = ActingAgentOf(npcData)) AgentManager::Instance().SaveCharacterContext(agent);
    ChangeState(New<CharacterStateTalking>(playerCharacter, CharacterStateTalking::Speaks));
}

void NPC::OnDialogClosed() {
    // If something else has changed the state since, that state stays and nothing is restored.
    // This also covers the sailor who kept rowing.
    if (GetCurrentCharacterState() != E_CHARACTER_STATE::TALKING) return;
    ChangeState(New<CharacterStateIdle>());
    if (auto agent = ActingAgentOf(npcData)) AgentManager::Instance().RestoreCharacterContext(agent);
}
