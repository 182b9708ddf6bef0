#pragma once
#include "state/orders/order_data.h"
#include "ui/framework/items/t_item_view.h"

class NetMessageContext;
struct QuestRewards;

// What differs between time orders and Willow's, for the slots and screens that both have. The player has one of each kind
// at most; all operations but the first are for the one that he has.
class OrderKind {
public:
    struct Extension {
        TItem price;
        int32_t minutes;
    };

    virtual Ref<OrderData> Current() const = 0; // null: he has none
    virtual QuestRewards Rewards() const = 0;
    virtual TItems PayFor(const Blueprint::Stuff& goods, int count) const = 0; // when a box of them is filled
    virtual Extension NextExtension() const = 0;                               // its price rises from one to the next
    virtual std::string ExtensionText(const std::string& time) const = 0;

    virtual Ref<NetMessageContext> SendSupply(int16_t boxNo) const = 0;
    virtual void SendExtend() const = 0;
    virtual void SendClose() const = 0;
    virtual void TellOfExpiry() const = 0; // when the player has read that, the order is given up
    void OfferReward() const;              // to close its popup is to close the order

protected:
    ~OrderKind() = default;
};

const OrderKind& TimeOrders();
const OrderKind& WillowOrders();
TItem PriceOfNextSwitch(); // of the time order's reward

// For their screens: what the order brings, and the shop of a money that is lacking.
void ShowOrderReward(const QuestRewards& rewards, TItemView& item, TextLabel& fame);
void OpenShopFor(TItem price);
void ShowPriceOn(Ptr<SceneObject> button, TItem price); // a PriceButton, which asks once more before it spends crystals
