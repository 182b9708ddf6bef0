// Requests at the stalls at the road: the player's own, those of other players, and that of the town of the NPCs.
// `next` runs whatever the result. Every callback may be absent.
#pragma once
#include "engine/math/vec2.h"
#include "engine/object/fn.h"
#include "protocol/names.h"

namespace NetworkHelper {
// ---- the owner offers goods for coins, or to a visitor for other goods
struct TradeOffer {
    int64_t traderId; // to whom
    std::string traderNickname;
    int itemRef, itemCount; // what he is to give
};
void SendRoadShopItemSell(
    int slotNo, int stuffRef, int price, int count, Orvo::RoadShopItemAdvertState advertState, Action<> next);
void SendRoadShopItemSellTrade(int slotNo, int stuffRef, int count, TradeOffer offer, Action<> next);

// He takes them back, or collects what they have brought, which flies from `from`, a point of the UI.
void SendRoadShopItemRemove(Ref<Orvo::RoadShopItem> offer, Action<> onUnderflowCrystal, Action<> next);
void SendRoadShopItemTradeRemove(Ref<Orvo::RoadShopItem> offer, Action<> onUnderflowCrystal, Action<> next);
void SendRoadShopItemIncomeCollect(Ref<Orvo::RoadShopItem> sold, Vec2 from, Action<> next);
void SendRoadShopItemTradeCollect(Ref<Orvo::RoadShopItem> traded, Vec2 from, Action<> next);

// ---- a visitor buys them. stuffType: the store that may be too full for them.
struct Purchase {
    int slotNo;
    Vec2 from = {};
    Blueprint::StuffType stuffType = {};
    Action<> onLackOfMoney; // of what he has to pay with
    Action<> next;
};
void SendRoadShopItemBuy(Purchase purchase);
void SendRoadShopItemTradeBuy(Purchase purchase);
void SendNpcRoadShopItemBuy(Purchase purchase);

// ---- adverts, and the paper in which they stand
void SendRoadShopItemAdvert(int slotNo, Action<> next);
void SendRoadShopAdvertCoolTimeSkip(Action<> onSuccess, Action<> onUnderflowCrystal, Action<> next);
void SendRoadShopAdvertPaper(Action<> next = nullptr);
void SendRoadShopAdvertPaperNow(int costCrystal, Action<> next = nullptr); // a new one before its time

// ---- the stall itself
void SendRoadShopNoticeModify(std::string notice, Action<Orvo::RoadShopResult> next);
void SendRoadShopCapacityIncrease(Action<> onUnderflowCrystal, Action<> next);
}
