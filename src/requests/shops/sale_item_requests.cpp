#include "requests/shops/sale_item_requests.h"
#include "foundation/log/log_channels.h"
#include "jobs/changes/asset_jobs.h"
#include "jobs/changes/non_asset_jobs.h"
#include "protocol/money.h"
#include "requests/request_helper.h"

namespace NetworkHelper {
using namespace Orvo;

// TODO the first purchase, what changes in shops and events, the event log, and the alerts of failures and of retries
void SendSaleItemPaymentCollect(int saleItemRef, std::string /*productId*/, Ref<PaymentInfo> paymentInfo,
    Action<SaleItemPaymentResult, Ref<EventLogArgs>> onAnswer, bool /*retry*/) {
    LCon::LogWarning("[payment] SendSaleItemPaymentCollect SaleItemRef : {0}  paymentId : {1}", saleItemRef,
        paymentInfo->PaymentRef);
    auto req = New<SaleItemPaymentCollectReq>();
    req->SaleItemRef = saleItemRef;
    req->PaymentInfo = paymentInfo;
    SendToTS(req)->Ack<SaleItemPaymentCollectAck>([=](auto ack, auto) {
        LCon::LogWarning("[payment] SendSaleItemPaymentCollect OrderId : {0}  Result : {1}", paymentInfo->OrderId,
            Name(ack->Result));
        auto goods = EventLogArgs::New(nullptr, nullptr);
        if (ack->Result == SaleItemPaymentResult::Success || ack->Result == SaleItemPaymentResult::DuplicatedOrderId) {
            goods->Asset = AssetArgs::New(ack->MoneyChangeList, ack->SiloChangeList, ack->BarnChangeList,
                ack->ClothBagChangeList, ack->FurnitureChangeList, ack->ArtifactChangeList, ack->TicketChangeList);
            goods->NonAsset = NonAssetArgs::New(ack->MailChangeList);
        }
        if (ack->Result == SaleItemPaymentResult::Success) {
            Push(Jobs::AcquireAssets({}, goods->Asset->With(ack->SpecialtyChangeList), false));
            Push(Jobs::ApplyNonAssets(goods->NonAsset));
        }
        Push([=] { Call(onAnswer, ack->Result, goods); });
    });
}
}
