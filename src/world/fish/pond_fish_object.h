#pragma once
#include "engine/object/enum_type.h"
#include "world/fish/fish_body.h"

NAMED_ENUM(
    E_POND_FISH_STATE, NONE, DEACTIVE, APPEAR, RUN, RUN_AROUND, BITE, SHAKE, RESIST, NOT_RESIST, DISAPPEAR, CATCHED)

// The fish that comes to a rod at the pond. It swims up and circles the cork by itself. Others make it bite, which ends
// in SHAKE, and then begin the fight with NOT_RESIST; from there on it rests and resists by turns until it is caught or
// leaves. Once it is caught, whoever is its parent carries it.
class PondFishObject final : public FishAtCork {
public:
    Vec3 spawnPoint; // on the water, where it comes into view

    E_POND_FISH_STATE GetCurrentPondFishState() const { return E_POND_FISH_STATE(StateID()); }

    // The splashing of the fish on the line, which goes on from state to state.
    void StartSound(); // does nothing while it sounds
    void StopSound() { Destroy(soundTarget); }

private:
    void OnArrive() override;
    void Swim() override;
    void OnFreeResource() override;

    Ptr<SceneObject> soundTarget;
};

using PondFishState = FishStateOf<PondFishObject>;

class PondFishStateRunAround final : public PondFishState {
public:
    PondFishStateRunAround() : FishStateOf(E_POND_FISH_STATE::RUN_AROUND) {}
    void Enter() override;
    void Update() override;
    void Leave() override { fish->ShowWake(false); }

private:
    float distance = 0; // from the cork
};

// It darts to the cork, and then shakes it; one that has `failed` leaves instead.
class PondFishStateBite final : public PondFishState {
public:
    explicit PondFishStateBite(bool failed) : FishStateOf(E_POND_FISH_STATE::BITE), failed(failed) {}
    void Enter() override;
    void Update() override;
    void Leave() override;

private:
    const bool failed;
};

// The fight begins, or the fish draws breath in it.
class PondFishStateNotResist final : public PondFishState {
public:
    PondFishStateNotResist();
    void Enter() override;
    void Update() override;
    void Leave() override { fish->animSpeed = 1; }

private:
    const float nonResistTime;
};

// It hangs on the rod, or in a hand.
class PondFishStateCatched final : public PondFishState {
public:
    PondFishStateCatched() : FishStateOf(E_POND_FISH_STATE::CATCHED) {}
    void Enter() override;
};

// At its end the FishManager removes the fish.
class PondFishStateDisappear final : public FishStateLeaving {
public:
    PondFishStateDisappear() : FishStateLeaving(E_POND_FISH_STATE::DISAPPEAR, /*dueToLifetime=*/false) {}

private:
    void OnGone() override;
};
