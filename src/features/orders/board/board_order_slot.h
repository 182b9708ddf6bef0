#pragma once
#include "engine/ui/controls.h"
#include "protocol/names.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/items/t_item_grid.h"

class BoardOrderItemData;
class BoardOrderWidget;

// A slot on the order board's screen. Shows what its order requires and what it pays. While the slot is waiting for a
// new order, it shows the time left. It updates itself when the time or the player's goods change.
class BoardOrderSlot final : public Component {
public:
    void UpdateSlot(Ref<BoardOrderItemData> order);
    void UpdateAdSlot(); // offers a video with a reward instead of an order

    void OnClickDeliver();
    void OnClickSkipWait();
    void OnClickTrash();
    void OnClickPlayAd();
    void OnClickGiveUpAd();

    void Update() override;

private:
    void UpdateTitle();
    void UpdateRemainingTime();
    void UpdateRewardView();
    void UpdateDeliverableSign();
    int32_t GetSpecialOrderCrystals() const;
    Ptr<BoardOrderWidget> Screen() const;

    Ref<BoardOrderItemData> order;
    bool isWaiting = false;    // the slot is shown as waiting for a new order
    int32_t handledSlotNo = 0; // slot number of the order that the button delivers, or whose reward it collects

    Child<SpriteView> border{"Child/Border"}, titleBack{"Child/Title/BG"};
    Child<TextLabel> title{"Child/Title/Label"};
    Child<SceneObject> on{"Child/On"}, off{"Child/Off"}, ad{"Child/Ad"};
    Child<SceneObject> glow{"Child/On/Glow"}, deliverIcon{"Child/On/Deliver/Icon_On"};
    Child<TItemGrid> items{"Child/On/Items"};
    Child<PriceView> coin{"Child/On/Reward/Coin"}, exp{"Child/On/Reward/Exp"};
    Child<TButtonEnabler> deliver{"Child/On/Deliver"};
    Child<TextLabel> deliverLabel{"Child/On/Deliver/Label"};
    Child<TextLabel> waitText{"Child/Off/Desc"}, timeLeft{"Child/Off/RemainedTime/Text"};
    Child<PriceView> rightNow{"Child/Off/RightNow"};
};
