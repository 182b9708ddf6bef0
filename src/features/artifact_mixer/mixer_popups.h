// What follows a mix: the screen of its wait, the screen of its result, and the mark over the machine.
#pragma once
#include "engine/ui/controls.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/framework/popups/popup_base_type1.h"

class ArtifactMixerData;

// The time left, who has helped, and finishing now. It closes when the time is over.
class ArtifactMixerStateWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "ArtifactMixer State Widget";
    void SetMixerData(Ref<ArtifactMixerData> data);
    void ResetLayout();

    void OnClickFinishNow();
    void OnClickHelperSlot(Ptr<SceneObject> slot); // named by its index

protected:
    void OnUpdateView() override { ResetLayout(); }
    bool HasEnded() const override;
    void OnUpdateState() override { UpdateTimer(); }

private:
    void UpdateTimer();

    Child<SlideBar> gauge{"Child/Time"};
    Child<TextLabel> timeLeft{"Child/Time/Rate"};
    Child<PriceView> finishNow{"Child/Crystal"};
    Child<SceneObject> noHelpers{"Child/Helper/Empty"};
    Child<GridLayout> helpers{"Child/Helper/Slots"};
    Ref<ArtifactMixerData> mixerData;
};

// Its button collects the result, and so does the back key.
class ArtifactMixerRewardWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "ArtifactMixer Reward Widget";
    void SetMixerData(Ref<ArtifactMixerData> data);

    void OnClickOk();
    void OnNavigateBack() override { OnClickOk(); }

protected:
    void OnUpdateView() override;

private:
    Child<TItemView> reward{"Child/Reward"};
    Ref<ArtifactMixerData> mixerData;
};

// Hidden indoors, behind a screen, and from the bird's eye.
class ArtifactMixerComplete final : public Component {
public:
    void Update() override;
};
