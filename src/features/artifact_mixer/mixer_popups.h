// The screens for a running mix and for a finished one, and the mark above the machine.
#pragma once
#include "engine/ui/controls.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/framework/popups/popup_base_type1.h"

class ArtifactMixerData;

// Shows a running mix: the time left and the helpers. A button finishes it immediately for crystals. The screen closes
// once the mix is finished.
class ArtifactMixerStateWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "ArtifactMixer State Widget";
    void SetMixerData(Ref<ArtifactMixerData> data);
    void ResetLayout();

    void OnClickFinishNow();
    void OnClickHelperSlot(Ptr<SceneObject> slot); // the slot's name is its index

protected:
    void OnUpdateView() override { ResetLayout(); }
    bool ShouldClose() const override;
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

// Shows what the mix has produced. The button and the back key both collect it.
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

// The mark above a mixer with a finished mix. Hidden indoors, while a screen is open, in the bird's-eye view, in
// photo mode, and while the camera is close.
class ArtifactMixerComplete final : public Component {
public:
    void Update() override;
};
