// Purchases with real money. The town server opens an order, and the player pays for it in the publisher's SDK. The
// goods are only collected when the server has been notified of the payment. Until then, QuillonHubMain::InProgressIAP
// returns true.
#include "core/config/entry_meta_info.h"
#include "core/config/game_config.h"
#include "core/game/game_manager.h"
#include "engine/rx/main_thread.h"
#include "engine/time/time.h"
#include "foundation/log/log_channels.h"
#include "foundation/text/json_util.h"
#include "net/net_message_context.h"
#include "net/network_manager.h"
#include "platform/hub/quillon_hub_main.h"
#include "platform/publisher/zentro_adapter_delegate.h"
#include "protocol/lookup.h"
#include "protocol/money.h"
#include "requests/shops/sale_item_requests.h"
#include "state/data_manager.h"
#include "state/session/account_info.h"
#include "state/session/iap_data.h"
#include "state/town/resident_data.h"
#include "ui/framework/labels/player_facts.h"
#include "ui/framework/script/script_manager.h"
#include "ui/framework/widget_manager.h"

using nlohmann::json;
using Orvo::PaymentErrors;

namespace {
constexpr char CompanyName[] = "Veltra", GameTitle[] = "Hollowmere"; // as they appear in the store's orders
constexpr int PaymentPollNumber = 5;                                 // the number of the last poll, counted from 0

// What has to outlive a single callback. There is room for one purchase at a time, so a newer one
// overwrites the data of the one before.
struct Purchases final : Obj {
    double startedAt = 0;                    // when the last purchase began, in seconds since the program's start
    std::string orderedId;                   // set when the player has ordered: they may have paid, even if they cancel
    Ref<Orvo::GetPendingPaymentAck> pending; // paid earlier, and not collected yet
    // Set by AskWhetherPaid and cleared by Finish and Collect. If the connection breaks in
    // between, the text is still here and HandlePendingPayments can ask again.
    std::string unsettled;                   // the order's data, while it isn't known whether the player has paid
    int questions = 0;                       // checks of whether the player has paid; only the latest one continues
};
PerGame<Purchases> purchases;

void Alert(const char* textKey) { WidgetManager::Instance().Alert(AlertMessageType::Info, textKey); }

// Sends a request to the town server and passes on only the response itself. Without a context the
// handler is not registered, so whatever a caller does in onResponse, such as ending the
// transaction, doesn't happen then.
template<class Ack> void Ask(Ref<Record> request, Action<Ref<Ack>> onResponse) {
    auto context = NetworkManager::Instance().SendToTS(request);
    if (context) context->Ack<Ack>([onResponse](auto ack, auto) { onResponse(ack); });
}

void TellScripts(const char* function, const ScriptArgs& args) { ScriptManager::CallFunc("Payment", function, args); }

// Finds the product's code in the given store. A store without a case of its own gets the Google
// code, so a new store with its own codes needs a case here.
std::string ProductCodeIn(KoruOneChannel store, const Blueprint::Payment& row) {
    switch (store) {
    case KoruOneChannel::IOS: return row.AppleProductCode;
    case KoruOneChannel::Huawei: return row.ProductCode_huawei;
    case KoruOneChannel::Vivo: return row.ProductCode_vivo;
    case KoruOneChannel::Oppo: return row.ProductCode_oppo;
    case KoruOneChannel::Ysdk: return row.ProductCode_yingyongbao;
    case KoruOneChannel::Amigo: return row.ProductCode_amigo;
    case KoruOneChannel::Flyme: return row.ProductCode_flyme;
    case KoruOneChannel::Xiaomi: return row.ProductCode_xiaomi;
    case KoruOneChannel::Zentro: return row.ProductCode_zentro;
    case KoruOneChannel::Qihoo: return row.ProductCode_360;
    case KoruOneChannel::Uc: return row.ProductCode_uc;
    case KoruOneChannel::Baidu: return row.ProductCode_baidu;
    case KoruOneChannel::Coolpad: return row.ProductCode_coolpad;
    case KoruOneChannel::Lenovo: return row.ProductCode_lenovo;
    case KoruOneChannel::Billbill: return row.ProductCode_bilibili;
    case KoruOneChannel::Xiao7: return row.ProductCode_xiaoqi;
    case KoruOneChannel::a4399: return row.ProductCode_4399;
    case KoruOneChannel::Yuewen: return row.ProductCode_yuewen;
    case KoruOneChannel::Meitu: return row.ProductCode_meitu;
    default: return row.GoogleProductCode;
    }
}

// Describes the order to the store's SDK. The account is dereferenced at once, so it must be
// loaded. The server's transaction ID goes into orderNum, which ties the store's order to the town
// server's.
OrderParam OrderOf(const Blueprint::Payment& payment, int saleItemRef, const std::string& transactionId) {
    const AccountInfo& account = *GameManager->Account;
    std::string name = L10N(Row<Blueprint::SaleItem>(saleItemRef))->SaleIItemName;
    OrderParam order;
    order.balance = order.vip = order.partyName = "0";
    order.price = std::to_string(payment.Price);
    order.company = CompanyName;
    order.currencyName = "元宝";
    order.exchangeRate = 4;
    order.lv = std::to_string(account.Level);
    order.orderNum = transactionId;
    order.productName = order.productDesc = name;
    order.productCount = 1;
    order.productId = ProductCodeIn(ZentroAdapter::GetChannelEnum(), payment);
    order.roleId = std::to_string(account.UserID());
    order.roleName = account.Nickname;
    order.serverId = 1;
    // Without a resident, the server's name is left as OrderParam initializes it.
    if (auto resident = DataManager::Instance().Resident) order.serverName = resident->ShardName;
    return order;
}

// Gives up an order that wasn't paid. With the data {"orderId": "A7"}, the server is asked to
// close order A7, and the transaction ends when it responds.
void Finish(const std::string& throughCargo) {
    purchases->unsettled.clear();
    std::string orderId = JsonUtil::GetText(JsonUtil::Read(throughCargo), "orderId");
    if (orderId.empty()) return QuillonHubMain::FinishIAPTransaction(); // the order stays open, but blocks no other
    LCon::LogWarning("[payment] FinishPaymentOrderId Start : {0}", orderId);
    auto request = New<Orvo::FinishPaymentReq>();
    request->TransctionId = orderId;
    // The transaction ends whatever the result is, because a refusal by the server must not leave
    // the game waiting. The result is only logged.
    Ask<Orvo::FinishPaymentAck>(request, [orderId](auto ack) {
        LCon::LogWarning("[payment] FinishPaymentOrderId orderId : {0}  Result : {1}", orderId, Name(ack->Error));
        QuillonHubMain::FinishIAPTransaction();
    });
}

// Reports a purchase to the UC store's tracing, and does nothing in other stores or if the
// payment's row is gone. The order is built anew, this time with the game's title as the company.
void Report(int paymentRef, int saleItemRef, const std::string& transactionId) {
    auto payment = Row<Blueprint::Payment>(paymentRef);
    if (!ZentroAdapter::IsChannelUC() || !payment) return;
    OrderParam order = OrderOf(*payment, saleItemRef, transactionId);
    order.company = GameTitle;
    KoruOneSDK::koruOpenSDKTracePayment(order);
}

// Asks the server for the goods of a paid order. Both a successful poll and a payment left over
// from an earlier connection end up here.
void Collect(const Orvo::GetPendingPaymentAck& paid) {
    // Cleared first, because the question is answered: otherwise HandlePendingPayments could start
    // polling again for this order.
    purchases->unsettled.clear();
    // Copied, because `end` runs after this method has returned, when the object behind `paid` may
    // no longer exist.
    int payment = paid.PaymentRef, saleItem = paid.SaleItemRef;
    std::string order = paid.TransactionId;
    if (order.empty()) {
        LCon::LogWarning("[payment] SuccessPayment TransactionId is null");
        return QuillonHubMain::FinishIAPTransaction();
    }
    LCon::LogWarning(
        "[payment] SuccessPayment_impl paymentId : {0}  saleItemRef : {1}  orderId : {2}", payment, saleItem, order);
    auto proof = New<Orvo::PaymentInfo>();
    proof->PaymentRef = payment;
    proof->MarketCode = std::to_string(ZentroAdapter::GetChannelId());
    proof->OrderId = order;
    // Runs for failures too, so the transaction ends in any case. Only the alert depends on the
    // result.
    auto end = [=](auto result, auto) {
        QuillonHubMain::FinishIAPTransaction();
        Report(payment, saleItem, order);
        bool hasNoStore = ZentroAdapter::IsChannelEditor();
        if (hasNoStore && result == Orvo::SaleItemPaymentResult::Success) Alert("Payment_Alert_NoStore");
    };
    NetworkHelper::SendSaleItemPaymentCollect(saleItem, /*productId=*/"", proof, end, /*retry=*/false);
}

// Asks once whether the payment has arrived, and schedules the next poll if the answer is still
// open. `throughCargo` is taken by value, since the handlers below need it long after the caller's
// string may have changed.
void Poll(int number, std::string throughCargo, int question) {
    // Checked here and again when the response arrives, because a newer question can begin during
    // the wait as well as during the request. Without this, two chains of polls could both collect
    // or finish.
    if (question != purchases->questions) return;
    LCon::LogWarning("[payment] RequestPayment Start : {0}", number);
    Ask<Orvo::GetPendingPaymentAck>(New<Orvo::GetPendingPaymentReq>(), [=](auto response) {
        if (question != purchases->questions) return;
        LCon::LogWarning("[payment] RequestPayment Result : {0}", Name(response->Error));
        // Only these two results settle the matter. Any other one, errors included, counts as "not
        // yet" and leads to another poll.
        if (response->Error == PaymentErrors::Success) return Collect(*response);
        if (response->Error == PaymentErrors::PaymentFailed) return Finish(throughCargo);
        int next = number + 1;
        if (next <= PaymentPollNumber) {
            // The waits grow with the number: polls 1 to 5 follow after 2, 4, 6, 8 and 10, which
            // is 30 in all plus the time for the responses. Poll 5 makes next 6, which is above
            // PaymentPollNumber, so the order is given up.
            MainThread::After(float(2 * next), [=] { Poll(next, throughCargo, question); });
        } else {
            LCon::LogWarning("[payment] RequestPayment is greater than 4, cancel it");
            Finish(throughCargo);
        }
    });
}

// Polls the server, because it may be notified of the payment later than the game.
void AskWhetherPaid(const std::string& throughCargo) {
    // Callers may pass purchases->unsettled itself. Assigning it to itself changes nothing, and
    // Poll makes its own copy, so clearing the field later doesn't affect the polls.
    purchases->unsettled = throughCargo;
    // The new number silences older polls: if question 1 is waiting for its next poll and question
    // 2 starts, poll 1 wakes up, sees 1 != 2 and stops.
    Poll(0, throughCargo, ++purchases->questions);
}

// Continues a purchase when the server has responded: either the store's payment is started, or
// the transaction is ended or turned into a question about an earlier purchase.
void OnOrderOpened(const Orvo::BeginPaymentAck& ack, const Blueprint::Payment& payment, int saleItemRef) {
    if (ack.Error != PaymentErrors::Success) {
        LCon::Log("[payment] BeginPaymentAck PaymentError : {0}", Name(ack.Error));
        // PaymentPending means that an earlier order is in the way, which may be resolved by
        // polling. The other errors are final for this purchase, so the transaction ends here.
        if (ack.Error != PaymentErrors::PaymentPending) {
            QuillonHubMain::FinishIAPTransaction();
            return Alert("Payment_Alert_Fail");
        }
        if (!ZentroAdapter::IsChannelIOS()) Alert("Payment_Alert_Pending");
        return AskWhetherPaid(purchases->unsettled); // the earlier purchase's goods may be waiting to be collected
    }
    // A value left by an earlier purchase would make cancelling this one look as if the player
    // might have paid.
    purchases->orderedId.clear();
    LCon::Log("[payment] BeginPaymentAck Success : {0}", ack.TransactionId);
    OrderParam order = OrderOf(payment, saleItemRef, ack.TransactionId);
    auto meta = OrNew(GameManager->EntryMeta);
    // Finish looks for "orderId" in data of this form, so the key must be the same in both places.
    // An ordered_json keeps "orderId" in front, whereas a plain json would sort "iap" before it.
    order.gameExtra = JsonUtil::Write(nlohmann::ordered_json{{"orderId", ack.TransactionId}, {"iap", meta->Iap}});
    LCon::Log("[payment] start pay : {0}", order.ToJson());
    // The transaction stays open here. It is up to the payment callbacks below to settle it.
    KoruOneSDK::koruOpenSDKPay(order);
}
}

