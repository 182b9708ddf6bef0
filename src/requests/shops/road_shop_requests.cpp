/*
 * Sends what owners and customers do at a road shop: offering, taking back, collecting, buying,
 * advertising, and changing the notice or the capacity. A request about a slot starts in
 * NewRequestFor, and Send pairs it with a handler that passes the lists of the ack to `jobs` and,
 * in most cases, logs an event. Expected refusals are attached to the message context, as an
 * alert, a handler for full storage or an action of the caller. Sales and trades have separate
 * requests, so the caller must know which kind of offer a slot holds.
 */
#include "requests/shops/road_shop_requests.h"
#include "core/locale/string_util.h"
#include "jobs/shops/road_shop_jobs.h"
#include "platform/eventlog/change_events.h"
#include "platform/eventlog/shop_events.h"
#include "protocol/factory.h"
#include "protocol/road_shop.h"
#include "protocol/table.h"
#include "requests/request_helper.h"
#include "state/data_manager.h"
#include "state/town/resident_data.h"
#include "state/town/town_data.h"
#include "ui/framework/widget_manager.h"

namespace NetworkHelper {
using namespace Orvo;

// Works for request types with a SlotNo. The field has 16 bits, so the slot number must lie
// between -32768 and 32767.
template<class Req> static Ref<Req> NewRequestFor(int slotNo) {
    auto req = New<Req>();
    req->SlotNo = int16_t(slotNo);
    return req;
}

// Finds out which storage the goods belong to. The lookup happens while the request is being sent,
// whatever the answer will be. A ref without a row still gives a handler, for the type Undefined,
// so callers needn't check it.
static Action<> StorageFullHandlerFor(int32_t stuffRef) {
    auto goods = Row<Blueprint::Stuff>(stuffRef);
    return StorageFullHandler(goods ? goods->Type : Blueprint::StuffType::Undefined);
}

// ---- the owner's offers

Ref<NetMessageContext> SendRoadShopItemSell(
    int slotNo, int stuffRef, int price, int count, RoadShopItemAdvertState advertState) {
    auto req = NewRequestFor<RoadShopItemSellReq>(slotNo);
    req->StuffItemRef = stuffRef;
    req->Price = price;
    // The count is narrowed to 16 bits, unlike the price. A count of 70000 would be sent as 4464,
    // so callers must stay below 32768.
    req->Count = int16_t(count);
    req->AdvertState = advertState;
    auto onSuccess = [=](auto ack, auto& jobs) {
        // The time of the next possible advert is a single value outside the change lists, so it
        // needs its own job.
        Push(Jobs::ApplyMyRoadShopCanAdAt(ack->CanAdvertAt));
        jobs.ApplyChanges(ack->RoadShopChangeList, ack->BingoChangeList);
        // These lists describe goods leaving storage. They are applied without a starting point,
        // whereas goods that come back go through AcquireAssets, which is given one.
        jobs.ApplyAssets(ack->SiloChangeList, ack->BarnChangeList);
        jobs.ApplyNonAssets(ack->MainQuestChangeList, ack->DailyMissionChangeList, ack->TermQuestChangeList);
        jobs.Log(Analytics::OnRoadShopItemSell, price, slotNo);
    };
    return Send<RoadShopItemSellAck>(req, onSuccess);
}

Ref<NetMessageContext> SendRoadShopItemSellTrade(int slotNo, int stuffRef, int count, TradeOffer offer) {
    auto req = NewRequestFor<RoadShopItemTradeSellReq>(slotNo);
    // StuffItemRef and Count are what the owner gives, the Trade fields what the trader gives in
    // return. Offering 3 pieces for 2 of the trader's sets Count to 3 and TradeItemCount to 2.
    req->StuffItemRef = stuffRef;
    req->Count = int16_t(count);
    req->TraderId = offer.traderId;
    req->TradeItemRef = offer.itemRef;
    req->TradeItemCount = int16_t(offer.itemCount);
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->SiloChangeList, ack->BarnChangeList);
        jobs.ApplyNonAssets(ack->MainQuestChangeList, ack->TermQuestChangeList);
        jobs.ApplyChanges(ack->RoadShopChangeList, ack->BingoChangeList);
        // The job copies the nickname alone, since it runs after this handler has ended and needs
        // nothing else from the offer.
        Push([name = offer.traderNickname] {
            WidgetManager::Instance().AlertWithString(
                AlertMessageType::Info, StringUtil::GetUIString("Trade_RegistSuccess", name));
        });
        jobs.Log(Analytics::OnRoadShopItemTradeSell, offer.traderId, offer.itemRef, offer.itemCount, slotNo);
    };
    // The offer is meant for one visitor, who may be gone by the time the server checks it. The
    // owner then gets an alert that says so.
    return Send<RoadShopItemTradeSellAck>(req, onSuccess)
        .AlertProhibition(RoadShopResult::BadTraderId, "RoadShop_Alert_LeaveVisitor");
}

