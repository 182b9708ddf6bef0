/*
 * Runs a wild animal in the scene from the loading of its model to its release. The routine queue
 * stays paused until OnModelLoaded has prepared the clips, the shadow and the first state, and
 * then plays the fade-in. Wander picks a target near the slot about once a second. The states held
 * by stateManager play the clips and move the animal toward that target, and Update follows with
 * the physics. Once the animal is in DISAPPEAR, ChangeState ignores further requests.
 */
#include "world/creatures/animal_object.h"
#include "core/game/game_manager.h"
#include "core/quality/quality_controller.h"
#include "core/resources/layer_def.h"
#include "engine/animation/clip_player.h"
#include "engine/object/component_type.h"
#include "foundation/math/random.h"
#include "protocol/ranch.h"
#include "state/data_manager.h"
#include "world/cached_scene_objects.h"
#include "world/creatures/animal_clips.h"
#include "world/creatures/animal_state.h"
#include "world/grid/grid_system.h"
#include "world/sites/field_slot.h"
#include "world/traits/model_traits.h"
#include "world/traits/trait_routine_q.h"

COMPONENT(AnimalObject, ModelHolder)

void AnimalObject::SetResourceInfo(const Blueprint::Animal& row, int slot) {
    ModelHolder::SetResourceInfo({.kind = ModelKinds::animal,
        .name = row.Name,
        .id = row.ID,
        .bundleNumber = row.BundleNumber,
        .asyncLoad = true});
    // The clips are prepared with this name in OnModelLoaded, so it has to be set before the model
    // arrives.
    boneName = row.BoneName;
    walkSpeed = row.WalkSpeed;
    runSpeed = row.RunSpeed;
    slotID = slot;
}

void AnimalObject::Awake() {
    ModelHolder::Awake();
    routineQ = GetOrAdd<TraitRoutineQ>();
    routineQ->Pause();
}

void AnimalObject::OnEnable() {
    ModelHolder::OnEnable();
    // Without a model there is nothing to set up yet, and OnModelLoaded will call UpdateState
    // itself.
    if (!IsLoaded()) return;
    routineQ->EnqueueFrameDelay(1); // waits, because the model is enabled later than this object
    routineQ->Enqueue([SELF] { UpdateState(/*forced=*/true); });
}

void AnimalObject::Update() {
    ModelHolder::Update();
    if (!IsLoaded()) return;
    // The state goes first, because it may move the animal or change its target. The distance
    // checked next is then up to date, and an animal that has arrived skips the physics.
    stateManager->Update();
    if (HasSomewhereToGo()) UpdatePhysics(/*smooth=*/true);
}

// ---- model

void AnimalObject::OnModelLoaded() {
    modelAnim = AnimalClips::PrepareClipPlayer(Model(), ResourceInfo().bundleNumber, boneName);
    InitShadow();
    UpdateState(/*forced=*/false);
    // The fade-in is queued only if nothing else is waiting. A state change that was queued during
    // loading therefore runs without it.
    if (!routineQ->HasRoutines()) routineQ->Enqueue(Appear());
    routineQ->Resume();
}

void AnimalObject::OnFreeResource() {
    // After this, GetCurrentState reports IDLE, even if the animal was in DISAPPEAR. StopAll can
    // cut a fade short, so the model is made opaque afterwards.
    stateManager->ReleaseState();
    routineQ->StopAll();
    GOHelper::MakeOpaque(Model());
}

void AnimalObject::InitShadow() {
    auto quality = GameManager->Scene->QualityController;
    // Without a quality controller, the animal gets a shadow. The pointer is cleared along with
    // the shadow, so a later call can create a new one when the setting is switched on again.
    if (quality && !quality->currentSetting.enableCharacterShadow)
        Destroy(std::exchange(fxShadow, nullptr));
    else if (!fxShadow)
        fxShadow = TraitAnimalShadow::Create(object, Model());
}

Routine AnimalObject::Appear() { // fades in the animal and its shadow
    GOHelper::EnableAlpha(object, 0);
    YIELD(GOHelper::FadeAlpha(object, 0, 1, /*seconds=*/1, TweenType::easeInQuad));
    GOHelper::DisableAlpha(object);
}

float AnimalObject::ChangeAnimation(const std::string& animName, bool reset) {
    constexpr float crossFadeTime = 0.3f;
    return modelAnim ? AnimalClips::Play(*modelAnim, animName, reset, crossFadeTime) : 0;
}

// ---- behaviour

