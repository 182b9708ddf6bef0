/*
 * Buys tickets, hearts and season goods, sells rose tickets and starts a multi-collect, in each
 * case by sending references and applying the changes that the answer returns. The prices aren't
 * sent or worked out here; what the player pays arrives among those changes. Most goods fly from
 * the centre of the screen, while the season shop and the ticket sale start from the place that
 * the player used.
 */
#include "requests/shops/ticket_purchases.h"
#include "platform/eventlog/production_events.h"
#include "platform/eventlog/shop_events.h"
#include "protocol/craft.h"
#include "protocol/money.h"
#include "protocol/shop.h"
#include "requests/request_helper.h"
#include "ui/framework/screen_messages.h"

namespace NetworkHelper {
using namespace Orvo;

Ref<NetMessageContext> SendTicketShopItemBuy(int itemRef) {
    auto req = New<TicketShopItemBuyReq>();
    req->ItemRef = itemRef;
    auto onSuccess = [](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromCentre(), ack->MoneyChangeList, ack->TicketChangeList);
        jobs.ApplyChanges(ack->MoneyAchieveEventChangeList);
        jobs.Log(Analytics::OnTicketShopItemBuy);
    };
    return Send<TicketShopItemBuyAck>(req, onSuccess);
}

// stuffType isn't sent. It picks the storage for the handler that runs if the goods don't fit.
Ref<NetMessageContext> SendSeasonShopItemBuy(Vec2 from, int slotRef, Blueprint::StuffType stuffType) {
    auto req = New<SeasonShopEventBuyReq>();
    req->SeasonShopEventSlotRef = slotRef;
    auto onSuccess = [from](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromScreen(from), ack->MoneyChangeList, ack->SiloChangeList, ack->BarnChangeList,
            ack->ClothBagChangeList, ack->FurnitureChangeList, ack->TicketChangeList, ack->ArtifactChangeList);
        // ApplyNonAssets returns the job that it has queued, so the start of the mail effect can
        // still be set before the job runs. Mail thus starts from the same point as the other
        // goods.
        jobs.ApplyNonAssets(ack->MailChangeList)->MailFxStartAt = from;
        jobs.ApplyChanges(ack->MoneyAchieveEventChangeList);
        jobs.Log(Analytics::OnSeasonShopEventBuy);
    };
    // A full storage and a full cloth bag are separate results with separate responses. Then
    // refreshes the event shop after a refusal as well as after a purchase.
    return Send<SeasonShopEventBuyAck>(req, onSuccess)
        .OnResult(SeasonShopEventResult::OverflowStuff, StorageFullHandler(stuffType))
        .AlertProhibition(SeasonShopEventResult::OverflowClothBag, "Alert_OverflowClothBag")
        ->Then([] { TellScreen("Event Shop Widget", "UpdateView"); });
}

Ref<NetMessageContext> SendHeartBuy(int heartShopRef) {
    auto req = New<HeartBuyReq>();
    req->HeartShopRef = heartShopRef;
    auto onSuccess = [heartShopRef](auto ack, auto& jobs) {
        // This is the one asset list applied here, so what the purchase gives and what it costs
        // must both be in it.
        jobs.AcquireAssets(FromCentre(), ack->MoneyChangeList);
        jobs.ApplyChanges(ack->MoneyAchieveEventChangeList);
        jobs.Log(Analytics::OnHeartBuy, heartShopRef);
    };
    return Send<HeartBuyAck>(req, onSuccess);
}

Ref<NetMessageContext> SendRoseTicketBuy(int roseTicketShopRef) {
    auto req = New<RoseTicketBuyReq>();
    req->RoseTicketShopRef = roseTicketShopRef;
    auto onSuccess = [](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromCentre(), ack->TicketChangeList, ack->MoneyChangeList);
        jobs.ApplyChanges(ack->MoneyAchieveEventChangeList);
        jobs.Log(Analytics::OnRoseTicketBuy);
    };
    return Send<RoseTicketBuyAck>(req, onSuccess);
}

// The slot stays on the client, as a Ptr that can be tested after its object is gone; the request
// holds just the ticket and the count.
Ref<NetMessageContext> SendRoseTicketSell(int ticketRef, int ticketCount, Ptr<SceneObject> slot) {
    auto req = New<RoseTicketSellReq>();
    req->TicketRef = ticketRef;
    // The count must fit into 16 bits: 32767 is the largest that arrives unchanged.
    req->TicketCount = int16_t(ticketCount);
    // The slot's position is read when the answer arrives, not when the request is sent, so the
    // reward starts from where the slot is by then.
    auto onSuccess = [slot](auto ack, auto& jobs) {
        // The reward flies from the centre if the slot's screen has closed.
        auto origin = slot ? FromScreen({slot->position.x, slot->position.y}) : FromCentre();
        jobs.AcquireAssets(origin, ack->MoneyChangeList, ack->TicketChangeList);
        jobs.Log(Analytics::OnRoseTicketSell);
    };
    return Send<RoseTicketSellAck>(req, onSuccess);
}

Ref<NetMessageContext> SendMultiCollectBuy(int multiCollectRef) {
    auto req = New<MultiCollectBuyReq>();
    req->MultiCollectRef = multiCollectRef;
    return Send<MultiCollectBuyAck>(req, [multiCollectRef](auto ack, auto& jobs) {
        // The ticket change is queued before the change that starts the collecting.
        jobs.ApplyAssets(ack->TicketChangeList);
        jobs.ApplyChanges(ack->MultiCollectChangeList);
        jobs.Log(Analytics::OnMultiCollectBuy, multiCollectRef);
    });
}
}
