/*
 * Keeps the tank fish in Ctrls and moves them with a small state machine. A fish starts in Appear,
 * which places it at a random point, and then goes back and forth between Run and Idle. MoveTo
 * sets the target and enters Run; Run enters Idle when there is nowhere left to go. States are
 * created anew at every change, so what they store lasts for a single visit.
 */
#include "world/fish/aqua_fish_manager.h"
#include "core/config/game_config.h"
#include "engine/object/component_type.h"
#include "engine/physics/collider.h"
#include "foundation/math/random.h"
#include "protocol/fish.h"
#include "protocol/table.h"
#include "protocol/town.h"
#include "world/fish/fish_body.h"

enum class E_AQUA_FISH_STATE { NONE, IDLE, RUN, APPEAR, DISAPPEAR };

// Swims to a random position in its tank, slows down just before it, rests there, and then picks the next one.
class AquaFishObject final : public FishBody {
public:
    float turningRadius = 0; // distance to keep from the walls
    Vec2 aquaDepth;          // distances to keep: x from the floor, y from the surface
    Ptr<BoxCollider> boundary;

    Vec3 GetRandomPositionInBoundary() const;
    void MoveTo(Vec3 position); // keeps the depth

private:
    void EnterFirstState() override;
};
COMPONENT(AquaFishObject, FishBody)

namespace {
using AquaFishState = FishStateOf<AquaFishObject>;

class AquaFishStateIdle final : public AquaFishState {
public:
    AquaFishStateIdle() : FishStateOf(E_AQUA_FISH_STATE::IDLE) {}

    void Enter() override { fish->ChangeAnimation(FishBody::DriftClip, /*reset=*/false); }
    void Update() override {
        if (StateTime() > float(length)) fish->MoveTo(fish->GetRandomPositionInBoundary());
    }

private:
    // Drawn when the state is created, so each rest has its own length. With 0, the fish leaves
    // almost at once.
    const int length = Random::Range(0, 3); // seconds
};

class AquaFishStateRun final : public AquaFishState {
public:
    AquaFishStateRun() : FishStateOf(E_AQUA_FISH_STATE::RUN) {}

    void Enter() override { ChoosePace(); }
    // A fast fish that comes within 1 unit switches to the slow pace and keeps it until it
    // arrives. For a target 3 units away, it swims 2 units at 0.8 per second, about 2.5 seconds,
    // and drifts the last one at 0.3, about 3.3 seconds.
    void Update() override {
        if (!isWalk && IsNear())
            ChoosePace();
        else if (fish->HasSomewhereToGo())
            fish->Move(isWalk ? fish->walkSpeed : fish->runSpeed);
        else
            fish->ChangeState(New<AquaFishStateIdle>());
    }

private:
    bool IsNear() const { return fish->DistanceToTarget() < 1; }
    void ChoosePace() {
        isWalk = IsNear();
        fish->ChangeAnimation(isWalk ? FishBody::DriftClip : FishBody::SwimClip, /*reset=*/false);
    }

    bool isWalk = false;
};

class AquaFishStateAppear final : public AquaFishState {
public:
    AquaFishStateAppear() : FishStateOf(E_AQUA_FISH_STATE::APPEAR) {}

    // Placing the fish here, before the first Update picks a target, lets it start inside the tank
    // instead of swimming in from elsewhere.
    void Enter() override { fish->PlaceAt(fish->GetRandomPositionInBoundary()); }
    void Update() override { fish->MoveTo(fish->GetRandomPositionInBoundary()); }
};
}

// Runs once the model is loaded. `boundary` must be set by then, because the Appear state reads it
// on entering.
void AquaFishObject::EnterFirstState() {
    GOHelper::DisableAlpha(Model());
    SetColor(GameConfig::Contents::FishColorInAquarium);
    ChangeState(New<AquaFishStateAppear>());
}

// In a tank from x = 0 to 10, a turningRadius of 2 leaves 2 to 8. The tank must be larger than the
// margins on both sides together, or the ranges turn round.
Vec3 AquaFishObject::GetRandomPositionInBoundary() const {
    Bounds tank = boundary->WorldBounds();
    return {Random::Range(tank.min.x + turningRadius, tank.max.x - turningRadius),
        Random::Range(tank.min.y + aquaDepth.x, tank.max.y - aquaDepth.y),
        Random::Range(tank.min.z + turningRadius, tank.max.z - turningRadius)};
}

void AquaFishObject::MoveTo(Vec3 position) {
    UpdateTargetPosition(position);
    ChangeState(New<AquaFishStateRun>());
}

AquaFishController::AquaFishController(const Orvo::Fish& fish, Ptr<BoxCollider> boundary)
    : FishControllerBase({IdentifierType::AquaFish, fish.FishNo}) {
    constexpr float sizeInTank = 0.75f;
    auto& row = *Row<Blueprint::Fish>(fish.FishRef);
    auto body = CreateObject<AquaFishObject>(row);
    body->object->scale = Vec3{1, 1, 1} * sizeInTank;
    body->walkSpeed = 0.3f;
    body->runSpeed = 0.8f;
    body->turningRadius = row.TurningRadius;
    if (row.AquaDepth) body->aquaDepth = {row.AquaDepth->X, row.AquaDepth->Y};
    body->boundary = boundary;
}

Ref<AquaFishController> AquaFishManager::Spawn(Ref<Orvo::Fish> fish, Ptr<BoxCollider> boundary) {
    auto ctrl = New<AquaFishController>(*fish, boundary);
    Ctrls.Add(ctrl->ID(), ctrl);
    return ctrl;
}

void AquaFishManager::Despawn(InstanceID id) {
    if (auto fish = Ctrls.GetOrNull(id)) fish->Despawn();
    Ctrls.Remove(id);
}

void AquaFishManager::UnloadIndoor() {
    // Despawns the fish directly, since Despawn(id) would remove entries from the list during the
    // loop.
    for (auto& [id, fish] : Ctrls) fish->Despawn();
    Ctrls.Clear();
}
