/*
 * Implements OrderKind for time orders and for Willow's orders, and adds the helpers for prices,
 * rewards and shops that the order screens share. The two classes hold no order themselves: they
 * look it up in QuestManager when they are called, so one object of each serves for all orders
 * that come and go. Prices and lengths of extensions come from tables with a row for each step,
 * picked by the number of steps that are left.
 */
#include "features/orders/order_kind.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "features/quests/quest_manager.h"
#include "features/quests/quest_popups.h"
#include "net/net_message_context.h"
#include "protocol/factory.h"
#include "protocol/lookup.h"
#include "protocol/order.h"
#include "requests/orders/time_order_requests.h"
#include "requests/orders/willow_order_requests.h"
#include "ui/framework/buttons/t_double_click_button.h"
#include "ui/framework/items/price_view.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/currency_shops.h"
#include "ui/states/screens/messages.h"
#include "ui/states/screens/quest_screens.h"

void OrderKind::OfferReward() const {
    // The supply screen calls this at each update that finds no open box, so the popup may already
    // be showing.
    if (Screens::IsRewardShown(Rewards())) return;
    UIManager::Instance().ChangeToBasicState(); // the order's own screen may still be open
    auto close = [kind = this] {                // an OrderKind is never destroyed
        // Looks the order up again, because it may have changed while the popup was open. Only an
        // unlocked order that is still in the Filled step is closed, which keeps a second request
        // from going out.
        auto order = kind->Current();
        bool isCollected = !order || order->IsLocked() || order->GetStatus().step != OrderStep::Filled;
        if (!isCollected) kind->SendClose();
    };
    Screens::ShowQuestReward(close, Rewards());
}

void ShowOrderReward(const QuestRewards& rewards, TItemView& item, TextLabel& fame) {
    // Equipment is added first, so it is the one shown if there is furniture too. With neither,
    // `item` keeps what it showed, but the fame is still updated.
    auto things = TItems().Add(TItemType::Equipment, rewards.Equipment).Add(TItemType::Furniture, rewards.Furniture);
    if (!things.empty()) item.SetItem(things.front());
    fame.text = ToNumberString(rewards.Fame);
}

void OpenShopFor(TItem price) {
    // Any type other than Coin, such as Crystal, leads to the diamond shop.
    price.type == TItemType::Coin ? Screens::ShowCoinShopWidget() : Screens::ShowDiamondShopWidget();
}

void ShowPriceOn(Ptr<SceneObject> button, TItem price) {
    button->Get<PriceView>()->Set(price);
    const bool spendsCrystals = price.type == TItemType::Crystal;
    // Captures the flag by value, because the button calls this after the function has returned.
    button->Get<TDoubleClickButton>()->shouldConfirmOnClick = [=] { return spendsCrystals; };
}

// Returns the row of the next step if `remaining` steps are left, from a table with one row for each step. The last
// step has the last row.
template<class Step> static Ref<Step> NextStep(int32_t remaining) {
    // The ids must run from 1 without gaps. With rows 1 to 5, 5 steps left gives row 1, 2 left
    // gives row 4, and 1 left gives row 5. `remaining` must be at least 1: 0 would ask for row 6.
    int32_t last = 0;
    for (auto [id, row] : Table<Step>()) last = std::max(last, id);
    return Row<Step>(last - remaining + 1);
}

static TItem PriceOf(int32_t coins, int32_t crystals) {
    // A positive coin price wins, and crystals count only without one: (200, 5) costs 200 coins,
    // and (0, 5) costs 5 crystals.
    return coins > 0 ? TItem::Coins(coins) : TItem::Crystals(crystals);
}

// Needs a time order with at least one switch left, since the row is picked by RemainSwitchCount.
TItem PriceOfRewardSwitch() {
    auto step =
        NextStep<Blueprint::TimeOrderSwitch>(QuestManager::Instance().TimeOrderData->TimeOrder->RemainSwitchCount);
    return PriceOf(step->SwitchCostCoin, step->SwitchCostCrystal);
}