void SendRoadShopItemRemove(Ref<RoadShopItem> offer, Action<> onLackOfCrystals) {
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->RoadShopChangeList, ack->MoneyAchieveEventChangeList);
        // The money list is there because taking goods back can cost crystals, as the refusal
        // UnderflowCrystal below shows. The goods themselves return to the silo or the barn.
        jobs.AcquireAssets(FromCentre(), ack->MoneyChangeList, ack->SiloChangeList, ack->BarnChangeList);
        jobs.Log(Analytics::OnRoadShopItemRemove, offer->SlotNo);
    };
    // The full storage is worked out from StuffRef, because the owner's own goods are what has to
    // fit in again.
    Send<RoadShopItemRemoveAck>(NewRequestFor<RoadShopItemRemoveReq>(offer->SlotNo), onSuccess)
        .AlertProhibition(RoadShopResult::AlreadySoldOut, "RoadShop_Alert_SoldOut")
        .AlertInfo(RoadShopResult::BadSlotNo, "Alert_GoneMeanwhile") // the player has already taken it back
        .OnResult(RoadShopResult::OverflowStorage, StorageFullHandlerFor(offer->StuffRef))
        .OnResult(RoadShopResult::UnderflowCrystal, onLackOfCrystals);
}

// The counterpart of SendRoadShopItemRemove for offers made with SendRoadShopItemSellTrade. Its
// refusals are handled in the same way, so a change to one list of results probably belongs in the
// other too.
void SendRoadShopItemTradeRemove(Ref<RoadShopItem> offer, Action<> onLackOfCrystals) {
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->RoadShopChangeList);
        jobs.AcquireAssets(FromCentre(), ack->SiloChangeList, ack->BarnChangeList);
        jobs.Log(Analytics::OnRoadShopItemTradeRemove, offer->SlotNo);
    };
    Send<RoadShopItemTradeRemoveAck>(NewRequestFor<RoadShopItemTradeRemoveReq>(offer->SlotNo), onSuccess)
        .AlertProhibition(RoadShopResult::AlreadySoldOut, "RoadShop_Alert_SoldOut")
        .AlertInfo(RoadShopResult::BadSlotNo, "Alert_GoneMeanwhile")
        .OnResult(RoadShopResult::OverflowStorage, StorageFullHandlerFor(offer->StuffRef))
        .OnResult(RoadShopResult::UnderflowCrystal, onLackOfCrystals);
}

Ref<NetMessageContext> SendRoadShopItemIncomeCollect(Ref<RoadShopItem> sold, Vec2 from) {
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->RoadShopChangeList, ack->AchievementChangeList);
        jobs.AcquireAssets(FromScreen(from), ack->MoneyChangeList, ack->SiloChangeList, ack->BarnChangeList);
        // The details of the sale come from `sold`, not from the ack. They are read when the
        // answer arrives, so the object must still describe the finished sale then.
        jobs.Log(Analytics::OnRoadShopItemIncomeCollect, sold->StuffRef, sold->Count, sold->Price, sold->SlotNo,
            sold->BuyerId());
    };
    return Send<RoadShopItemIncomeCollectAck>(NewRequestFor<RoadShopItemIncomeCollectReq>(sold->SlotNo), onSuccess);
}

Ref<NetMessageContext> SendRoadShopItemTradeCollect(Ref<RoadShopItem> traded, Vec2 from) {
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->RoadShopChangeList);
        jobs.AcquireAssets(FromScreen(from), ack->SiloChangeList, ack->BarnChangeList);
        jobs.ApplyNonAssets(ack->DailyMissionChangeList);
        jobs.Log(Analytics::OnRoadShopItemTradeCollect, traded->SlotNo, traded->TraderId());
    };
    // Here the goods received need room, not those given away, hence TradeItemRef and not
    // StuffRef. If 3 of item 10 went for 2 of item 20, item 20 decides which storage is reported
    // as full.
    return Send<RoadShopItemTradeCollectAck>(NewRequestFor<RoadShopItemTradeCollectReq>(traded->SlotNo), onSuccess)
        .OnResult(RoadShopResult::OverflowStorage, StorageFullHandlerFor(traded->TradeItemRef));
}

// ---- buying

