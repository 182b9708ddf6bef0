/*
 * Drives a character through its life: two state machines, one for what it does and one for its
 * emotion, are created in Awake, updated each frame and released in OnDestroy. Update first
 * finishes the spawning once the character is dressed, then drops a lost prop, runs the states,
 * and only then applies speed and physics to what the states decided. The rest are queries and
 * state changes that subclasses and other code share, and switches for the model's visibility and
 * lights.
 */
#include "characters/base/character_base.h"
#include "characters/attachments/character_foot_dust.h"
#include "characters/looks/character_face.h"
#include "characters/states/character_state_gestures.h"
#include "characters/states/character_state_idle.h"
#include "core/events/world_event_manager.h"
#include "core/game/game_manager.h"
#include "core/game/server_clock.h"
#include "engine/object/component_type.h"
#include "world/effects/vfx_light.h"
#include "world/traits/trait_visibility.h"
#include <algorithm>

COMPONENT(CharacterBase, PhysicalObject, (walkSpeed, runSpeed, fixedPosition, canWarpAlongPath, ImmediatePartsLoading))

// ---- lifecycle

void CharacterBase::Awake() {
    stateManager = New<CharacterStateManager>(this);
    emotionManager = New<EmotionStateManager>(this);
}

void CharacterBase::Start() {
    WorldEventManager::Instance().AddEventListener(this);
    InitDefaultPart();
}

void CharacterBase::Update() {
    // Loaded is touched only once Spawned is true, so the two calls below run exactly once, in the
    // first Update after that.
    if (Spawned && !std::exchange(Loaded, true)) {
        ResetPosition();
        OnSpawned();
    }
    if (!busyAnimClips.empty()) CleanUpStoppedBusyAnimClips();
    // Comes before the states run, so that they don't go on using a prop that has been destroyed.
    ReleaseLostProp();
    // The states may change currentHeight, so the old value is kept for UpdateSpeedControl.
    float lastHeight = currentHeight;
    UpdateStateMachines();
    if (!object) return; // a state's handler has destroyed the character
    UpdateSpeedControl(lastHeight);
    EndSpeedBoostWhenDue();
    if (!fixedPosition && !onRiding) UpdatePhysics(/*smooth=*/true);
    if (moveType != MoveType::Path) UpdateTargetDistances();
}

// The change to idle after an exception uses `reset`, because ChangeState would otherwise refuse
// if the state that threw was itself idle. The check of `object` covers a handler that destroyed
// the character before it threw.
void CharacterBase::UpdateStateMachines() {
    emotionManager->Update();
    // Leaves a state that has thrown, so that the state frees what it holds.
    if (!Guard(TypeName(), [&] { stateManager->Update(); }) && object)
        ChangeState(New<CharacterStateIdle>(), /*reset=*/true);
}

void CharacterBase::OnSpawned() { footDust = Get<CharacterFootDust>(); }

void CharacterBase::EndSpeedBoostWhenDue() {
    // A boost of 5 minutes that began at 12:00 ends in the first Update at or after 12:05, by the
    // server's clock. With 0 minutes, moveSpeed is left as it is.
    if (applyMoveSpeedMinute == 0 || ServerClock->Now() - startSpeedTime < Minutes(applyMoveSpeedMinute)) return;
    applyMoveSpeedMinute = 0;
    moveSpeed = 1;
}

void CharacterBase::OnDestroy() {
    // The states are released only if the town scene isn't in the Unactivated phase. They are
    // cleared in either case, and only after the release, which still needs them.
    if (GameManager->TownScenePhase.Get() != TownScenePhase::Unactivated) {
        stateManager->ReleaseState();
        emotionManager->ReleaseState();
    }
    // Breaks reference cycles: the states may hold objects that refer to the character.
    stateManager->ClearState();
    emotionManager->ClearState();
    WorldEventManager::Instance().RemoveEventListener(this);
}

// ---- states and emotions

E_CHARACTER_STATE CharacterBase::GetCurrentCharacterState() const {
    // Tolerates a missing manager, so it can be called before Awake and then returns INVALID.
    auto state = stateManager ? stateManager->GetCurrentState() : nullptr;
    return state ? E_CHARACTER_STATE(state->ID) : E_CHARACTER_STATE::INVALID;
}

