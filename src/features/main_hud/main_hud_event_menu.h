#pragma once
#include "engine/ui/controls.h"

// The HUD's button for the contest at the town's pond. It is updated every frame.
class MainHUDEventMenu final : public Component {
public:
    NESTED_ENUM(PondFishingViewState, Init, None, Rewardable, Open, Playing, Ranked, Waiting)

    PondFishingViewState GetCurrentPondFishingState() const;
    int GetStartTab() const;            // the tab that the contest's screen opens with
    void PlayPondFishingRecordEffect(); // call this after the player's rank or record changes
    void UpdateNewIcons();
    Ptr<SceneObject> GetPondFishingTarget() const { return button; }

    void OnEnable() override;
    void Update() override { UpdatePondFishingView(GetCurrentPondFishingState()); }

private:
    void UpdatePondFishingView(PondFishingViewState state);
    void SwitchTo(PondFishingViewState state);
    void UpdatePondFishingTime(Ptr<TextLabel> label);
    void UpdatePondFishingMyRecord();

    Child<GridLayout> grid{"LT/V/TGrid"};
    Child<SceneObject> button{"LT/V/TGrid/PondFishing"};
    Child<TextLabel> joinedTime{"LT/V/TGrid/PondFishing/Joined/Time"}, rankedTime{"LT/V/TGrid/PondFishing/Ranked/Time"};
    Child<TextLabel> rank{"LT/V/TGrid/PondFishing/Ranked/Rank"};
    Child<SpriteView> crown{"LT/V/TGrid/PondFishing/Ranked/Icon"};
    PondFishingViewState lastPondFishingState = PondFishingViewState::Init;
    std::optional<int64_t> secondsShown;
};
