#pragma once
#include "engine/object/enum_type.h"
#include "world/fish/fish_body.h"

NAMED_ENUM(E_FISH_STATE, NONE, DEACTIVE, APPEAR, RUN, RUN_TO_TURN_POINT, RUN_AROUND, BITE, SHAKE, DISAPPEAR, CATCHED)

// One of the fish that come to a rod in the river or the sea. It approaches and circles the cork on its own. The rod
// makes it bite or leave. In SHAKE and CATCHED, it moves with its parent: the cork or a hand.
class FishObject final : public FishAtCork {
public:
    E_FISH_STATE GetCurrentFishState() const { return E_FISH_STATE(StateID()); }

private:
    void EnterFirstState() override;
    void UpdateFish() override;
};

using FishState = FishStateOf<FishObject>;

// The fish darts to the cork and then shakes it. If the bite has `failed`, it leaves instead.
class FishStateBite final : public FishState {
public:
    explicit FishStateBite(bool failed) : FishStateOf(E_FISH_STATE::BITE), failed(failed) {}
    void Enter() override;
    void Update() override;
    void Leave() override { fish->SetWakeVisible(false); }

private:
    const bool failed;
    float distanceToCork = 0; // when the bite starts
};

class FishStateCatched final : public FishState {
public:
    FishStateCatched() : FishStateOf(E_FISH_STATE::CATCHED) {}
    void Enter() override;
};

// Once the fish has faded out, the FishManager removes it.
class FishStateDisappear final : public FishStateLeaving {
public:
    explicit FishStateDisappear(bool dueToLifetime) : FishStateLeaving(E_FISH_STATE::DISAPPEAR, dueToLifetime) {}

private:
    void OnGone() override;
};
