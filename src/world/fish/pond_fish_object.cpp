/*
 * Runs the pond fish from its approach through the bite and the fight to its catch or escape.
 * After the bite, it waits in SHAKE until other code starts the fight. RESIST and NOT_RESIST then
 * replace each other, each for a random time, while the fish is held at the cork. If the cork
 * disappears while the fish circles or fights, it leaves. Clip speed and splash sound belong to
 * the fish and outlive a state, so states must reset or stop them.
 */
#include "world/fish/pond_fish_object.h"
#include "core/audio/sound_manager.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "foundation/math/random.h"
#include "protocol/constant.h"
#include "state/tables/blueprint_storage.h"
#include "world/fish/fish_manager.h"
#include "world/objects/go_helper.h"
#include "world/objects/identity.h"

COMPONENT(PondFishObject, FishAtCork)

static constexpr Vec3 SwimmingDepth{0, 0.4f, 0};

// The limits are read from the constants at each call, so every new fighting state draws its own
// duration.
static float RandomSeconds(Blueprint::ConstantType min, Blueprint::ConstantType max) {
    return Random::Range(BlueprintStorage::GetConstantFloat(min), BlueprintStorage::GetConstantFloat(max));
}

// ---- coming

namespace {
class PondFishStateAppear final : public FishStateComing {
public:
    PondFishStateAppear() : FishStateComing(E_POND_FISH_STATE::APPEAR) {}
    // The cast is needed because the shared coming state only knows FishAtCork, which has no
    // spawnPoint. A spawn point of (3, 1, 5) puts the fish at (3, 0.6, 5).
    void Enter() override { ComeFrom(As<PondFishObject>(fish)->spawnPoint - SwimmingDepth); }

private:
    void OnNearCork() override { fish->ChangeState(New<PondFishStateRunAround>()); }
};
}

void PondFishStateRunAround::Enter() {
    // Drawn once per entry, so the fish keeps the same circle until it leaves this state.
    distance = Random::Range(1.f, 1.2f);
    fish->PlaySwimming();
}

void PondFishStateRunAround::Update() {
    constexpr float hurry = 1.5f;
    if (fish->corkObject)
        fish->StepAroundCork(distance, fish->walkSpeed * hurry);
    else
        fish->ChangeState(New<PondFishStateDisappear>());
}

// ---- on the line

namespace {
class PondFishStateShake final : public PondFishState {
public:
    PondFishStateShake() : FishStateOf(E_POND_FISH_STATE::SHAKE) {}
    void Enter() override { fish->StartSplashSound(); }
};

void Fight(PondFishObject& fish, float clipSpeed) {
    // Must be set before PlaySwimming, because a new speed doesn't affect a clip that is already
    // playing.
    fish.animSpeed = clipSpeed;
    fish.PlaySwimming(/*turnSpeed=*/10);
    fish.StartSplashSound();
}

// Keeps a fighting fish on the cork wherever the line drags it. The speed is high enough to cover
// ordinary cork movements in one step. Without a cork, the fish leaves instead, and nothing else
// is done in that call.
void MoveToCork(PondFishObject& fish) {
    constexpr float atOnce = 100;
    if (!fish.corkObject) return fish.ChangeState(New<PondFishStateDisappear>());
    Vec3 cork = fish.corkObject->WorldPosition();
    fish.UpdateTargetPosition(cork);
    fish.targetHeight = cork.y;
    fish.Move(atOnce);
}

class PondFishStateResist final : public PondFishState {
public:
    PondFishStateResist()
        : FishStateOf(E_POND_FISH_STATE::RESIST),
          resistTime(RandomSeconds(Blueprint::ConstantType::PondFishingFishResistTimeMin,
              Blueprint::ConstantType::PondFishingFishResistTimeMax)) {}