namespace ZentroAdapter {
// Fills in the products from the game's own table, with prices from the configuration and no
// titles. OnInitializeSuccess supplies the store's titles and formatted prices.
void InitIAB() {
    for (auto [id, row] : Table<Blueprint::Payment>())
        DataManager::Instance().IAP->SetProductInfo(
            ProductCode(*row), "", EngineUtil::GetPrice(row->Price), "", "", "");
}

// Starts a purchase by asking the server for an order. The store isn't involved until
// OnOrderOpened has a transaction ID for it.
void Pay(int paymentRef, int saleItemRef) {
    auto payment = Row<Blueprint::Payment>(paymentRef);
    auto meta = OrNew(GameManager->EntryMeta); // the game may have started without one
    // Ignores taps that follow too quickly. With a PaymentSpace of 5 and a purchase begun at 100
    // s, a tap at 104 s does nothing and one at 105 s goes ahead.
    if (!payment || Time::unscaled - purchases->startedAt < meta->PaymentSpace) return;
    purchases->startedAt = Time::unscaled;
    auto request = New<Orvo::BeginPaymentReq>();
    request->PaymentRef = paymentRef;
    request->SaleItemRef = saleItemRef;
    request->MarketProductId = ProductCodeIn(GetChannelEnum(), *payment);
    request->Market = std::to_string(GetChannelId());
    LCon::Log("[payment] BeginPaymentReq paymentId : {0}  saleItemRef : {1}  productId : {2}", paymentRef, saleItemRef,
        request->MarketProductId);
    // Begun before the request is sent, so that InProgressIAP already covers the time until the
    // server responds.
    QuillonHubMain::BeginIAPTransaction();
    Ask<Orvo::BeginPaymentAck>(request, [=](auto ack) { OnOrderOpened(*ack, *payment, saleItemRef); });
}

// Takes over what the server says about a paid but uncollected order. It only stores the order;
// HandlePendingPayments collects it. `unsettled` is left alone on purpose, as the question it
// stands for is still open.
void SetPendingPayments(bool isPending, const std::string& transactionId, int saleItemRef, int paymentRef) {
    QuillonHubMain::ResetIAPTransactions(); // earlier transactions were cut off with their connection
    // Stops polls that are still scheduled, which would otherwise finish or collect within
    // transactions that have just been reset.
    ++purchases->questions;
    purchases->pending = nullptr;
    LCon::Log("[payment] PaymentTransactionPending : {0}  payExtra : {1}", isPending, transactionId);
    if (!isPending) return;
    // Shaped like the response to a poll, so that Collect can handle both. Error isn't filled in,
    // and Collect doesn't read it.
    auto paid = purchases->pending = New<Orvo::GetPendingPaymentAck>();
    paid->TransactionId = transactionId;
    paid->SaleItemRef = saleItemRef;
    paid->PaymentRef = paymentRef;
}

// Resumes what was interrupted. An order known to be paid comes first, and only without one is the
// server asked about an unsettled order.
void HandlePendingPayments() {
    // The exchange empties the field in the same step, so a second call can't collect the same
    // order again.
    if (auto paid = std::exchange(purchases->pending, nullptr)) {
        QuillonHubMain::BeginIAPTransaction();
        Collect(*paid);
    } else if (!purchases->unsettled.empty()) {
        AskWhetherPaid(purchases->unsettled);
    }
}
}

