// The states of the UI while the player fishes in the river or the sea.
#pragma once
#include "engine/rx/value.h"
#include "protocol/names.h"
#include "ui/states/manager/ui_state_base.h"

class CharacterBase;
class SlideBar;

// From the moment in which a float is dragged out of its chooser until the fish is landed or lost. The player walks to
// the shore, takes the rod and casts; the character's states do the rest, under a gauge. Leaving it earlier breaks the
// cast off. A fish that the server has granted then waits in the keepnet.
class UIStateFishingFloatThrow final : public UIStateBase {
public:
    explicit UIStateFishingFloatThrow(int32_t fishingFloatRefID)
        : UIStateBase(UIState::FishingFloatThrow), fishingFloatRefID(fishingFloatRefID) {}

    Value<bool> FishingNow;  // the gauge runs
    Value<float> RemainTime; // its seconds

    void TryFishing(Ptr<SceneObject> spot); // offers to buy the float when the player has none
    // The last of three steps from the spot towards the player that is still in the water.
    static Vec3 FindShortMoveToPosition(Vec3 playerPos, Vec3 fishingSpot);

    void Enter() override;
    void Update() override;
    void Leave() override;

private:
    void SetUpGauge();
    void DoFishing(Ptr<SceneObject> spot);
    void TurnToSpot();
    void AskForFish();
    void Cast(Blueprint::FishHabitat habitat);
    void BreakOff();

    const int32_t fishingFloatRefID;
    Ptr<CharacterBase> player;
    Vec3 spotPosition;
    Ptr<SceneObject> spotEffect;
    bool hasCast = false;

    Ptr<SlideBar> gaugeSlider;
    float fishingTime = 0, totalProgressTime = 0;
};

// Shows a fish of the keepnet, and what can be done with it.
class UIStateFishingResult final : public UIStateBase {
public:
    // isFinishNet: the player has opened the keepnet, rather than just caught the fish. No fish: the net is empty.
    UIStateFishingResult(Ref<Orvo::FishKeepnet> fish, bool isFinishNet);
    ~UIStateFishingResult() override;
    static Ref<UIStateFishingResult> OfKeepnet(bool isFinishNet); // with the fish that waits there

    void Enter() override;
    void Update() override;
    void Leave() override;
    bool HasCameraStateControl() const override { return true; }

private:
    const Ref<Orvo::FishKeepnet> fish;
    const bool isFinishNet;
};
