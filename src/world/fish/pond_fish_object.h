#pragma once
#include "engine/object/enum_type.h"
#include "world/fish/fish_body.h"

NAMED_ENUM(
    E_POND_FISH_STATE, NONE, DEACTIVE, APPEAR, RUN, RUN_AROUND, BITE, SHAKE, RESIST, NOT_RESIST, DISAPPEAR, CATCHED)

// The fish that comes to a rod at the pond. It approaches and circles the cork on its own. UIStatePondFishing makes it
// bite, which ends in SHAKE, and starts the fight with NOT_RESIST. From then on, the fish alternately resists and rests
// until it is caught or leaves. Once it is caught, it moves with its parent.
class PondFishObject final : public FishAtCork {
public:
    Vec3 spawnPoint; // on the water's surface; the fish appears below it

    E_POND_FISH_STATE GetCurrentPondFishState() const { return E_POND_FISH_STATE(StateID()); }

    // The sound of the fish splashing on the line. It continues when the state changes.
    void StartSplashSound(); // does nothing if it is already playing
    void StopSplashSound() { Destroy(soundTarget); }

private:
    void EnterFirstState() override;
    void UpdateFish() override;
    void OnFreeResource() override;

    Ptr<SceneObject> soundTarget;
};

using PondFishState = FishStateOf<PondFishObject>;

class PondFishStateRunAround final : public PondFishState {
public:
    PondFishStateRunAround() : FishStateOf(E_POND_FISH_STATE::RUN_AROUND) {}
    void Enter() override;
    void Update() override;
    void Leave() override { fish->SetWakeVisible(false); }

private:
    float distance = 0; // the fish's distance from the cork
};

// The fish darts to the cork and then shakes it. If the bite has `failed`, it leaves instead.
class PondFishStateBite final : public PondFishState {
public:
    explicit PondFishStateBite(bool failed) : FishStateOf(E_POND_FISH_STATE::BITE), failed(failed) {}
    void Enter() override;
    void Update() override;
    void Leave() override;

private:
    const bool failed;
};

// The fish is on the line but doesn't resist: the fight has just begun, or the fish is resting.
class PondFishStateNotResist final : public PondFishState {
public:
    PondFishStateNotResist();
    void Enter() override;
    void Update() override;
    void Leave() override { fish->animSpeed = 1; }

private:
    const float nonResistTime;
};

// The fish hangs on the rod or is in a character's hand.
class PondFishStateCatched final : public PondFishState {
public:
    PondFishStateCatched() : FishStateOf(E_POND_FISH_STATE::CATCHED) {}
    void Enter() override;
};

// Once the fish has faded out, the FishManager removes it.
class PondFishStateDisappear final : public FishStateLeaving {
public:
    PondFishStateDisappear() : FishStateLeaving(E_POND_FISH_STATE::DISAPPEAR, /*dueToLifetime=*/false) {}

private:
    void OnGone() override;
};