// ---- the regional SDK

void ZentroAdapterDelegate::onKoruSdkPaySuccess(Text payJson) {
    LCon::Log("[Zensdk] onKoruSdkPaySuccess : {0}", payJson);
    // The scripts can switch this polling off. They are told about the payment below in either
    // case.
    if (ScriptManager::Check("CheckChannelPollNew", /*otherwise=*/true))
        AskWhetherPaid(JsonUtil::GetText(JsonUtil::Read(payJson), "msg"));
    TellScripts("onKoruSdkPaySuccess", {payJson});
}

void ZentroAdapterDelegate::onKoruSdkPayFail(Text errorMsg) {
    LCon::Log("[Zensdk] onKoruSdkPayFail : {0}", errorMsg);
    TellScripts("onKoruSdkPayFail", {errorMsg});
    // The key must keep this spelling: it is looked up literally, and without the order's data
    // Finish couldn't tell the server which order to close.
    Finish(JsonUtil::GetText(JsonUtil::Read(errorMsg), "throught_cargo"));
}

void ZentroAdapterDelegate::onKoruSdkPayCancel(Text msg) {
    LCon::Log("[Zensdk] onKoruSdkPayCancel : {0}", msg);
    TellScripts("onKoruSdkPayCancel", {msg});
    // Cancelling after ordering doesn't prove that nothing was paid, so the server is asked.
    // Without an order, there's nothing to wait for and the order is closed at once.
    purchases->orderedId.empty() ? Finish(msg) : AskWhetherPaid(msg);
}

