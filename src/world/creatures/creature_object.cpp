/*
 * Moves a creature and picks its clips to match. Each Update runs the owner's state first, then
 * handles the creature as moving or standing, depending on the distance left. animState records
 * which kind of clip was started last, so a clip is started on a change and not in every frame.
 * InitAnimation has to come before any call that plays or looks up a clip, because it sets the
 * clip player.
 */
#include "world/creatures/creature_object.h"
#include "core/resources/resource_helper.h"
#include "engine/animation/clip_player.h"
#include "engine/object/component_type.h"
#include "foundation/log/log_channels.h"
#include "foundation/math/random.h"
#include "world/creatures/animal_clips.h"
#include "world/objects/go_helper.h"

COMPONENT(CreatureObject, FieldObject)

// ---- clips

void CreatureObject::InitAnimation(int bundleNumber, const std::string& animSetName) {
    anim = AnimalClips::PrepareClipPlayer(object, bundleNumber, animSetName);
    anim->Stop();
    anim->pausesWhileOff = true;
    ResetAnimParams();
}

void CreatureObject::ResetAnimParams() {
    // One entry always remains, because SetAnimIdle writes to the first one. Extra idle clips are
    // dropped.
    animClipIdles = {""};
    SetAnimWalk("", 0);
    SetAnimRun("", 0, 0, 0);
    autoIdle = false;
    animState = InternalAnimState::None;
}

void CreatureObject::SetAnimIdle(std::string clipName, bool automatic) {
    animClipIdles[0] = std::move(clipName);
    autoIdle = automatic;
}

void CreatureObject::SetAnimExtraIdle(std::string clipName) { animClipIdles.push_back(std::move(clipName)); }

void CreatureObject::SetAnimWalk(std::string clipName, float speed) {
    animClipWalk = std::move(clipName);
    walkSpeed = speed;
}

void CreatureObject::SetAnimRun(std::string clipName, float speed, float runFrom, float walkFrom) {
    animClipRun = std::move(clipName);
    runSpeed = speed;
    runThreshold = runFrom;
    walkThreshold = walkFrom;
}

Ref<ClipState> CreatureObject::GetAnimationClip(const std::string& clipName) const { return anim->State(clipName); }

float CreatureObject::PlayAnimation(const std::string& clipName) {
    // Marks the clip as the owner's choice, so UpdateStanding leaves it alone while it plays.
    // Moving still replaces it with the walk clip.
    animState = InternalAnimState::Custom;
    return ChangeAnimation(clipName, /*reset=*/false);
}

float CreatureObject::ChangeAnimation(const std::string& clipName, bool reset) {
    return AnimalClips::Play(*anim, clipName, reset, crossFadeTime);
}

void CreatureObject::SetIdleState(int index) {
    animState = InternalAnimState::Idle;
    idleIndex = index;
    // Throws if the index is outside the list.
    ChangeAnimation(animClipIdles.at(size_t(index)), /*reset=*/false);
    SetNextIdleTime();
}

void CreatureObject::SetNextIdleTime() { nextIdleCheckAt = Time::now + Random::Range(3.f, 6.f); }

// ---- each frame

void CreatureObject::Update() {
    FieldObject::Update();
    // Runs before the distance is read, so a state that calls MoveTo or StopMove takes effect in
    // the same frame.
    stateManager->Update();
    if (distanceToStop > 0)
        UpdateMoving();
    else
        UpdateStanding();
}

void CreatureObject::UpdateMoving() {
    using enum InternalAnimState;
    // With runThreshold 5 and walkThreshold 2, a creature with 8 to go walks for one frame, then
    // runs, and walks again once less than 2 is left. With 4 to go, it walks all the way.
    // runThreshold must not be lower than walkThreshold, or the creature would switch between the
    // two in every frame at distances in between.
    bool keepsRunning = animState == Run && distanceToStop >= walkThreshold;
    if (!keepsRunning && animState != Walk) {
        animState = Walk;
        ChangeAnimation(animClipWalk, /*reset=*/false);
    } else if (animState == Walk && runSpeed > 0 && distanceToStop > runThreshold) {
        animState = Run;
        ChangeAnimation(animClipRun, /*reset=*/false);
    }
    Move(animState == Run ? runSpeed : walkSpeed);
    UpdatePhysics(/*smooth=*/true);
}

