#pragma once
#include "state/orders/order_data.h"
#include "ui/framework/items/t_item_view.h"

class NetMessageContext;
struct QuestRewards;

// The differences between time orders and Willow's orders, for the slots and screens that both kinds share. The player
// has at most one order of each kind. Check that Current doesn't return null before you call the other functions.
class OrderKind {
public:
    struct Extension {
        TItem price;
        int32_t minutes;
    };

    virtual Ref<OrderData> Current() const = 0; // null: the player has no such order
    virtual QuestRewards Rewards() const = 0;
    virtual TItems EarningsFor(const Blueprint::Stuff& goods, int count) const = 0; // what a box with these goods pays
    virtual Extension NextExtension() const = 0; // each extension costs more than the last
    virtual std::string ExtensionText(const std::string& time) const = 0;

    virtual Ref<NetMessageContext> SendSupply(int16_t boxNo) const = 0;
    virtual void SendExtend() const = 0;
    virtual void SendClose() const = 0;
    virtual void GiveUpWithMessage() const = 0; // once the player has read the message, the order is given up
    void OfferReward() const; // shows the reward in a popup; when the player closes it, the order is closed

protected:
    ~OrderKind() = default;
};

const OrderKind& TimeOrders();
const OrderKind& WillowOrders();
TItem PriceOfRewardSwitch(); // the price for switching the time order's reward

// Used by the orders' screens. OpenShopFor opens the shop that sells the currency of `price`.
void ShowOrderReward(const QuestRewards& rewards, TItemView& item, TextLabel& fame);
void OpenShopFor(TItem price);
// `button` must be a PriceButton with a TDoubleClickButton, which asks the player before it spends crystals.
void ShowPriceOn(Ptr<SceneObject> button, TItem price);
