// Requests at the stalls at the road: the player's own, those of other players, and that of the town of the NPCs.
#pragma once
#include "engine/math/vec2.h"
#include "engine/object/fn.h"
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
// ---- the owner offers goods for coins, or to a visitor for other goods
struct TradeOffer {
    int64_t traderId; // to whom
    std::string traderNickname;
    int itemRef, itemCount; // what he is to give
};
Ref<NetMessageContext> SendRoadShopItemSell(
    int slotNo, int stuffRef, int price, int count, Orvo::RoadShopItemAdvertState advertState);
void SendRoadShopItemSellTrade(int slotNo, int stuffRef, int count, TradeOffer offer);

// He takes them back, or collects what they have brought, which flies from `from`, a point of the UI.
void SendRoadShopItemRemove(Ref<Orvo::RoadShopItem> offer, Action<> onUnderflowCrystal);
void SendRoadShopItemTradeRemove(Ref<Orvo::RoadShopItem> offer, Action<> onUnderflowCrystal);
Ref<NetMessageContext> SendRoadShopItemIncomeCollect(Ref<Orvo::RoadShopItem> sold, Vec2 from);
Ref<NetMessageContext> SendRoadShopItemTradeCollect(Ref<Orvo::RoadShopItem> traded, Vec2 from);

// ---- a visitor buys them. stuffType: the store that may be too full for them.
struct Purchase {
    int slotNo;
    Vec2 from = {};
    Blueprint::StuffType stuffType = {};
    Action<> onLackOfMoney; // of what he has to pay with; may be absent
};
Ref<NetMessageContext> SendRoadShopItemBuy(Purchase purchase);
Ref<NetMessageContext> SendRoadShopItemTradeBuy(Purchase purchase);
Ref<NetMessageContext> SendNpcRoadShopItemBuy(Purchase purchase);

// ---- adverts, and the paper in which they stand
Ref<NetMessageContext> SendRoadShopItemAdvert(int slotNo);
Ref<NetMessageContext> SendRoadShopAdvertCoolTimeSkip();
Ref<NetMessageContext> SendRoadShopAdvertPaper();
Ref<NetMessageContext> SendRoadShopAdvertPaperNow(int costCrystal); // a new one before its time

// ---- the stall itself
void SendRoadShopNoticeModify(std::string notice);
Ref<NetMessageContext> SendRoadShopCapacityIncrease();
}
