// Requests about road shops: the player's own, those of other players, and that of the NPCs' town.
#pragma once
#include "engine/math/vec2.h"
#include "engine/object/fn.h"
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
// ---- selling, for coins or for a visitor's goods
struct TradeOffer {
    int64_t traderId; // the only player who can accept it
    std::string traderNickname;
    int itemRef, itemCount; // what they have to give
};
Ref<NetMessageContext> SendRoadShopItemSell(
    int slotNo, int stuffRef, int price, int count, Orvo::RoadShopItemAdvertState advertState);
Ref<NetMessageContext> SendRoadShopItemSellTrade(int slotNo, int stuffRef, int count, TradeOffer offer);

// The owner takes the goods back, or collects the income, which flies from `from`, a point in the UI.
void SendRoadShopItemRemove(Ref<Orvo::RoadShopItem> offer, Action<> onLackOfCrystals);
void SendRoadShopItemTradeRemove(Ref<Orvo::RoadShopItem> offer, Action<> onLackOfCrystals);
Ref<NetMessageContext> SendRoadShopItemIncomeCollect(Ref<Orvo::RoadShopItem> sold, Vec2 from);
Ref<NetMessageContext> SendRoadShopItemTradeCollect(Ref<Orvo::RoadShopItem> traded, Vec2 from);

// ---- buying
// stuffType: the storage that may be too full for the goods.
struct Purchase {
    int slotNo;
    Vec2 from = {};
    Blueprint::StuffType stuffType = {};
    Action<> onLackOfMoney; // called if the player can't pay; can be empty
};
Ref<NetMessageContext> SendRoadShopItemBuy(Purchase purchase);
Ref<NetMessageContext> SendRoadShopItemTradeBuy(Purchase purchase);
Ref<NetMessageContext> SendNpcRoadShopItemBuy(Purchase purchase);

// ---- adverts, and the newspaper that contains them
Ref<NetMessageContext> SendRoadShopItemAdvert(int slotNo);
Ref<NetMessageContext> SendRoadShopAdvertCoolTimeSkip();
Ref<NetMessageContext> SendRoadShopAdvertPaper();
Ref<NetMessageContext> SendRoadShopAdvertPaperNow(int costCrystal); // gets a new paper early

// ---- the stall itself
void SendRoadShopNoticeModify(std::string notice);
Ref<NetMessageContext> SendRoadShopCapacityIncrease();
}
