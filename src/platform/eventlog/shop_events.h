// Analytics events for purchases and sales.
#pragma once
#include "platform/eventlog/action_log.h"

namespace Analytics {
// ---- the road shop
inline void OnNpcTownRoadShopItemBuy(int32_t slotNo, Ref<AssetArgs> assets) {
    // The slot is the one key added; the rest of the event is what assets carries.
    ActionLog(Source::NpcTownRoadShopItemBuy).Tag(Key::SlotNo, slotNo).OnAssetChanged(assets);
}
// The capacity is logged as passed; no difference from an earlier capacity is worked out here.
inline void OnRoadShopCapacityIncrease(int32_t capacity, MoneyChanges money) {
    ActionLog(Source::RoadShopCapacityIncrease).Tag(Key::Capacity, capacity).OnMoneyChanged(money);
}
inline void OnRoadShopItemBuy(int64_t residentID, Ref<EventLogArgs> args) {
    ActionLog(Source::RoadShopItemBuy).Tag(Key::ResidentID, residentID).OnEventLogArgs(args);
}
// The buyer goes under AvatarID, while OnRoadShopItemBuy logs its ID under ResidentID, so a query
// over both events needs both keys.
inline void OnRoadShopItemIncomeCollect(
    int32_t stuffRef, int32_t count, int32_t /*totalPrice*/, int32_t slotNo, int64_t buyerID, Ref<AssetArgs> assets) {
    ActionLog(Source::RoadShopItemIncomeCollect)
        .Tag(Key::StuffRef, stuffRef)
        .Tag(Key::Count, count)
        .Tag(Key::SlotNo, slotNo)
        .Tag(Key::AvatarID, buyerID)
        .OnAssetChanged(assets);
}
inline void OnRoadShopItemRemove(int32_t slotNo, Ref<AssetArgs> assets) {
    ActionLog(Source::RoadShopItemRemove).Tag(Key::SlotNo, slotNo).OnAssetChanged(assets);
}
// Price and slot are tagged, but the item has no parameter of its own and can be logged through
// args alone.
inline void OnRoadShopItemSell(int32_t totalPrice, int32_t slotNo, Ref<EventLogArgs> args) {
    ActionLog(Source::RoadShopItemSell).Tag(Key::TotalPrice, totalPrice).Tag(Key::SlotNo, slotNo).OnEventLogArgs(args);
}
// ResidentID is recorded here, where OnRoadShopItemBuy tags it.
inline void OnRoadShopItemTradeBuy(int64_t residentID, Ref<EventLogArgs> args) {
    ActionLog(Source::RoadShopItemTradeBuy).Record({{Key::ResidentID, residentID}}).OnEventLogArgs(args);
}
// OnRoadShopItemTradeSell records the same pair of slot and trader, so the two events of a trade
// can be matched.
inline void OnRoadShopItemTradeCollect(int32_t slotNo, int64_t traderID, Ref<AssetArgs> assets) {
    ActionLog(Source::RoadShopItemTradeCollect)
        .Record({{Key::SlotNo, slotNo}, {Key::TraderID, traderID}})
        .OnAssetChanged(assets);
}
inline void OnRoadShopItemTradeRemove(int32_t slotNo, Ref<AssetArgs> assets) {
    ActionLog(Source::RoadShopItemTradeRemove).Tag(Key::SlotNo, slotNo).OnAssetChanged(assets);
}
// The trade item uses the general keys StuffRef and Count: tradeRef 31 with tradeCount 2 gives
// StuffRef 31 and Count 2.
inline void OnRoadShopItemTradeSell(
    int64_t traderID, int32_t tradeRef, int32_t tradeCount, int32_t slotNo, Ref<EventLogArgs> args) {
    ActionLog(Source::RoadShopItemTradeSell)
        .Record({{Key::SlotNo, slotNo}, {Key::TraderID, traderID}, {Key::StuffRef, tradeRef}, {Key::Count, tradeCount}})
        .OnEventLogArgs(args);
}
// The message is logged whole, and an empty one is not skipped.
inline void OnRoadShopNoticeModify(std::string message) {
    ActionLog(Source::RoadShopNoticeModify).Record({{Key::Msg, message}});
}

// ---- the town's shops
inline void OnFurnitureItemBuy(Ref<EventLogArgs> args) { ActionLog(Source::FurnitureItemBuy).OnEventLogArgs(args); }
inline void OnHeartBuy(int32_t heartShopRef, Ref<AssetArgs> assets) {
    ActionLog(Source::HeartBuy).Tag(Key::HeartShopRef, heartShopRef).OnAssetChanged(assets);
}
// Buying and selling rose tickets have the same form. No key is added, so Source tells the
// direction.
inline void OnRoseTicketBuy(Ref<AssetArgs> assets) { ActionLog(Source::RoseTicketBuy).OnAssetChanged(assets); }
inline void OnRoseTicketSell(Ref<AssetArgs> assets) { ActionLog(Source::RoseTicketSell).OnAssetChanged(assets); }
inline void OnSeasonShopEventBuy(Ref<EventLogArgs> args) { ActionLog(Source::SeasonShopEventBuy).OnEventLogArgs(args); }
inline void OnShopItemBuy(int64_t residentID, Ref<EventLogArgs> args) {
    ActionLog(Source::ShopItemBuy).Tag(Key::ResidentID, residentID).OnEventLogArgs(args);
}
// This takes the number of the building, not the shop's table ID. The source file looks that up
// and tags 0 if no shop has the number.
void OnShopItemRewardCollect(int32_t buildingNo, MoneyChanges money);
void OnShopItemUpdateNow(int32_t buildingNo, MoneyChanges money);
// Both references have the same type, so a swapped pair would compile and log the wrong ones; the
// pick comes first, then the shop.
inline void OnThemeShopBuy(int32_t themeShopPickRef, int32_t themeShopRef, Ref<AssetArgs> assets) {
    ActionLog(Source::ThemeShopBuy)
        .Tag(Key::ThemeShopPickRef, themeShopPickRef)
        .Tag(Key::ThemeShopRef, themeShopRef)
        .OnAssetChanged(assets);
}
inline void OnThemeShopExchange(int32_t themeShopExchangeRef, Ref<AssetArgs> assets) {
    ActionLog(Source::ThemeShopExchange).Tag(Key::ThemeShopExchangeRef, themeShopExchangeRef).OnAssetChanged(assets);
}
inline void OnTicketShopItemBuy(Ref<EventLogArgs> args) { ActionLog(Source::TicketShopItemBuy).OnEventLogArgs(args); }

// ---- offers and payments
inline void OnGoalItemEventBuy(int32_t saleItemRef, Ref<EventLogArgs> args) {
    ActionLog(Source::GoalItemEventBuy).Tag(Key::SaleItemRef, saleItemRef).OnEventLogArgs(args);
}
// SaleItemRef is shared with OnGoalItemEventBuy, so a reward can be tied to its purchase, and Step
// tells several rewards apart.
inline void OnGoalItemEventRewardCollect(int32_t saleItemRef, int32_t step, Ref<EventLogArgs> args) {
    ActionLog(Source::GoalItemEventRewardCollect)
        .Tag(Key::SaleItemRef, saleItemRef)
        .Tag(Key::Step, step)
        .OnEventLogArgs(args);
}
// OnGoalItemEventBuy and OnChanceShopBuy also use SaleItemRef, so Source must tell which kind of
// offer was bought.
inline void OnLevelChanceShopBuy(int32_t saleItemRef, Ref<EventLogArgs> args) {
    ActionLog(Source::LevelChanceShopBuy).Tag(Key::SaleItemRef, saleItemRef).OnEventLogArgs(args);
}
// This logs the collection of the reward; the payment itself is marked by FirstPaid in
// OnSaleItemPaymentCollect.
inline void OnPaymentFirstEventRewardCollect(int32_t eventRef, Ref<EventLogArgs> args) {
    ActionLog(Source::PaymentFirstEventRewardCollect).Tag(Key::PaymentFirstEventRef, eventRef).OnEventLogArgs(args);
}
// The Source is PeriodItemEventCollect, without the word Reward, so look for that name when
// tracing the event.
inline void OnPeriodItemEventRewardCollect(int32_t eventRef, Ref<AssetArgs> assets) {
    ActionLog(Source::PeriodItemEventCollect).Tag(Key::PeriodItemEventRef, eventRef).OnAssetChanged(assets);
}
// payment must not be null. paymentFirstChanges serves to decide on FirstPaid and is not itself
// logged.
void OnSaleItemPaymentCollect(int32_t saleItemRef, std::string productID, Orvo::SaleItemPaymentResult result,
    Ref<Orvo::PaymentInfo> payment, List<Ref<Orvo::PaymentFirstEventChangeBase>> paymentFirstChanges,
    Ref<EventLogArgs> args);
// The offer is named by its slot, with no SaleItemRef as in OnLevelChanceShopBuy.
inline void OnSpecialItemEventBuy(int32_t slotNo, Ref<EventLogArgs> args) {
    ActionLog(Source::SpecialItemEventBuy).Tag(Key::SlotNo, slotNo).OnEventLogArgs(args);
}
}
