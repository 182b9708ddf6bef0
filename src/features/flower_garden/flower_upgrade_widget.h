#pragma once
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/popups/popup_base_type1.h"

class NetMessageContext;

// One upgrade of the garden: its present and its next value, or that it is at its top. Its button rests while the screen
// waits for an answer.
class FlowerUpgradeBar final : public Component {
public:
    void Show(std::string present, std::string next, int price); // at the top, both values are the same

private:
    void Start() override;

    Child<SceneObject> values{"Bar/Child"}, maximum{"Bar/Max"}, done{"Open"};
    Child<TextLabel> leftText{"Bar/Child/LeftText"}, rightText{"Bar/Child/RightText"}, topText{"Bar/Max/Text"};
    Child<PriceView> crystal{"Crystal"};
    Child<TButtonEnabler> enabler{"Crystal"};
};

// Sells more flowers and shorter waits for crystals.
class FlowerUpgradeWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Flower Upgrade Widget";

    void OnClickSlotUpgrade();
    void OnClickTimeUpgrade();

private:
    void OnSetupView() override;
    void OnUpdateView() override;
    void Follow(Ref<NetMessageContext> purchase);

    Child<FlowerUpgradeBar> slotBar{"Child/View/SlotBar"}, timeBar{"Child/View/TimeBar"};
};
