// The UI states while the player is fishing in the river or the sea.
#pragma once
#include "engine/rx/value.h"
#include "protocol/names.h"
#include "ui/states/manager/ui_state_base.h"

class CharacterBase;
class SlideBar;

// Active from the moment the player starts to drag a float until the fish is landed or lost. The player walks to the
// shore, takes the rod and casts. The character's states do the rest, while a gauge shows the time. Leaving the state
// earlier cancels the cast; a fish that the server has already granted then stays in the keepnet.
class UIStateFishingFloatThrow final : public UIStateBase {
public:
    explicit UIStateFishingFloatThrow(int32_t fishingFloatRefID)
        : UIStateBase(UIState::FishingFloatThrow), fishingFloatRefID(fishingFloatRefID) {}

    Value<bool> FishingNow;  // the gauge is running
    Value<float> RemainTime; // seconds left

    void TryFishing(Ptr<SceneObject> spot); // fishes at the spot, or offers the float for sale if the player has none
    // Returns the farthest point towards the player that is still in the water, at most 4.5 units from the spot.
    static Vec3 FindShortMoveToPosition(Vec3 playerPos, Vec3 fishingSpot);

    void Enter() override;
    void Update() override;
    void Leave() override;

private:
    void SetUpGauge();
    void DoFishing(Ptr<SceneObject> spot);
    void TurnAndRequestFish();
    void RequestFish();
    void Cast(Blueprint::FishHabitat habitat);
    void CancelCast();

    const int32_t fishingFloatRefID;
    Ptr<CharacterBase> player;
    Vec3 spotPosition;
    Ptr<SceneObject> spotEffect;
    bool hasCast = false;

    Ptr<SlideBar> gaugeSlider;
    float fishingTime = 0, totalProgressTime = 0;
};

// Shows the fish in the keepnet, and what the player can do with it.
class UIStateFishingResult final : public UIStateBase {
public:
    // isFinishNet: the screen has the title of the keepnet. Otherwise, it has the title of a catch, and nothing covers
    // the player's character. fish: null if the net is empty.
    UIStateFishingResult(Ref<Orvo::FishKeepnet> fish, bool isFinishNet);
    ~UIStateFishingResult() override;
    static Ref<UIStateFishingResult> OfKeepnet(bool isFinishNet);

    void Enter() override;
    void Update() override;
    void Leave() override;
    bool HasCameraStateControl() const override { return true; }

private:
    const Ref<Orvo::FishKeepnet> fish;
    const bool isFinishNet;
};