E_ANIMAL_STATE AnimalObject::GetCurrentState() const {
    auto state = stateManager->GetCurrentState();
    return state ? E_ANIMAL_STATE(state->ID) : E_ANIMAL_STATE::IDLE;
}

void AnimalObject::ChangeState(E_ANIMAL_STATE state, bool reset) {
    // DISAPPEAR is final: neither Wander nor a queued change can call the animal back while it
    // flees.
    if (GetCurrentState() != E_ANIMAL_STATE::DISAPPEAR)
        stateManager->ChangeState(AnimalState::Create(state, this), reset);
}

void AnimalObject::EnqueueChangeState(E_ANIMAL_STATE state) {
    routineQ->Enqueue([SELF, state] { ChangeState(state); });
}

void AnimalObject::EnqueueIdleState() {
    if (!IsLoaded()) return;
    routineQ->Enqueue([SELF] {
        // GUARD ends in IDLE after a few seconds, and IDLE starts walking if any distance is left.
        // The position and distances are therefore settled first, and Wander is stopped so that it
        // can't choose a new target.
        SetPosition(currentPosition);
        UpdateTargetDistances();
        ChangeState(E_ANIMAL_STATE::GUARD);
        StopWander();
    });
}

void AnimalObject::UpdateState(bool forced) {
    ChangeState(E_ANIMAL_STATE::IDLE, forced);
    // Starts a new loop only if the last one has ended, so enabling the animal repeatedly doesn't
    // make it wander twice at once.
    StartUnlessRunning(wandering, Wander());
}

void AnimalObject::StopWander() {
    if (wandering) wandering->Stop();
}

Routine AnimalObject::Wander() {
    while (GetCurrentState() != E_ANIMAL_STATE::DISAPPEAR) {
        // Decides only in IDLE; in other states it just waits for the next second. The draw gives
        // 0 or 1, so looking around and strolling are equally likely. If the slot is unknown or
        // the way is blocked, the animal stays in IDLE and tries again a second later.
        if (GetCurrentState() == E_ANIMAL_STATE::IDLE) {
            if (Random::Range(0, 2) == 0)
                ChangeState(E_ANIMAL_STATE::GUARD);
            else if (auto slot = At(DataManager::Instance().AnimalSlots, slotID))
                TryWalkTo(GetRadomLogicPos(slot->GetGridPos()));
        }
        YIELD(WaitForSeconds(1));
    }
}

// Does nothing if the place is less than a step away, or if an obstacle blocks the first step.
void AnimalObject::TryWalkTo(Vec2 place) {
    constexpr float firstStep = 0.2f;
    // From (10, 10) towards (13, 10), the first step ends at (10.2, 10), and that point is tested.
    // Towards (10.1, 10), the step would reach the place itself, so the animal stays. The target
    // is set only after these checks, because IDLE would start walking as soon as there was one.
    Vec2 next = MoveTowards(currentPosition, place, firstStep), pushedTo = currentPosition;
    if (next == place || CheckCollision(next, firstStep, pushedTo, LayerDef::maskForMoveCollision)) return;
    UpdateTargetPosition(place);
    ChangeState(E_ANIMAL_STATE::WALK);
}

// Treats unwalkable cells, such as steep banks, as obstacles. If something has been built on the animal's own cell, the
// animal can still leave.
bool AnimalObject::CheckCollision(Vec2& next_target_pos, float move_delta, Vec2& next_logic_pos, int layer_mask) {
    auto isWalkable = [](Vec2 place) {
        return GridSystem::Instance().IsWalkable(/*outdoor=*/true, GridPos(place).gridX, GridPos(place).gridY);
    };
    Vec2 pushedTo; // not used, because the animal stops where it is
    // On entry, next_logic_pos must hold the animal's current position, as TryWalkTo passes it. It
    // is only read here to find the animal's own cell.
    return (isWalkable(next_logic_pos) && !isWalkable(next_target_pos)) ||
           ModelHolder::CheckCollision(next_target_pos, move_delta, pushedTo, layer_mask);
}

Vec2 AnimalObject::GetRadomLogicPos(GridPos gridPos) {
    constexpr int farthest = 3;
    // The integer range excludes its upper end, so each axis adds 1, 2 or 3. From cell (10, 20), x
    // is 11 to 13 and y is 21 to 23.
    auto beyond = [](int cell) { return float(cell + Random::Range(1, farthest + 1)); };
    return {beyond(gridPos.gridX), beyond(gridPos.gridY)};
}
