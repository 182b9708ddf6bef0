#include "requests/shops/ticket_purchases.h"
#include "platform/eventlog/production_events.h"
#include "platform/eventlog/shop_events.h"
#include "protocol/craft.h"
#include "protocol/money.h"
#include "protocol/shop.h"
#include "requests/request_helper.h"
#include "state/data_manager.h"
#include "state/town/prop_manage_data.h"
#include "ui/framework/screen_messages.h"

namespace NetworkHelper {
using namespace Orvo;

static void RefreshCatalogue() {
    if (DataManager::Instance().IsInMyTown()) DataManager::Instance().PropInfo->RefreshDataList();
}

void SendTicketShopItemBuy(int itemRef, Ref<GOAction<>> next) {
    auto req = New<TicketShopItemBuyReq>();
    req->ItemRef = itemRef;
    auto onSuccess = [](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromCentre(), ack->MoneyChangeList, ack->TicketChangeList);
        Push(Action<>(RefreshCatalogue));
        jobs.ApplyChanges(ack->MoneyAchieveEventChangeList);
        jobs.Log(Analytics::OnTicketShopItemBuy);
    };
    Send<TicketShopItemBuyAck>(req, onSuccess).Finally(next);
}

void SendSeasonShopItemBuy(Vec2 from, int slotRef, Blueprint::StuffType stuffType, Action<> next) {
    auto req = New<SeasonShopEventBuyReq>();
    req->SeasonShopEventSlotRef = slotRef;
    auto onSuccess = [from](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromScreen(from), ack->MoneyChangeList, ack->SiloChangeList, ack->BarnChangeList,
            ack->ClothBagChangeList, ack->FurnitureChangeList, ack->TicketChangeList, ack->ArtifactChangeList);
        jobs.ApplyNonAssets(ack->MailChangeList)->MailFxStartAt = from;
        Push(Action<>(RefreshCatalogue));
        jobs.ApplyChanges(ack->MoneyAchieveEventChangeList);
        jobs.Log(Analytics::OnSeasonShopEventBuy);
    };
    Action<> refreshShop = [next] {
        TellScreen("Event Shop Widget", "UpdateView");
        Call(next);
    };
    Send<SeasonShopEventBuyAck>(req, onSuccess)
        .Except(SeasonShopEventResult::OverflowStuff, StorageFull(stuffType))
        .Prohibit(SeasonShopEventResult::OverflowClothBag, "Alert_OverflowClothBag")
        .Finally(refreshShop);
}

void SendHeartBuy(int heartShopRef, Ref<GOAction<>> ackHandler) {
    auto req = New<HeartBuyReq>();
    req->HeartShopRef = heartShopRef;
    auto onSuccess = [heartShopRef](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromCentre(), ack->MoneyChangeList);
        jobs.ApplyChanges(ack->MoneyAchieveEventChangeList);
        jobs.Log(Analytics::OnHeartBuy, heartShopRef);
    };
    Send<HeartBuyAck>(req, onSuccess).Finally(ackHandler);
}

void SendRoseTicketBuy(int roseTicketShopRef, Ref<GOAction<>> ackHandler) {
    auto req = New<RoseTicketBuyReq>();
    req->RoseTicketShopRef = roseTicketShopRef;
    auto onSuccess = [](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromCentre(), ack->TicketChangeList, ack->MoneyChangeList);
        jobs.ApplyChanges(ack->MoneyAchieveEventChangeList);
        jobs.Log(Analytics::OnRoseTicketBuy);
    };
    Send<RoseTicketBuyAck>(req, onSuccess).Finally(ackHandler);
}

Ref<NetMessageContext> SendRoseTicketSell(int ticketRef, int ticketCount, Ptr<SceneObject> slot) {
    auto req = New<RoseTicketSellReq>();
    req->TicketRef = ticketRef;
    req->TicketCount = int16_t(ticketCount);
    auto onSuccess = [slot](auto ack, auto& jobs) {
        auto origin = slot ? FromScreen({slot->position.x, slot->position.y}) : FromCentre(); // its screen may be gone
        jobs.AcquireAssets(origin, ack->MoneyChangeList, ack->TicketChangeList);
        jobs.Log(Analytics::OnRoseTicketSell);
    };
    return Send<RoseTicketSellAck>(req, onSuccess);
}

Ref<NetMessageContext> SendMultiCollectBuy(int multiCollectRef) {
    auto req = New<MultiCollectBuyReq>();
    req->MultiCollectRef = multiCollectRef;
    return Send<MultiCollectBuyAck>(req, [multiCollectRef](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->TicketChangeList);
        jobs.ApplyChanges(ack->MultiCollectChangeList);
        jobs.Log(Analytics::OnMultiCollectBuy, multiCollectRef);
    });
}
}