template<class Row> static OrderKind::Extension ExtensionOf(Ref<Row> row) {
    constexpr int32_t secondsPerMinute = 60;
    // ExtendTime is in seconds, and the division drops a partial minute: 5400 and 5430 both give
    // 90.
    return {PriceOf(row->ExtendCostCoin, row->ExtendCostCrystal), row->ExtendTime / secondsPerMinute};
}

static TItems Pay(int32_t coins, int32_t exp) {
    return TItems().Add(TItem::Coins(coins)).Add({TItemType::Exp, 0, exp});
}

namespace {
// Current is the one function here that copes with a missing order. The functions that use Data or
// Record dereference it.
class TimeOrderKind final : public OrderKind {
public:
    Ref<OrderData> Current() const override { return QuestManager::Instance().TimeOrderData; }
    QuestRewards Rewards() const override { return QuestRewards::Of(Data().TimeOrderRef); }
    TItems EarningsFor(const Blueprint::Stuff& goods, int count) const override {
        return Pay(goods.TimeOrderCoin * count, goods.TimeOrderExp * count);
    }
    Extension NextExtension() const override {
        return ExtensionOf(NextStep<Blueprint::TimeOrderExtend>(Record()->RemainExtendCount));
    }
    std::string ExtensionText(const std::string& time) const override {
        return StringUtil::GetUIString("TimeOrder_ExtendDesc", time);
    }
    Ref<NetMessageContext> SendSupply(int16_t boxNo) const override {
        return NetworkHelper::SendTimeOrderSupply(Record()->TimeOrderRef, boxNo);
    }
    void SendExtend() const override { NetworkHelper::SendTimeOrderExtend(Record()->TimeOrderRef); }
    void SendClose() const override { NetworkHelper::SendTimeOrderClose(Record()); }
    void GiveUpWithMessage() const override { Screens::ShowTimeOrderExpireMessage(Record()->TimeOrderRef); }

private:
    // Fetched at each call and not stored, because QuestManager can be given a new order at any
    // time.
    static const TimeOrderData& Data() { return *QuestManager::Instance().TimeOrderData; }
    static Ref<Orvo::TimeOrder> Record() { return Data().TimeOrder; }
};

// Mirrors TimeOrderKind, but with its own rates, extension table, texts and requests, so the same
// goods can pay differently here.
class WillowOrderKind final : public OrderKind {
public:
    Ref<OrderData> Current() const override { return QuestManager::Instance().WillowOrderData; }
    QuestRewards Rewards() const override { return QuestRewards::Of(Data().WillowOrderRef); }
    TItems EarningsFor(const Blueprint::Stuff& goods, int count) const override {
        return Pay(goods.WillowOrderCoin * count, goods.WillowOrderExp * count);
    }
    Extension NextExtension() const override {
        // Counts back from the last row of Willow's own table, which may have another number of
        // steps than the one for time orders.
        return ExtensionOf(NextStep<Blueprint::WillowOrderExtend>(Record()->RemainExtendCount));
    }
    std::string ExtensionText(const std::string& time) const override {
        return StringUtil::GetUIString("WillowOrder_ExtendDesc", time);
    }
    Ref<NetMessageContext> SendSupply(int16_t boxNo) const override {
        return NetworkHelper::SendWillowOrderSupply(Record()->WillowOrderRef, boxNo);
    }
    void SendExtend() const override { NetworkHelper::SendWillowOrderExtend(Record()->WillowOrderRef); }
    void SendClose() const override { NetworkHelper::SendWillowOrderClose(Record()); }
    void GiveUpWithMessage() const override { Screens::ShowWillowOrderExpireMessage(Record()->WillowOrderRef); }

private:
    static const WillowOrderData& Data() { return *QuestManager::Instance().WillowOrderData; }
    static Ref<Orvo::WillowOrder> Record() { return Data().WillowOrder; }
};
}

const OrderKind& TimeOrders() {
    // Created at the first call and kept until the program ends, so widgets can hold a reference
    // to it and OfferReward can capture its address.
    static const TimeOrderKind kind;
    return kind;
}

const OrderKind& WillowOrders() {
    static const WillowOrderKind kind;
    return kind;
}
