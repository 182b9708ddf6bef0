#pragma once
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/popups/popup_base_type1.h"

class NetMessageContext;

// One upgrade of the garden, with the current and the next value, or a note that this is the maximum. Its button is
// disabled while the screen is waiting for a response.
class FlowerUpgradeBar final : public Component {
public:
    void Show(std::string present, std::string next, int price); // equal values mean that this is the maximum

private:
    void Start() override;

    Child<SceneObject> values{"Bar/Child"}, maximum{"Bar/Max"}, done{"Open"};
    Child<TextLabel> leftText{"Bar/Child/LeftText"}, rightText{"Bar/Child/RightText"}, topText{"Bar/Max/Text"};
    Child<PriceView> crystal{"Crystal"};
    Child<TButtonEnabler> enabler{"Crystal"};
};

// Sells upgrades for crystals: room for more flowers, and shorter growing times.
class FlowerUpgradeWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Flower Upgrade Widget";

    void OnClickSlotUpgrade();
    void OnClickTimeUpgrade();

private:
    void OnSetupView() override;
    void OnUpdateView() override;
    void HandleResponseTo(Ref<NetMessageContext> purchase);

    Child<FlowerUpgradeBar> slotBar{"Child/View/SlotBar"}, timeBar{"Child/View/TimeBar"};
};