void ZentroAdapterDelegate::onKoruSdkPayOrdered(Text msg) {
    LCon::Log("[Zensdk] onKoruSdkPayOrdered : {0}", msg);
    // In the Zentro channel the ID stays empty, so cancelling there closes the order without
    // polling.
    if (!ZentroAdapter::IsChannelZentro()) purchases->orderedId = msg;
    TellScripts("onKoruSdkPayOrdered", {msg});
}

// ---- the publisher's own store

void ZentroAdapterDelegate::OnInitializeSuccess(const std::vector<ZentroProduct>& products) {
    LCon::Log("[Zensdk] product count is : {0}", products.size());
    // Created as an array so that the scripts get [] when there are no products; a default json
    // would be written as null.
    json told = json::array();
    for (auto& product : products) {
        DataManager::Instance().IAP->SetProductInfo(
            product.ProductId, product.Title, product.FormattedPrice, "", "", "");
        told.push_back({{"ProductId", product.ProductId}, {"FormattedPrice", product.FormattedPrice}});
    }
    TellScripts("OnInitializeSuccess", {JsonUtil::Write(told)});
}

void ZentroAdapterDelegate::OnInitializeError(const ZentroError& error) {
    LCon::Log("[Zensdk] OnInitializeError : {0}", error.ToJsonString());
    TellScripts("OnInitializeError", {error.ToJsonString()});
}

