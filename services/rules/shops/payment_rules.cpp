// Orders for real money. The payment provider reports each payment directly to the service, regardless of what happens
// to the client.
#include "protocol/avatar.h"
#include "protocol/money.h"
#include "services/rules/shops/sales.h"

namespace Rules {
// ---- orders
// They are never deleted, because a late payment must find its order.

namespace {
// Takes an order from its start to the handing out of the item. BeginPayment stores it as Open,
// MarkPaid turns it to Paid once the provider has reported the money, and SaleItemPaymentCollect
// makes it Delivered and announces the sale. FinishPayment only closes an Open order, and a Closed
// one can still become Paid. The state has no field of its own: it is kept in the record's Error,
// so a stored order can be sent as the answer.
enum class State { Open, Paid, Closed, Delivered };

// Indexed by State, so both lists must keep the same order.
constexpr PaymentErrors states[] = { // the value for each State in an order's record
    PaymentErrors::PaymentPending, PaymentErrors::Success, PaymentErrors::PaymentFailed, PaymentErrors::Unknown};

using Order = GetPendingPaymentAck;

bool Is(const Order& order, State state) { return order.Error == states[int(state)]; }
void SetState(Order& order, State state) { order.Error = states[int(state)]; }

// The dash ends the number: without it, player 1 would also match the orders of player 12, such as
// 12-3.
std::string Owner() { return std::to_string(MyId()) + "-"; }

std::vector<Ref<Order>> MyOrders() {
    std::vector<Ref<Order>> mine;
    for (int64_t no : StoredNumbers<Order>())
        if (auto order = FindStored<Order>(no); order->TransactionId.starts_with(Owner())) mine.push_back(order);
    return mine;
}

Ref<Order> MyOrder(const std::string& transactionId) { // null: there is none
    for (auto& order : MyOrders())
        if (order->TransactionId == transactionId) return order;
    return nullptr;
}
}

Ref<Order> FirstOrderToCollect() {
    for (auto& order : MyOrders())
        if (Is(*order, State::Paid)) return order;
    return nullptr;
}

void MarkPaid(const std::string& transactionId) {
    // Looks through everybody's orders, as the caller needn't be the payer. Delivered ones are
    // left alone, otherwise a repeated report would make the item collectable again.
    for (int64_t no : StoredNumbers<Order>())
        if (auto order = FindStored<Order>(no); order->TransactionId == transactionId && !Is(*order, State::Delivered))
            SetState(*order, State::Paid);
}

static bool MayBegin(const BeginPaymentReq& req) {
    auto item = Row<Blueprint::SaleItem>(req.SaleItemRef);
    if (!item || item->Payment != req.PaymentRef || item->Payment == 0) return false;
    try {
        Announce(SaleWanted{*item});
        return true;
    } catch (const Refusal&) {
        return false;
    }
}

RULE(BeginPayment) {
    if (FirstOrderToCollect()) {
        ack.Error = PaymentErrors::PaymentPending;
    } else if (!MayBegin(req)) {
        ack.Error = PaymentErrors::PaymentFailed;
    } else {
        // All players share the numbers. As orders stay stored, the count plus one is free: after
        // 3 orders comes 4.
        int64_t no = int64_t(StoredNumbers<Order>().size()) + 1;
        auto& order = StoredOrNew<Order>(no);
        order.TransactionId = ack.TransactionId = Owner() + std::to_string(no);
        order.SaleItemRef = req.SaleItemRef;
        order.PaymentRef = req.PaymentRef;
        SetState(order, State::Open);
    }
}

RULE(GetPendingPayment) {
    auto orders = MyOrders();
    bool mayStillBePaid = !orders.empty() && Is(*orders.back(), State::Open);
    ack.Error = mayStillBePaid ? PaymentErrors::PaymentPending : PaymentErrors::PaymentFailed;
    // A paid order replaces the whole answer, and its Error is then Success.
    if (auto order = FirstOrderToCollect()) ack = *order;
}

RULE(FinishPayment) {
    auto order = MyOrder(req.TransctionId);
    if (!order) ack.Error = PaymentErrors::PaymentFailed;
    if (order && Is(*order, State::Open)) SetState(*order, State::Closed);
}

RULE(SaleItemPaymentCollect) {
    using enum SaleItemPaymentResult;
    auto payment = Need(req.PaymentInfo, BadPaymentInfo);
    auto order = Need(MyOrder(payment->OrderId), BadOrderId);
    // Comes before the test for Paid, which a delivered order would fail too, but with the wrong
    // error.
    Need(!Is(*order, State::Delivered), DuplicatedOrderId);
    Need(Is(*order, State::Paid), VerificationError);
    Need(order->SaleItemRef == req.SaleItemRef, BadSaleItemRef);
    Need(order->PaymentRef == payment->PaymentRef, BadPaymentRef);
    SetState(*order, State::Delivered);
    Announce(SaleMade{*Row<Blueprint::SaleItem>(req.SaleItemRef)});
}
}