void CreatureObject::UpdateStanding() {
    using enum InternalAnimState;
    if (animState == Idle)
        UpdateIdle();
    else if (autoIdle && !(animState == Custom && anim->IsPlaying()))
        SetIdleState(0);
    else if (animState != Custom)
        animState = None;
    // The handler is taken out before it is called. It therefore runs only once and can itself
    // call MoveTo with a new handler. It also runs after StopMove, and after a MoveTo that leaves
    // no distance to go.
    Call(std::exchange(moveStopHandler, nullptr));
}

void CreatureObject::UpdateIdle() {
    if (idleIndex != 0) {
        auto clip = GetAnimationClip(animClipIdles[size_t(idleIndex)]);
        // Returns to the main clip early enough for the cross-fade: an extra clip of 2 seconds
        // ends at 1.8. If the clip is missing or no longer enabled, the return is immediate.
        if (!clip || !clip->Enabled() || clip->Length() - clip->time <= crossFadeTime) SetIdleState(0);
    } else if (Time::now > nextIdleCheckAt) {
        // Drawing 0 keeps the main clip until the next check, 3 to 6 seconds later. With one extra
        // clip, the chance of playing it is one in two; with none, 0 is the only result.
        if (int drawn = Random::Range(0, int(animClipIdles.size())); drawn != 0) SetIdleState(drawn);
        SetNextIdleTime();
    }
}

void CreatureObject::OnEnable() {
    FieldObject::OnEnable();
    stateManager->OnEnable();
}

void CreatureObject::OnDisable() {
    FieldObject::OnDisable();
    stateManager->OnDisable();
}

void CreatureObject::OnDestroy() {
    FieldObject::OnDestroy();
    stateManager->ReleaseState();
    // Drops the handler without calling it, since the move will never finish.
    moveStopHandler = nullptr;
}

// ---- the owner's commands

void CreatureObject::MoveTo(Vec2 pos, Action<> stopHandler) {
    UpdateTargetPosition(pos);
    moveStopHandler = std::move(stopHandler);
}

void CreatureObject::StopMove() {
    // Moves the target to the creature as well as clearing the distances, so IsStopState is true
    // at once. The stop handler isn't called here but in the next Update.
    targetPosition = targetPositionOrigin = currentPosition;
    distanceToStop = distanceToTarget = 0;
}

void CreatureObject::ChangeState(Ref<CreatureState> state) {
    if (state)
        stateManager->ChangeState(state, /*reset=*/true);
    else
        stateManager->ReleaseState();
}

void CreatureObject::ChangeState(Routine routine, int tag) {
    // Wraps the routine in a state, so it replaces the current state and can be recognised by its
    // tag.
    ChangeState(New<CreatureStateUnnamed>(std::move(routine), tag));
}

E_CREATURE_STATE CreatureObject::GetCurrentState() const {
    auto state = stateManager->GetCurrentState();
    return state ? E_CREATURE_STATE(state->ID) : E_CREATURE_STATE::NONE;
}

Ptr<SceneObject> CreatureObject::EquipSocketItem(
    const std::string& socketName, int bundleNumber, const std::string& resName) {
    if (socketName.empty() || resName.empty()) return nullptr;
    // Checked before the bone is looked up, so a missing item is logged, while a missing bone just
    // gives null.
    if (!ResourceHelper::LoadTemplate(E_BUNDLE_TYPE::Animal, bundleNumber, resName)) {
        DCon::LogWarning("there is no socket item resource : {0}", resName);
        return nullptr;
    }
    // Bip001 is preferred if the model has both skeletons.
    Ptr<SceneObject> skeleton = bip ? bip : root;
    auto socket = skeleton ? GOHelper::FindChildEndsWith(skeleton, socketName) : nullptr;
    if (!socket) return nullptr;
    return socketItem = ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::Animal, bundleNumber, resName, socket);
}

void CreatureObject::UnequipSocketItem() { Destroy(std::exchange(socketItem, nullptr)); }
