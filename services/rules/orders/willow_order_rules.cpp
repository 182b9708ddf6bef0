// Willow's orders. The player buys one with a ticket and gets a reward for filling it.
#include "foundation/math/random.h"
#include "protocol/constant.h"
#include "protocol/dweller.h"
#include "protocol/goal_event.h"
#include "protocol/mail.h"
#include "services/rules/orders/order_boxes.h"

namespace Rules {
// Supply, extend, close and drop all begin here. An order stays in Me().WillowOrder after it ends,
// so a matching reference doesn't prove that it is still running. Without the check of the state,
// a repeated close request would give the reward again.
static Ref<WillowOrder> MyWillowOrder(int ref) {
    MyTown();
    auto order = Me().WillowOrder;
    Need(order && order->WillowOrderRef == ref, WillowOrderResult::BadWillowOrderRef);
    Need(order->WillowOrderState == WillowOrderState::Accepted, WillowOrderResult::BadWillowOrderState);
    return order;
}

// The order is accepted from the beginning. If the response also reported a change of state, the client would open the
// order's screen twice.
RULE(WillowOrderBuy) {
    MyTown();
    auto row = Need(Row<Blueprint::WillowOrder>(req.WillowOrderRef), WillowOrderResult::BadWillowOrderRef);
    NeedLevel(row->MinLevel);
    // A closed or dropped order is still stored but doesn't block a purchase: the new order takes
    // its place below.
    bool isRunning = Me().WillowOrder && Me().WillowOrder->WillowOrderState == WillowOrderState::Accepted;
    Need(!isRunning, WillowOrderResult::BadWillowOrderState);
    // Payment comes after the checks, so a request that fails one of them doesn't cost a ticket.
    Spend(Stock::Ticket, row->CostTicket->ItemRef, row->CostTicket->Count);

    auto order = Make<WillowOrder>(row->ID, WillowOrderState::Accepted,
        Now() + Minutes(Constant(Blueprint::ConstantType::WillowOrderPlayTimeMinute)));
    AddOrderBoxes<WillowOrderBox, Blueprint::WillowOrderLevel>(
        *order, &Blueprint::Stuff::WillowOrder, Random::generator->bits);
    // One extension for each row of the table: three rows give a count of 3.
    order->RemainExtendCount = int(Table<Blueprint::WillowOrderExtend>().size());
    Me().WillowOrder = order;
    Tell(Make<WillowOrderChangeBuy>(order));
}

RULE(WillowOrderSupply) {
    auto order = MyWillowOrder(req.WillowOrderRef);
    auto box = FillBox(*order, order->BoxList, req.BoxNo);
    auto goods = Row<Blueprint::Stuff>(box->ItemRef);
    Tell(Make<WillowOrderChangeBoxState>(order->WillowOrderRef, box->BoxNo, box->BoxState));
    // Each box pays at once, and dropping the order later takes nothing back. A box of 3 items at
    // 5 coins each earns 15.
    Earn(Coin, goods->WillowOrderCoin * box->ItemCount);
    AddExp(goods->WillowOrderExp * box->ItemCount);
}

RULE(WillowOrderExtend) {
    auto order = MyWillowOrder(req.WillowOrderRef);
    Extend<Blueprint::WillowOrderExtend>(*order);
    Tell(From<WillowOrderChangeExtend>(order));
}

// ExpireAt keeps the old deadline: unlike with time orders, no next order is scheduled from it.
static void End(Ref<WillowOrder> order, WillowOrderState state) {
    order->WillowOrderState = state;
    Tell(Make<WillowOrderChangeState>(order->WillowOrderRef, state, order->ExpireAt));
}

RULE(WillowOrderClose) {
    auto order = MyWillowOrder(req.WillowOrderRef);
    Need(IsFilled(*order), WillowOrderResult::AllBoxNotClosed);
    End(order, WillowOrderState::Closed);
    GainOrderReward(*Row<Blueprint::WillowOrder>(order->WillowOrderRef));
    AnnounceDeed(Blueprint::GoalItemEventAction::WillowOrderClose);
}

// Gives no reward and doesn't return the ticket.
RULE(WillowOrderDrop) { End(MyWillowOrder(req.WillowOrderRef), WillowOrderState::Dropped); }
}