void ZentroAdapterDelegate::OnPurchaseSuccess(Text productId, Text throughCargo) {
    LCon::LogWarning("[Zensdk] OnPurchaseSuccess : {0}   throughCargo : {1}", productId, throughCargo);
    AskWhetherPaid(throughCargo);
    TellScripts("OnPurchaseSuccess", {productId, throughCargo});
}

void ZentroAdapterDelegate::OnPurchaseError(const ZentroError& error) {
    LCon::LogWarning("[Zensdk] OnPurchaseError : {0}", error.ToJsonString());
    TellScripts("OnPurchaseError", {error.ToJsonString()});
}

void ZentroAdapterDelegate::OnPurchaseErrorWithThroughCargo(const ZentroError& error, Text throughCargo) {
    LCon::LogWarning(
        "[Zensdk] OnPurchaseErrorWithThroughCargo : {0}  throughCargo : {1}", error.ToJsonString(), throughCargo);
    // The scripts come first: if their OnPurchaseError returns true, nothing below runs, and both
    // the order and the transaction are left to them.
    if (ScriptManager::CheckFunc("Payment", "OnPurchaseError", false, {error.ToJsonString(), throughCargo})) return;
    // With these codes the payment's outcome is unclear, for example 3002, when the payment
    // response couldn't be parsed. Only the local transaction ends then, and the server's order
    // stays open. With 3104, when the user cancelled, Finish closes the order as well.
    constexpr int64_t mayStillBePaid[] = {3000, 3002, 3003, 3004, 3006};
    if (std::ranges::count(mayStillBePaid, error.ErrorCode))
        QuillonHubMain::FinishIAPTransaction();
    else
        Finish(throughCargo);
}

// Only passes the list to the scripts. Nothing is collected or finished here.
void ZentroAdapterDelegate::OnCheckRestore(const std::vector<RestoreProduct>& products) {
    LCon::Log("[Zensdk] OnCheckRestore");
    json told = json::array();
    for (auto& product : products)
        told.push_back({{"productID", product.productID}, {"transactionID", product.transactionID}});
    TellScripts("OnCheckRestore", {JsonUtil::Write(told)});
}