Ref<NetMessageContext> SendRoadShopItemBuy(Purchase purchase) {
    // The owner's id is read now because the player may be in another town when the answer
    // arrives, and Resident would then be someone else. Resident must be set when this is called.
    // The id serves the log; the request itself is given just the slot.
    auto onSuccess = [from = purchase.from, owner = DataManager::Instance().Resident->ID](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->BingoChangeList, ack->RoadShopChangeList);
        jobs.AcquireAssets(FromScreen(from), ack->MoneyChangeList, ack->SiloChangeList, ack->BarnChangeList);
        jobs.ApplyNonAssets(ack->MainQuestChangeList, ack->DailyMissionChangeList);
        jobs.Log(Analytics::OnRoadShopItemBuy, owner);
    };
    // The caller supplies the type of the goods, so no table lookup is needed for the two overflow
    // results, which share a handler. Lack of crystals and lack of coins also share one action,
    // which takes no arguments and so isn't told which currency was short.
    return Send<RoadShopItemBuyAck>(NewRequestFor<RoadShopItemBuyReq>(purchase.slotNo), onSuccess)
        .AlertInfo(RoadShopResult::BadSlotNo, "Alert_GoneMeanwhile")       // its owner has taken it back
        .AlertInfo(RoadShopResult::AlreadySoldOut, "Alert_AlreadySoldOut") // keeps the shop open for other goods
        .OnResult(RoadShopResult::OverflowStuff, StorageFullHandler(purchase.stuffType))
        .OnResult(RoadShopResult::OverflowStorage, StorageFullHandler(purchase.stuffType))
        .OnResult(RoadShopResult::UnderflowCrystal, purchase.onLackOfMoney)
        .OnResult(RoadShopResult::UnderflowCoin, purchase.onLackOfMoney);
}

// Buys by giving the goods that the owner asked for. There is thus no money list to apply and no
// case for a lack of coins. The owner's id is captured at sending, as in SendRoadShopItemBuy.
Ref<NetMessageContext> SendRoadShopItemTradeBuy(Purchase purchase) {
    auto onSuccess = [from = purchase.from, owner = DataManager::Instance().Resident->ID](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->BingoChangeList, ack->RoadShopChangeList);
        jobs.AcquireAssets(FromScreen(from), ack->SiloChangeList, ack->BarnChangeList);
        jobs.ApplyNonAssets(ack->MainQuestChangeList, ack->DailyMissionChangeList);
        jobs.Log(Analytics::OnRoadShopItemTradeBuy, owner);
    };
    return Send<RoadShopItemTradeBuyAck>(NewRequestFor<RoadShopItemTradeBuyReq>(purchase.slotNo), onSuccess)
        .AlertInfo(RoadShopResult::BadSlotNo, "Alert_GoneMeanwhile")      // its owner has taken it back
        .AlertInfo(RoadShopResult::AlreadySoldOut, "Alert_GoneMeanwhile") // the trade has just been made or withdrawn
        .OnResult(RoadShopResult::OverflowStuff, StorageFullHandler(purchase.stuffType))
        .OnResult(RoadShopResult::OverflowStorage, StorageFullHandler(purchase.stuffType))
        .OnResult(RoadShopResult::UnderflowCrystal, purchase.onLackOfMoney);
}

// The NPCs' shop answers with its own result type, so the cases of the players' shops can't be
// reused here. It can also hand out tickets, clothes, furniture, artifacts and specialties, which
// explains the longer list of assets and the alert about the clothes bag. With no player as the
// owner, the event records the slot.
Ref<NetMessageContext> SendNpcRoadShopItemBuy(Purchase purchase) {
    auto onSuccess = [from = purchase.from, slotNo = purchase.slotNo](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->BingoChangeList, ack->NpcTownRoadShopChangeList, ack->MoneyAchieveEventChangeList);
        jobs.AcquireAssets(FromScreen(from), ack->MoneyChangeList, ack->SiloChangeList, ack->BarnChangeList,
            ack->TicketChangeList, ack->ClothBagChangeList, ack->FurnitureChangeList, ack->ArtifactChangeList,
            ack->SpecialtyChangeList);
        jobs.Log(Analytics::OnNpcTownRoadShopItemBuy, slotNo);
    };
    return Send<NpcTownRoadShopItemBuyAck>(NewRequestFor<NpcTownRoadShopItemBuyReq>(purchase.slotNo), onSuccess)
        .OnResult(NpcTownRoadShopResult::OverflowStuff, StorageFullHandler(purchase.stuffType))
        .AlertProhibition(NpcTownRoadShopResult::OverflowClothBag, "Alert_OverflowClothBag")
        .OnResult(NpcTownRoadShopResult::UnderflowMoney, purchase.onLackOfMoney);
}

