#pragma once
#include "engine/object/enum_type.h"
#include "world/fish/fish_body.h"

NAMED_ENUM(E_FISH_STATE, NONE, DEACTIVE, APPEAR, RUN, RUN_TO_TURN_POINT, RUN_AROUND, BITE, SHAKE, DISAPPEAR, CATCHED)

// One of the fish that come to a float in the river or the sea. It swims up and circles the cork by itself; the rod
// makes it bite or leave. While it shakes the cork, and once it is caught, others carry it.
class FishObject final : public FishAtCork {
public:
    E_FISH_STATE GetCurrentFishState() const { return E_FISH_STATE(StateID()); }

private:
    void OnArrive() override;
    void Swim() override;
};

using FishState = FishStateOf<FishObject>;

// It darts to the cork, and then shakes it; one that has `failed` leaves instead.
class FishStateBite final : public FishState {
public:
    explicit FishStateBite(bool failed) : FishStateOf(E_FISH_STATE::BITE), failed(failed) {}
    void Enter() override;
    void Update() override;
    void Leave() override { fish->ShowWake(false); }

private:
    const bool failed;
    float distanceToCork = 0; // at first
};

class FishStateCatched final : public FishState {
public:
    FishStateCatched() : FishStateOf(E_FISH_STATE::CATCHED) {}
    void Enter() override;
};

// At its end the FishManager removes the fish.
class FishStateDisappear final : public FishStateLeaving {
public:
    explicit FishStateDisappear(bool dueToLifetime) : FishStateLeaving(E_FISH_STATE::DISAPPEAR, dueToLifetime) {}

private:
    void OnGone() override;
};
