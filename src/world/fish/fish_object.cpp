/*
 * Moves a fish at a rod in open water through its states. It goes from APPEAR to RUN_TO_TURN_POINT
 * and RUN_AROUND by itself, and then circles until other code changes its state. A bite leads to
 * SHAKE, or to DISAPPEAR if it failed. The moving states share the fish's target position: they
 * set it first, and then call Move once per frame until HasSomewhereToGo is false.
 */
#include "world/fish/fish_object.h"
#include "core/audio/sound_manager.h"
#include "core/game/game_manager.h"
#include "engine/object/component_type.h"
#include "foundation/math/random.h"
#include "world/cached_scene_objects.h"
#include "world/fish/fish_manager.h"
#include "world/objects/identity.h"
#include "world/scene/ground.h"

COMPONENT(FishObject, FishAtCork)

namespace {
// Both the approach and the circling use this radius, so a fish that has reached its turn point
// can start to circle from where it is.
constexpr float CirclingRadius = 1.5f;

// The fish swims up to the cork and circles it. StateTime() only counts the circling, because the rod lets the fish
// circle for a while before the bite.
class FishStateRunAround final : public FishState {
public:
    FishStateRunAround() : FishStateOf(E_FISH_STATE::RUN_AROUND) {}
    void Leave() override { fish->SetWakeVisible(false); }

    Routine Run() override {
        fish->PlaySwimming();
        if (fish->corkObject) fish->UpdateTargetPosition(fish->PointBesideCork(CirclingRadius));
        while (fish->HasSomewhereToGo()) {
            fish->Move(fish->walkSpeed);
            YIELD();
            // Sets the clock back after each frame of the approach, so StateTime() starts from
            // about 0 when the circling begins.
            ResetTime();
        }
        while (fish->corkObject) {
            fish->StepAroundCork(CirclingRadius, fish->walkSpeed);
            YIELD();
        }
    }
};

class FishStateRunToTurnPoint final : public FishState {
public:
    FishStateRunToTurnPoint() : FishStateOf(E_FISH_STATE::RUN_TO_TURN_POINT) {}

    Routine Run() override {
        fish->PlaySwimming();
        if (fish->corkObject) fish->UpdateTargetPosition(fish->PointBesideCork(CirclingRadius));
        // If the cork disappears, the fish stops waiting for its arrival and changes state at
        // once.
        while (fish->corkObject && fish->HasSomewhereToGo()) {
            fish->Move(fish->walkSpeed);
            YIELD();
        }
        fish->ChangeState(New<FishStateRunAround>());
    }
};

// The fish comes from upstream, or from below the cork if the water is still.
class FishStateAppear final : public FishStateComing {
public:
    FishStateAppear() : FishStateComing(E_FISH_STATE::APPEAR) {}

    void Enter() override {
        constexpr Vec3 depth{0, 0.5f, 0};
        Vec3 cork = fish->corkObject ? fish->corkObject->WorldPosition() : fish->object->WorldPosition();
        Vec3 flow = GameManager->Scene->GetGround()->GetWaterDirection(cork);
        // Both offsets scale with the flow. With the cork at (10, 0, 10), a flow of (1, 0, 0) and
        // random factors 3 and 0.5, upstream is (-3, 0, 0) and aside is (0, 0, 0.5), so the fish
        // starts at (7, -0.5, 10.5).
        Vec3 upstream = -flow * Random::Range(2.f, 5.f), aside = Cross(flow, {0, 1, 0}) * Random::Range(-0.8f, 0.8f);
        fish->SetAngle(Random::Range(0.f, 360.f));
        ComeFrom(cork + upstream + aside - depth);
    }

private:
    void OnNearCork() override { fish->ChangeState(New<FishStateRunToTurnPoint>()); }
};

class FishStateShake final : public FishState {
public:
    FishStateShake() : FishStateOf(E_FISH_STATE::SHAKE) {}

    void Enter() override {
        soundTarget = SceneObject::Create("Sound", fish->object);
        SoundManager::Instance().PlayOnTarget(0, "3D-Fish-Loop", /*volume=*/0.7f, /*loop=*/false, soundTarget);
    }
    void Leave() override { Destroy(soundTarget); }

private:
    Ptr<SceneObject> soundTarget;
};
}

void FishObject::EnterFirstState() {
    GOHelper::EnableAlpha(Model(), 0);
    GOHelper::SetAlpha(Model(), 1);
    // The effects must be loaded before the first state is entered, because states switch the wake
    // on and off.
    LoadFX();
    ChangeState(New<FishStateAppear>());
}

void FishObject::UpdateFish() {
    auto state = GetCurrentFishState();
    // Skipping the base update keeps the fish from being moved to its own swimming position while
    // its parent carries it. It also means that an Update added to these two states wouldn't be
    // called from here.
    if (state != E_FISH_STATE::SHAKE && state != E_FISH_STATE::CATCHED) FishAtCork::UpdateFish();
}

void FishStateBite::Enter() {
    fish->UpdateTargetPosition(fish->corkObject->WorldPosition());
    fish->PlaySwimming(/*turnSpeed=*/2);
    // Measured after the target is set, as Update compares against it: a fish that starts 1.5 away
    // walks until it is less than 0.75 away and runs the rest.
    distanceToCork = fish->DistanceToTarget();
}

void FishStateBite::Update() {
    if (fish->HasSomewhereToGo())
        fish->Move(fish->DistanceToTarget() < distanceToCork / 2 ? fish->runSpeed : fish->walkSpeed);
    else if (failed)
        fish->ChangeState(New<FishStateDisappear>(/*dueToLifetime=*/false));
    else
        fish->ChangeState(New<FishStateShake>());
}

void FishStateCatched::Enter() {
    GOHelper::DisableAlpha(fish->Model());
    fish->ShowOutOfWater();
}

void FishStateDisappear::OnGone() { FishManager::Instance().Despawn(fish->identity()->ID()); }
