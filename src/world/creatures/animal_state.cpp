/*
 * Defines what a wild animal does in each of its states. Enter starts the state's clip, and Update
 * then either moves the animal or asks it for another state. IDLE, WALK and RUN follow the
 * distance left to go, GUARD follows a timer, and DISAPPEAR ends by having AnimalManager remove
 * the animal. Create builds a new object for each change, so nothing carries over from an earlier
 * visit to the same state.
 */
#include "world/creatures/animal_state.h"
#include "characters/players/player_character.h"
#include "characters/presence/avatar_manager.h"
#include "engine/tween/tween_curve.h"
#include "foundation/math/random.h"
#include "world/creatures/animal_manager.h"
#include "world/creatures/animal_object.h"
#include "world/objects/identity.h"
#include <stdexcept>

namespace {
// With 6 to go, the animal runs until less than 4 is left and walks the rest. At exactly 4 it
// keeps its pace, since both comparisons are strict.
constexpr float AnimalRunsBeyond = 4; // the animal runs while it has more than this distance left to go

struct AnimalStateIdle final : AnimalState {
    void Enter() override { animal->ChangeAnimation("idle01", /*reset=*/false); }
    void Update() override {
        if (animal->HasSomewhereToGo()) animal->ChangeState(E_ANIMAL_STATE::WALK);
    }
};

struct AnimalStateGuard final : AnimalState {
    void Enter() override { animal->ChangeAnimation("idle02", /*reset=*/false); }
    void Update() override {
        if (StateTime() > length) animal->ChangeState(E_ANIMAL_STATE::IDLE);
    }
    // Drawn once per state object: 3, 4 or 5 seconds.
    const float length = float(Random::Range(3, 6));
};

struct AnimalStateWalk final : AnimalState {
    void Enter() override { animal->ChangeAnimation("walk01", /*reset=*/false); }
    void Update() override {
        // Returns right after the change, so the state being left doesn't move the animal as well.
        if (!animal->HasSomewhereToGo()) return animal->ChangeState(E_ANIMAL_STATE::IDLE);
        if (animal->DistanceToStop() > AnimalRunsBeyond) return animal->ChangeState(E_ANIMAL_STATE::RUN);
        animal->Move(animal->WalkSpeed());
    }
};

struct AnimalStateRun final : AnimalState {
    void Enter() override { animal->ChangeAnimation("runaway02", /*reset=*/false); }
    void Update() override {
        if (!animal->HasSomewhereToGo()) return animal->ChangeState(E_ANIMAL_STATE::IDLE);
        if (animal->DistanceToStop() < AnimalRunsBeyond) return animal->ChangeState(E_ANIMAL_STATE::WALK);
        animal->Move(animal->RunSpeed());
    }
};

struct AnimalStateDisappear final : AnimalState {
    static constexpr float Flight = 5, Seconds = 1;

    void Enter() override {
        GOHelper::EnableAlpha(animal->object, 0); // includes the shadow
        animal->ChangeAnimation("runaway02", /*reset=*/false);
        auto player = AvatarManager::Instance().GetPlayerCharacter();
        // Flees straight away from the player. With the player at (2, 3) and the animal at (2, 5),
        // the direction is (0, 1) and the target (2, 10). Without a player, it runs on in the
        // direction it is facing.
        Vec2 away = player ? Normalized(animal->currentPosition - player->currentPosition) : animal->CurrentDirection();
        animal->UpdateTargetPosition(animal->currentPosition + away * Flight);
    }
    void Update() override {
        // Despawn also frees the animal's slot. It must come last, so the method returns without
        // touching the animal again.
        if (StateTime() > Seconds) return AnimalManager::Instance().Despawn(animal->identity()->ID());
        // Fades quickly at first and then more slowly: halfway through, the alpha is already down
        // to 0.25.
        GOHelper::SetAlpha(animal->object, TweenCurve(TweenType::easeOutQuad, 1, 0, StateTime() / Seconds));
        animal->Move(2 * animal->RunSpeed());
    }
};

Ref<AnimalState> NewAnimalState(E_ANIMAL_STATE id) {
    switch (id) {
    case E_ANIMAL_STATE::IDLE: return New<AnimalStateIdle>();
    case E_ANIMAL_STATE::GUARD: return New<AnimalStateGuard>();
    case E_ANIMAL_STATE::WALK: return New<AnimalStateWalk>();
    case E_ANIMAL_STATE::RUN: return New<AnimalStateRun>();
    case E_ANIMAL_STATE::DISAPPEAR: return New<AnimalStateDisappear>();
    // NONE and KICKSUCCESS end up here.
    default: throw std::invalid_argument("animals can't be in the state " + Name(id));
    }
}
}

Ref<AnimalState> AnimalState::Create(E_ANIMAL_STATE id, Ptr<AnimalObject> animal) {
    auto state = NewAnimalState(id);
    // The ID lets GetCurrentState turn the state back into its enum value. Both fields are set
    // after construction, so a state can use the animal from Enter on, but not in its constructor
    // or field initializers.
    state->ID = int(id);
    state->animal = animal;
    return state;
}
