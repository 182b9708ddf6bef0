/*
 * Runs a ranch animal's model, movement and behaviour. Requests from outside go into a queue that
 * is paused until the model has loaded, since the states need its clips. UpdateState compares the
 * due time with the server clock and picks the state; a timer queues another update when the
 * product is due. While the product is growing, the Wander routine chooses goals, and the current
 * state moves the animal towards them in Update.
 */
#include "world/production/ranches/livestock_object.h"
#include "core/config/game_config.h"
#include "core/game/game_manager.h"
#include "core/game/server_clock.h"
#include "core/quality/quality_controller.h"
#include "engine/animation/clip_player.h"
#include "engine/object/component_type.h"
#include "foundation/math/random.h"
#include "protocol/ranch.h"
#include "world/cached_scene_objects.h"
#include "world/creatures/animal_clips.h"
#include "world/objects/identity.h"
#include "world/production/ranches/animal_eye.h"
#include "world/production/ranches/livestock_state.h"
#include "world/production/ranches/ranch_manager.h"
#include "world/traits/model_traits.h"
#include "world/traits/trait_routine_q.h"
#include "world/traits/trait_time_trigger.h"
#include <algorithm>
#include <cmath>

COMPONENT(LivestockObject, ModelHolder)

void LivestockObject::SetResourceInfo(
    const Blueprint::Livestock& row, const LivestockSpecies& kind, int32_t homeRanchNo) {
    ModelHolder::SetResourceInfo({.kind = ModelKinds::animal,
        .name = row.Name,
        .id = row.ID,
        .bundleNumber = row.BundleNumber,
        .asyncLoad = true});
    species = &kind;
    ranchNo = homeRanchNo;
    boneName = row.BoneName;
    walkSpeed = row.WalkSpeed;
    runSpeed = row.RunSpeed;
}

void LivestockObject::Awake() {
    ModelHolder::Awake();
    useGravity = false; // not needed, because a ranch stands on flat land
    routineQ = GetOrAdd<TraitRoutineQ>();
    // The queue stays paused until OnModelLoaded resumes it. Without this, a queued update could
    // play a clip before modelAnim is set.
    routineQ->Pause();
}

void LivestockObject::Start() {
    ModelHolder::Start();
    InitShadow();
}

void LivestockObject::OnEnable() {
    ModelHolder::OnEnable();
    // Without a model there is nothing to restart yet, and OnModelLoaded makes the first update
    // itself.
    if (!IsLoaded()) return;
    routineQ->EnqueueFrameDelay(1); // waits, because the model is activated after this object
    EnqueueUpdateState(/*forced=*/true);
}

void LivestockObject::Update() {
    ModelHolder::Update();
    if (!IsLoaded()) return;
    rotationSpeed = 0; // the animal turns only while it is moving
    // The state comes before the physics, because its call of Move sets the rotation speed that
    // was cleared above.
    stateManager->Update();
    if (HasSomewhereToGo()) UpdatePhysics(/*smooth=*/true);
}

void LivestockObject::Move(float speed) {
    constexpr float degreesASecond = 150, nearlyAhead = 20;
    const float aside = std::abs(WrapAngle(targetAngle - currentAngle));
    // With 90 degrees left this is 150 / 90, about 1.67 of the remaining angle per second, which
    // makes 150 degrees a second. The lower limit of 1 avoids a division by zero when the animal
    // already faces its target.
    rotationSpeed = degreesASecond / std::max(aside, 1.f); // the fraction of the remaining angle to turn per second
    // At 20 degrees or more the animal only turns on the spot.
    if (aside < nearlyAhead) ModelHolder::Move(speed);
}

// ---- model

void LivestockObject::OnModelLoaded() {
    // The clip player and the eyes must be set before UpdateState, because entering a state uses
    // both. The queue resumes last, so that waiting actions, such as a harvest, follow this first
    // state.
    modelAnim = AnimalClips::PrepareClipPlayer(Model(), ResourceInfo().bundleNumber, boneName);
    eyes = Model()->Get<AnimalEye>();
    if (eyes && boneName == "sheep") eyes->lodDistance = GameConfig::Contents::LODDistance_SheepEye;
    if (eyes && boneName == "cow") eyes->lodDistance = GameConfig::Contents::LODDistance_CowEye;
    UpdateState(/*reset=*/false);
    routineQ->Resume();
}

void LivestockObject::OnFreeResource() {
    stateManager->ReleaseState();
    routineQ->StopAll();
}

void LivestockObject::InitShadow() {
    if (!CurrentQuality().enableCharacterShadow) {
        // The field is cleared as well, so that a later call creates a new shadow if the setting
        // is turned on again.
        Destroy(std::exchange(fxShadow, nullptr));
    } else if (!fxShadow) {
        fxShadow = TraitAnimalShadow::Create(object, /*model=*/object);
        // Reads the species, so SetResourceInfo must have been called before.
        fxShadow->scale = {species->shadowSize.x, species->shadowSize.y, 1};
    }
}

void LivestockObject::SetLook(const LivestockSpecies::Look& look) {
    if (look.outfit) SetOutfit(*look.outfit);
    if (look.eye) SetEye(*look.eye);
}

void LivestockObject::SetOutfit(std::string_view shownParts) {
    // Each digit in the text shows the child of that name: "01" shows the children 0 and 1 and
    // hides 2 and 3. Models without one of these children are fine.
    for (const char* name : {"0", "1", "2", "3"})
        if (auto part = GOHelper::FindChild(Model(), name)) part->SetActive(shownParts.find(name) != shownParts.npos);
}

