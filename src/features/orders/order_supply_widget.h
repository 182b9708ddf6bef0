#pragma once
#include "features/orders/order_kind.h"
#include "ui/framework/effects/state_marks.h"
#include "ui/framework/items/need_view.h"
#include "ui/framework/items/t_item_grid.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/framework/labels/t_timer.h"
#include "ui/framework/labels/t_widget_title.h"
#include "ui/framework/popups/popup_base_type1.h"

class OrderSupplyWidget;

// A box on an order's screen: the goods that it takes, or a stamp if they have been handed over.
class OrderBoxSlot final : public Component {
public:
    void Show(const OrderBox& box);
    int16_t BoxNo() const { return boxNo; }
    void OnClick();

private:
    Child<TItemView> goods{""};
    Child<NeedView> need{""};
    Child<SceneObject> number{"Need"}, enough{"Enough"};
    Child<StateMarks> state{"State"};
    int16_t boxNo = 0;
};

// The boxes of an accepted order. The player fills them one by one, and is paid for each. The last one also brings the
// order's reward. The screen closes when the order's time runs out.
class OrderSupplyWidget : public PopupBaseType1 {
public:
    void UpdateView();
    // While a request about the order is pending, these functions do nothing, except for OnClickTooltip.
    void OnClickBox(int16_t boxNo); // shows which goods the box takes, and what it pays
    void OnClickSupply();           // fills the box; missing goods can be bought first
    void OnClickShortCut();         // shows the player where the goods are made
    void OnClickClose() override;
    void OnClickTooltip();

protected:
    explicit OrderSupplyWidget(const OrderKind& kind) : kind(kind) {}
    void OnUpdateView() override;
    void OnBeginShrink() override;
    bool ShouldClose() const override;
    bool IsBusy() const;

    const OrderKind& kind;

private:
    OrderBox ChosenBox() const;
    void SendSupply(int16_t boxNo);

    Child<SceneObject> boxes{"Child/Actions/Grid"};
    Child<TItemView> reward{"Child/Reward/Item"};
    Child<TextLabel> fame{"Child/Reward/Fame/Value"};
    Child<TTimer> timer{"Child/Timer"};
    Child<TWidgetTitle> title{"Child/Title"};
    Child<TextureView> npcView{"Child/Face"};
    Child<SceneObject> tooltip{"Child/Tooltip"}, tail{"Child/Tooltip/Tail"};
    Child<TextLabel> goodsName{"Child/Tooltip/Item/Label"}, goodsText{"Child/Tooltip/Desc"};
    Child<NeedView> need{"Child/Tooltip/Item/Count"};
    Child<TItemGrid> pay{"Child/Tooltip/Reward"};
    int16_t chosenBox = 0;
};
