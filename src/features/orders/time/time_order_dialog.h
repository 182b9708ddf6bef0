// The page of the dialog window on which an NPC offers a time order, and the popup that changes its reward.
#pragma once
#include "engine/ui/element.h"
#include "engine/ui/grid_layout.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/framework/popups/popup_base_type1.h"

class TimeOrderData;

void AskToGiveUpTimeOrder(Ptr<SceneObject> screen); // if the player agrees, the UI returns to its basic state

// Shows an NPC's offer of a time order. Must be on the same object as the DialogWidget.
class TimeOrderDialog final : public Component {
public:
    void SetTimeOrder(Ref<TimeOrderData> order, int16_t boxNo); // ignores orders that aren't on offer; boxNo is unused
    void UpdateTimeOrderReward(); // call this after switching the reward, to show the new one

    // While a request about the order is pending, OnClickAcceptTimeOrder only closes the dialog, and the others do
    // nothing. Once the order has been accepted, OnClickTimeOrderSwitchReward also only closes the dialog.
    void OnClickAcceptTimeOrder();
    void OnClickTimeOrderSwitchReward();
    void OnClickTimeOrderAvandon();

private:
    void SetTimeOrderView();
    void UpdateTimeOrderViewButtons();

    Child<SceneObject> timeOrderView{"Child/Views/TimeOrder"};
    Child<TItemView> reward{"Child/Views/TimeOrder/Reward/Item"};
    Child<TextLabel> fame{"Child/Views/TimeOrder/Reward/Fame/Label"};
    Child<GridLayout> buttons{"Child/Views/TimeOrder/Buttons"};
    Child<SceneObject> switchButton{"Child/Views/TimeOrder/Buttons/1_SwitchReward"};
    Child<SceneObject> giveUpButton{"Child/Views/TimeOrder/Buttons/1_AvandonQuest"};
};

class TimeOrderSwitchRewardWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "TimeOrder Switch Reward Widget";
    void OnClickButton(); // switches the reward, or opens the shop if the player can't afford it
    void OnClickClose() override;

protected:
    void OnSetupView() override;
    void OnUpdateView() override;

private:
    Child<TItemView> rewardItem{"Child/Reward"};
    Child<TextLabel> remainCount{"Child/Remain"};
    Child<PriceView> price{"Child/Switch"};
};