int LivestockObject::GetEye() const { return eyes ? eyes->EyeIndex() : 0; }

void LivestockObject::SetEye(int eyeIndex) {
    // Skips the texture change if the eyes already have this expression.
    if (eyes && eyeIndex != eyes->EyeIndex()) eyes->SetEye(eyeIndex);
}

float LivestockObject::ChangeAnimation(const std::string& clip, float normalizedTime) {
    // The clip is only reset if nothing is playing, otherwise it fades in from the current one.
    float seconds = AnimalClips::Play(*modelAnim, clip, /*reset=*/!modelAnim->IsPlaying(), CrossFadeTime);
    // A starting position of 0 leaves the clip's time alone, which lets a walk clip that is
    // already running go on.
    if (auto playing = modelAnim->State(clip); playing && normalizedTime > 0)
        playing->SetNormalizedTime(normalizedTime);
    return seconds;
}

float LivestockObject::TimeInClip(const std::string& clip) const {
    auto playing = modelAnim->State(clip);
    // The time of a looping clip keeps growing, so the remainder is taken: 6 seconds into a clip
    // of 2.5 seconds gives 1.
    return playing && playing->Enabled() ? std::fmod(playing->time, playing->Length()) : 0;
}

// ---- behaviour

void LivestockObject::SetLivestockState(DateTime productAt) {
    produceAt = productAt;
    auto timer = GetOrAdd<TraitTimeTrigger>();
    // Stops the timer of the previous due time, which no longer applies.
    timer->StopAll();
    // A due time that has passed needs no timer, as the next update already shows the product.
    if (produceAt > ServerClock->Now())
        timer->Run(produceAt,
            GOAction<>::New(object)->OnLive([self = Ptr(this)] { self->EnqueueUpdateState(/*forced=*/false); }));
}

void LivestockObject::EnqueueUpdateState(bool forced) {
    routineQ->Enqueue([SELF, forced] { UpdateState(forced); });
}

void LivestockObject::OnGather() {
    routineQ->Enqueue([SELF] {
        // Wandering ends here. The update after the harvest starts it again if a new product is
        // growing.
        StopWander();
        ChangeState(E_LIVESTOCK_STATE::HARVEST);
    });
}

E_LIVESTOCK_STATE LivestockObject::GetCurrentState() const {
    auto state = stateManager->GetCurrentState();
    return state ? E_LIVESTOCK_STATE(state->ID) : E_LIVESTOCK_STATE::IDLE;
}

void LivestockObject::ChangeState(E_LIVESTOCK_STATE state, bool reset) {
    stateManager->ChangeState(LivestockState::Create(state, this), reset);
}

void LivestockObject::UpdateState(bool reset) {
    using enum E_LIVESTOCK_STATE;
    // Lets a foraging animal finish its harvest clip: ordinary updates are dropped meanwhile.
    // Nothing is lost, because the harvest state ends with a reset, which passes this check and
    // reads the latest due time.
    if (species->forages && !reset && GetCurrentState() == HARVEST) return;
    if (produceAt > ServerClock->Now()) {
        // An animal on its way also goes to IDLE, but the idle state sends it back to WALK while
        // it has a goal.
        ChangeState(IDLE, reset);
        // An inactive object doesn't start the routine. OnEnable queues a forced update, which
        // gets here again.
        if (object->Active()) StartUnlessRunning(wandering, Wander());
    } else {
        StopWander();
        // A default DateTime means that no product is due, so the animal is hungry. Any other time
        // that isn't in the future means the product is ready.
        ChangeState(produceAt == DateTime() ? HUNGRY : PRODUCED, reset);
    }
}

void LivestockObject::StopWander() {
    if (wandering) wandering->Stop();
}

// Gives the animal a new goal whenever it is idle. Other species rest before each goal, while
// foraging ones set off at once and sniff only if no goal was found.
Routine LivestockObject::Wander() {
    while (true) {
        if (GetCurrentState() == E_LIVESTOCK_STATE::IDLE) {
            if (!species->forages) YIELD(WaitForSeconds(float(Random::Range(1, 3))));
            if (auto ranch = RanchManager::Instance().Ctrls.GetOrNull(ranchNo)) {
                // The ranch returns the starting position if it finds no free way. The animal then
                // has nowhere to go and stays idle until the next round.
                UpdateTargetPosition(ranch->GetEmptyGridPos(identity()->ID(), /*from=*/currentPosition));
                if (HasSomewhereToGo()) ChangeState(E_LIVESTOCK_STATE::WALK);
            }
        }
        if (!species->forages)
            YIELD(WaitForSeconds(1));
        else if (GetCurrentState() == E_LIVESTOCK_STATE::IDLE)
            YIELD(WaitForSeconds(PlaySniff()));
        else
            YIELD(); // checks every frame, otherwise the animal would keep walking on the spot after its arrival
    }
}

float LivestockObject::PlaySniff() {
    ChangeAnimation("walk01");
    // Jumps straight to the sniffing part. It lasts 2 - 0.767, about 1.23 seconds, and the caller
    // waits that long before it looks for a goal again.
    modelAnim->State("walk01")->time = SniffsFrom;
    return SniffsUntil - SniffsFrom;
}
