/*
 * Turns payments, purchases and rewards of sale items into requests, and their answers into queued
 * jobs that change the player's data. Each function fills a request and gives Send a handler for
 * success; some chain handlers for other results. The payment is the most involved: its handlers
 * fill one shared record of the goods, which goes to analytics and finally to the caller. The
 * purchase of an offer takes a lock before it sends anything and gives it back through the sent
 * request.
 */
#include "requests/shops/sale_item_requests.h"
#include "core/locale/string_util.h"
#include "foundation/log/log_channels.h"
#include "platform/eventlog/shop_events.h"
#include "protocol/avatar.h"
#include "protocol/event.h"
#include "protocol/mail.h"
#include "protocol/money.h"
#include "protocol/specialty.h"
#include "protocol/table.h"
#include "requests/shops/sale_item_answers.h"
#include "state/lock_storage.h"

namespace NetworkHelper {
using namespace Orvo;

// Sets the flag straight away, not in a queued job. A missing row, or a category other than
// crystals and coins, leaves it as it was.
static void RecordFirstPurchase(int saleItemRef) {
    auto item = Row<Blueprint::SaleItem>(saleItemRef);
    if (!item) return;
    bool isMoney =
        item->Category == Blueprint::SaleItemCategory::Crystal || item->Category == Blueprint::SaleItemCategory::Coin;
    if (isMoney) DataManager::Instance().MyAvatar->SetFirstPurchase(true);
}

// Shows the text after the request's callback has run.
static void TellLater(std::string textKey) {
    // With a single Push, the message would come before jobs that are queued later in the
    // callback. The outer job queues the message when it runs itself, so those go first.
    Push([textKey] { Push(Jobs::ErrorMessage(StringUtil::GetUIString(textKey), nullptr)); });
}

void SendSaleItemPaymentCollect(int saleItemRef, std::string productId, Ref<PaymentInfo> payment,
    Action<SaleItemPaymentResult, Ref<EventLogArgs>> onResponse, bool retry) {
    LCon::LogWarning(
        "[payment] SendSaleItemPaymentCollect SaleItemRef : {0}  paymentId : {1}", saleItemRef, payment->PaymentRef);
    auto req = New<SaleItemPaymentCollectReq>();
    req->SaleItemRef = saleItemRef;
    req->PaymentInfo = payment;
    // Starts empty and is shared: the lambdas copy the pointer, so they must fill this object and
    // not replace it. It stays empty for the results that onFailure handles.
    auto goods = EventLogArgs::New(nullptr, nullptr);
    auto logResult = [=](SaleItemPaymentResult result) {
        LCon::LogWarning(
            "[payment] SendSaleItemPaymentCollect OrderId : {0}  Result : {1}", payment->OrderId, Name(result));
    };
    auto tellAnalysts = [=](auto ack, auto firstPayment, Ref<EventLogArgs> brought) {
        Push([=] {
            Analytics::OnSaleItemPaymentCollect(saleItemRef, productId, ack->Result, payment, firstPayment, brought);
        });
    };

    auto onSuccess = [=](auto ack, auto& jobs) {
        logResult(ack->Result);
        RecordFirstPurchase(saleItemRef);
        // Must come before Applied() is read, whose contents are copied into the shared record for
        // analytics and onResponse.
        AcquireGoods(jobs, *ack);
        *goods = *jobs.Applied();
        jobs.ApplyChanges(ack->PenaltyChangeList, ack->ChanceShopChangeList, ack->GoalItemEventChangeList,
            ack->LevelChanceShopChangeList, ack->PaymentFirstEventChangeList, ack->SpecialItemEventChangeList,
            ack->PeriodItemEventChangeList, ack->FlashItemEventChangeList, ack->LimitedItemEventChangeList);
        tellAnalysts(ack, ack->PaymentFirstEventChangeList, goods);
        AddHeadFrames(ack);
        if (retry) Push(Jobs::ErrorMessage(StringUtil::GetUIString("Alert_PaymentRetrySuccess"), nullptr));
    };
    // This order was handled before, so its goods are only written into the record, and no job
    // here grants them again.
    auto onBroughtBefore = [=](auto ack, auto&) {
        logResult(ack->Result);
        goods->Asset = AssetArgs::New(ack->MoneyChangeList, ack->SiloChangeList, ack->BarnChangeList,
            ack->ClothBagChangeList, ack->FurnitureChangeList, ack->ArtifactChangeList, ack->TicketChangeList);
        goods->NonAsset = NonAssetArgs::New(ack->MailChangeList);
        tellAnalysts(ack, ack->PaymentFirstEventChangeList, goods);
    };
    auto onFailure = [=](auto ack, auto&) {
        logResult(ack->Result);
        // A retry that fails for another reason ends after the log entry, without analytics or a
        // message. If retry is false, VerificationError and other failures alike lead to
        // Alert_PaymentError.
        if (retry && ack->Result != SaleItemPaymentResult::VerificationError) return;
        tellAnalysts(ack, List<Ref<PaymentFirstEventChangeBase>>(), nullptr);
        TellLater(retry ? "Alert_PaymentRetryError" : "Alert_PaymentError");
    };
    // Then comes after the handlers that fill the record, so onResponse can read the goods from
    // it.
    Send<SaleItemPaymentCollectAck>(req, onSuccess)
        .OnResult(SaleItemPaymentResult::DuplicatedOrderId, onBroughtBefore)
        .Otherwise(onFailure)
        ->Then([=](Ref<SaleItemPaymentCollectAck> ack) { Call(onResponse, ack->Result, goods); });
}

bool SendSpecialItemEventBuy(int saleItemRef) {
    auto purchase = LockStorage->Offer;
    // Once the lock is taken, the function must get as far as Unlock below. A return in between
    // would make later calls give false.
    if (!purchase->TryLock()) return false;
    auto req = New<SpecialItemEventBuyReq>();
    req->SaleItemRef = saleItemRef;
    auto onSuccess = [=](auto ack, auto& jobs) {
        AcquireGoods(jobs, *ack);
        jobs.ApplyChanges(ack->SpecialItemEventChangeList, ack->MoneyAchieveEventChangeList);
        jobs.Log(Analytics::OnSpecialItemEventBuy, saleItemRef);
        AddHeadFrames(ack);
    };
    Send<SpecialItemEventBuyAck>(req, onSuccess)->Unlock(purchase);
    return true;
}

Ref<NetMessageContext> SendPeriodItemEventRewardCollect(int saleItemRef, Vec2 from) {
    auto req = New<PeriodItemEventRewardCollectReq>();
    req->SaleItemRef = saleItemRef;
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromScreen(from), ack->MoneyChangeList, ack->TicketChangeList);
        jobs.ApplyChanges(ack->PeriodItemEventChangeList);
        jobs.Log(Analytics::OnPeriodItemEventRewardCollect, saleItemRef);
    };
    return Send<PeriodItemEventRewardCollectAck>(req, onSuccess)
        .Ignore(PeriodItemEventResult::BadReward); // the reward has just been collected
}

// The request carries no fields; eventID goes to analytics alone.
Ref<NetMessageContext> SendFirstEventCollect(Vec2 from, int eventID) {
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->PaymentFirstEventChangeList);
        AcquireGoods(jobs, *ack, from);
        jobs.Log(Analytics::OnPaymentFirstEventRewardCollect, eventID);
    };
    return Send<PaymentFirstEventRewardCollectAck>(New<PaymentFirstEventRewardCollectReq>(), onSuccess)
        .Ignore(PaymentFirstEventResult::AlreadyRewarded); // the gift has just been collected
}
}