    void Enter() override {
        Fight(*fish, /*clipSpeed=*/3);
        fx = ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::FX, 0, "FX_fish_WaterBounceA01", nullptr);
        PlaceSplash();
    }
    void Update() override {
        PlaceSplash();
        // With a resistTime of 2.5, the change happens in the first frame after 2.5 seconds, not
        // at exactly 2.5.
        if (StateTime() > resistTime)
            fish->ChangeState(New<PondFishStateNotResist>());
        else
            MoveToCork(*fish);
    }
    // This has to run before the next state's Enter, which sets a clip speed of its own. The
    // splash sound is left playing on purpose: the resting phase uses it too.
    void Leave() override {
        fish->animSpeed = 1;
        Destroy(fx);
    }

private:
    void PlaceSplash() {
        if (fx && fish->corkObject) fx->SetWorldPosition(fish->corkObject->WorldPosition() + Vec3{0, 0.5f, 0});
    }

    const float resistTime;
    Ptr<SceneObject> fx;
};
}

void PondFishStateBite::Enter() {
    Vec3 cork = fish->corkObject->WorldPosition();
    // The fish first gets its swimming depth below the cork: with the cork at height 1, that is
    // 0.6.
    fish->SetHeight((cork - SwimmingDepth).y);
    fish->UpdateTargetPosition(cork);
    fish->animSpeed = 2;
    fish->PlaySwimming(/*turnSpeed=*/5);
}

void PondFishStateBite::Update() {
    // The cork can move during the bite, so the target follows it each frame. If the cork is gone,
    // the fish finishes its way to the last known position.
    if (fish->corkObject) fish->UpdateTargetPosition(fish->corkObject->WorldPosition());
    if (fish->HasSomewhereToGo())
        fish->Move(fish->runSpeed);
    else if (failed)
        fish->ChangeState(New<PondFishStateDisappear>());
    else
        fish->ChangeState(New<PondFishStateShake>());
}

void PondFishStateBite::Leave() {
    fish->animSpeed = 1;
    fish->SetWakeVisible(false);
}

PondFishStateNotResist::PondFishStateNotResist()
    : FishStateOf(E_POND_FISH_STATE::NOT_RESIST),
      nonResistTime(RandomSeconds(Blueprint::ConstantType::PondFishingFishNonResistTimeMin,
          Blueprint::ConstantType::PondFishingFishNonResistTimeMax)) {}

void PondFishStateNotResist::Enter() { Fight(*fish, /*clipSpeed=*/2); }

void PondFishStateNotResist::Update() {
    if (StateTime() > nonResistTime)
        fish->ChangeState(New<PondFishStateResist>());
    else
        MoveToCork(*fish);
}

// ---- leaving

void PondFishStateCatched::Enter() {
    fish->ShowOutOfWater();
    // The loop doesn't end with the fighting states, so it has to be stopped here.
    fish->StopSplashSound();
}

void PondFishStateDisappear::OnGone() { FishManager::Instance().Despawn(fish->identity()->ID()); }

// ---- the fish

void PondFishObject::StartSplashSound() {
    // The sound object doubles as the flag for a playing loop. Without this check, each change
    // between resisting and resting would add another loop, and the fish would lose track of the
    // earlier one.
    if (soundTarget) return;
    soundTarget = SceneObject::Create("Sound", object);
    SoundManager::Instance().PlayOnTarget(0, "3D-Fish-Loop", /*volume=*/0.7f, /*loop=*/true, soundTarget);
}

void PondFishObject::EnterFirstState() {
    GOHelper::DisableAlpha(Model());
    LoadFX();
    ChangeState(New<PondFishStateAppear>());
}

void PondFishObject::UpdateFish() { // doesn't call the base function, because a fighting fish never stands still
    using enum E_POND_FISH_STATE;
    auto state = GetCurrentPondFishState();
    // Returns before the state is stepped, since the parent now moves the fish.
    if (state == CATCHED) return;
    StepState();
    // The fighting states are named because MoveToCork usually leaves no distance to the target,
    // and HasSomewhereToGo alone would then stop the updates. `state` is the one from before
    // StepState, so a change made in this frame counts from the next.
    if (state == RESIST || state == NOT_RESIST || HasSomewhereToGo()) UpdatePhysics(/*smooth=*/true);
}

void PondFishObject::OnFreeResource() {
    // A fish can be freed in the middle of a fight, for example when the town is unloaded, so the
    // loop is ended here as well.
    StopSplashSound();
    FishAtCork::OnFreeResource();
}
