// The offer to open a treasure box, and the odds of its possible contents.
#pragma once
#include "protocol/names.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/popups/popup_base_type1.h"

class TreasureBoxData;

class TreasureBoxWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "TreasureBox Widget";
    void SetTreasureBoxInfo(Ref<TreasureBoxData> data) { treasureBoxdata = std::move(data); }

    void OnClickOk();
    void OnClickProbability();

protected:
    void OnUpdateView() override;

private:
    Ref<TreasureBoxData> treasureBoxdata;
    Child<SpriteView> picture{"Child/Picture"};
    Child<TextLabel> message{"Child/Message"};
    Child<SceneObject> okay{"Child/Buttons/OK"}, watch{"Child/Buttons/Watch"}, crystal{"Child/Buttons/Crystal"};
    Child<PriceView> price{"Child/Buttons/Crystal"};
};

class TreasureProbabilityWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "TreasureProbabilityWidget";
    Blueprint::TreasureBoxType treasureBoxType = {};

protected:
    void OnSetupView() override { UseBackscreen(); }
    void OnUpdateView() override;

private:
    Child<ScrollGrid> list{"DRT/panel"};
};

class TreasureProbabilitySlot final : public Component {
public:
    // Shows the reward and its chance, which is its ratio divided by `sumOfRatio`. That sum includes only the rewards
    // that the player's level allows.
    void Show(const Blueprint::TreasureBoxReward& reward, int sumOfRatio);

private:
    Child<TItemView> item{"bg"};
    Child<TextLabel> ratio{"ratio"}, level{"bg/lock/level"};
    Child<SceneObject> lock{"bg/lock"};
};