// ---- adverts

Ref<NetMessageContext> SendRoadShopItemAdvert(int slotNo) {
    // The answer is applied by two dedicated jobs, so `jobs` stays unused. The slot comes from the
    // request: after advertising slot 3, the first job stores when the next advert is possible and
    // the second sets the advert state of slot 3.
    auto onSuccess = [=](auto ack, auto&) {
        Push(Jobs::ApplyMyRoadShopCanAdAt(ack->CanAdvertAt));
        Push(Jobs::ApplyMyRoadShopAdState(slotNo, ack->AdvertState));
    };
    return Send<RoadShopItemAdvertAck>(NewRequestFor<RoadShopItemAdvertReq>(slotNo), onSuccess)
        .AlertProhibition(RoadShopResult::AlreadySoldOut, "RoadShop_Alert_SoldOut")
        .AlertInfo(RoadShopResult::BadSlotNo, "Alert_GoneMeanwhile");
}

Ref<NetMessageContext> SendRoadShopAdvertCoolTimeSkip() {
    auto onSuccess = [](auto ack, auto& jobs) {
        // The new time is taken from the ack and not worked out here, so the client follows the
        // server's clock for the next advert.
        Push(Jobs::ApplyMyRoadShopCanAdAt(ack->CanAdvertAt));
        jobs.ApplyChanges(ack->MoneyChangeList, ack->MoneyAchieveEventChangeList);
        Push([ack] { Analytics::OnMoneyChanged(EventSources::RoadShopAdvertCoolTimeSkip, ack->MoneyChangeList); });
    };
    return Send<RoadShopAdvertCoolTimeSkipAck>(New<RoadShopAdvertCoolTimeSkipReq>(), onSuccess);
}

Ref<NetMessageContext> SendRoadShopAdvertPaper() {
    // The ack may come without a paper. Nothing is queued then, and the adverts already stored
    // stay as they are.
    auto onSuccess = [](auto ack, auto&) { PushIf(ack->AdvertPaper, Jobs::ApplyRoadShopAdItems(ack->AdvertPaper)); };
    return Send<RoadShopAdvertPaperAck>(New<RoadShopAdvertPaperReq>(), onSuccess);
}

Ref<NetMessageContext> SendRoadShopAdvertPaperNow(int costCrystal) {
    auto req = New<RoadShopAdvertPaperNowReq>();
    req->CostCrystal = costCrystal;
    auto onSuccess = [](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->MoneyAchieveEventChangeList);
        jobs.ApplyAssets(ack->MoneyChangeList);
        // Only the paper is conditional: the money changes above are applied and logged even if
        // the ack contains none.
        PushIf(ack->AdvertPaper, Jobs::ApplyRoadShopAdItems(ack->AdvertPaper));
        Push([ack] { Analytics::OnMoneyChanged(EventSources::RoadShopAdvertPaperNow, ack->MoneyChangeList); });
    };
    return Send<RoadShopAdvertPaperNowAck>(req, onSuccess);
}

// ---- the stall itself

void SendRoadShopNoticeModify(std::string notice) {
    auto req = New<RoadShopNoticeModifyReq>();
    req->Notice = notice;
    // The handler keeps its own copy of the text for the log. What the stall shows comes from the
    // RoadShopChangeList, so a refused notice changes nothing locally.
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->RoadShopChangeList);
        jobs.Log(Analytics::OnRoadShopNoticeModify, notice);
    };
    Send<RoadShopNoticeModifyAck>(req, onSuccess).AlertProhibition(RoadShopResult::BadNotice, "Alert_Filter_Words");
}

static void LogCapacity(Ref<RoadShopCapacityIncreaseAck> ack) {
    // The capacity is read from the town's data, not from the ack, so the changes must have been
    // applied before this runs. If the town has no stall, no event is logged.
    if (auto stall = DataManager::Instance().Town->RoadShop)
        Analytics::OnRoadShopCapacityIncrease(stall->Capacity, ack->MoneyChangeList);
}

Ref<NetMessageContext> SendRoadShopCapacityIncrease() {
    auto onSuccess = [](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->RoadShopChangeList, ack->MoneyChangeList, ack->MoneyAchieveEventChangeList);
        // Queued after the changes so that LogCapacity sees the new value. If the stall grows from
        // 6 to 7 places, the event should say 7; a direct call at this point could still read 6.
        Push([ack] { LogCapacity(ack); });
    };
    return Send<RoadShopCapacityIncreaseAck>(New<RoadShopCapacityIncreaseReq>(), onSuccess);
}
}