bool CharacterBase::IsInState(std::initializer_list<E_CHARACTER_STATE> states) const {
    return std::ranges::find(states, GetCurrentCharacterState()) != states.end();
}

bool CharacterBase::ChangeState(Ref<CharacterState> nextState, bool reset) {
    return stateManager->ChangeState(nextState, reset);
}

void CharacterBase::ChangeState(Ref<CharacterState> nextState, Action<> onFail) {
    if (!ChangeState(nextState)) Call(onFail);
}

void CharacterBase::ExpressEmotion(E_EMOTION_STATE emotionState, Blueprint::FacialExpressions facialExpr) {
    // Relies on the order of the enum. A value outside this range starts no emotion, but the face
    // still changes.
    if (emotionState >= E_EMOTION_STATE::SMILE && emotionState <= E_EMOTION_STATE::GO)
        emotionManager->ChangeState(New<EmotionState>(emotionState, E_EMOTION_LOOP_TYPE::ONCE));
    // Undefined also ends an expression that an earlier call started.
    if (facialExpr == Blueprint::FacialExpressions::Undefined)
        StopFacialExpression();
    else
        ChangeFacialExpression(facialExpr);
}

E_EMOTION_STATE CharacterBase::GetEmotionState() const {
    auto state = emotionManager ? emotionManager->GetCurrentState() : nullptr;
    return state ? E_EMOTION_STATE(state->ID) : E_EMOTION_STATE::DEFAULT;
}

void CharacterBase::ChangeFacialExpression(Blueprint::FacialExpressions expr) {
    if (auto face = Get<CharacterFace>()) face->Express(expr);
}

void CharacterBase::StopFacialExpression() {
    if (auto face = Get<CharacterFace>()) face->StopExpression();
}

// ---- shared by the subclasses

void CharacterBase::BecomeIdleAfterEmotion() {
    // The emotion must be over before this has an effect, so it has to be called repeatedly.
    // Characters in other states are left alone.
    if (IsInState({E_CHARACTER_STATE::IDLE_FOR_EMOTION}) && !HasEmotion()) ChangeState(New<CharacterStateIdle>());
}

void CharacterBase::WatchWhileNear(Ptr<PhysicalObject> target) {
    // The gap between the distances prevents flicker. At 4.5, a character that is already watching
    // goes on, and one that isn't doesn't start.
    constexpr float noticedWithin = 4, forgottenBeyond = 5;
    if (IsInState({E_CHARACTER_STATE::IDLE_LOOK_AT})) {
        if (DistanceTo(*target) > forgottenBeyond) ChangeState(New<CharacterStateIdle>());
    } else if (DistanceTo(*target) < noticedWithin) {
        StopMove(/*lookAtCamera=*/false);
        ChangeState(New<CharacterStateIdleLookAt>(target));
    }
}

bool CharacterBase::HandleGiftEvent(const WorldEvent& event) {
    // The type is tested first, because the parameters are read as this event defines them: 0 is
    // the character who receives, and 1 is handed to the receiving state.
    if (event.Type() != E_WORLD_EVENT::CHARACTER_APPROACH_TO_GIVE || event.GetParam<Ptr<SceneObject>>(0) != object)
        return false;
    ChangeState(New<CharacterStateReceive>(event.GetParam<Ptr<SceneObject>>(1)));
    return true;
}

// ---- visibility

void CharacterBase::SetHidden(bool hide) {
    // Only the skeleton, the placeholder and the worn models are switched off. The character's own
    // object isn't, so its Update goes on. Worn items without a model are skipped.
    hidden = hide;
    for (auto part : {rootBone, partsDefault})
        if (part) part->SetActive(!hide);
    for (auto& [socket, worn] : equippedResources)
        if (worn->SceneObject) worn->SceneObject->SetActive(!hide);
}

// A character without the visibility trait counts as not visible.
bool CharacterBase::IsVisible() const { return traitVisible && traitVisible->isVisible; }

void CharacterBase::ApplyLuminance(float pointLightValue, float glowValue) {
    for (auto light : object->GetAll<VFXLight>()) light->UpdateRatio(pointLightValue);
    for (auto glow : object->GetAll<VFXGlow>()) glow->UpdateRatio(glowValue);
}

Vec3 CharacterBase::GetTargetLookAtPosition() { return object->WorldPosition() + Vec3{0, characterSize, 0}; }
