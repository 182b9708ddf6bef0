#pragma once
#include "features/orders/order_kind.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/framework/popups/popup_base_type1.h"

// Offers more time for an accepted order whose time has run out. Its filled boxes stay filled.
class OrderExtendWidget : public PopupBaseType1 {
public:
    void OnClickButton(); // buys more time, or opens the shop if the player can't afford it
    void OnClickNo();     // shows a message, and then gives up the order

protected:
    explicit OrderExtendWidget(const OrderKind& kind) : kind(kind) {}
    void OnUpdateView() override;
    bool ShouldClose() const override { return !kind.Current(); }

private:
    const OrderKind& kind;
    Child<TItemView> rewardItem{"Child/Reward"};
    Child<TextLabel> fameCount{"Child/Fame/Value"}, remainCount{"Child/Remain"}, desc{"Child/Desc"};
    Child<PriceView> price{"Child/Extend"};
};

class TimeOrderExtendWidget final : public OrderExtendWidget {
public:
    static constexpr char Id[] = "TimeOrder Extend Widget";
    TimeOrderExtendWidget() : OrderExtendWidget(TimeOrders()) {}
};

class WillowOrderExtendWidget final : public OrderExtendWidget {
public:
    static constexpr char Id[] = "WillowOrder Extend Widget";
    WillowOrderExtendWidget() : OrderExtendWidget(WillowOrders()) {}
};
