// Time orders: now and then, one of the characters in the town asks for goods.
#include "foundation/math/random.h"
#include "protocol/constant.h"
#include "protocol/dweller.h"
#include "protocol/goal_event.h"
#include "services/rules/orders/order_boxes.h"

namespace Rules {
static constexpr int HoursUntilTheNext = 4;

static Ref<TimeOrder> MyTimeOrder(int ref) {
    MyTown();
    NeedPermit(Blueprint::PermitActionType::TimeOrder);
    auto order = Me().TimeOrder;
    return Need(order && order->TimeOrderRef == ref ? order : nullptr, TimeOrderResult::BadTimeOrderRef);
}

static Ref<TimeOrder> MyTimeOrder(int ref, TimeOrderState state) {
    auto order = MyTimeOrder(ref);
    Need(order->TimeOrderState == state, TimeOrderResult::BadTimeOrderState);
    return order;
}

static void TellState(const TimeOrder& order) {
    Tell(Make<TimeOrderChangeState>(order.TimeOrderRef, order.TimeOrderState, order.ExpireAt));
}

static bool IsForMyLevel(const Blueprint::TimeOrder& row) {
    return row.MinLevel <= MyLevel() && MyLevel() <= row.MaxLevel;
}

static Ref<Blueprint::TimeOrder> RandomOtherRow(int lastRef) { // null: there is no other row
    std::vector<Ref<Blueprint::TimeOrder>> rows;
    for (auto [id, row] : Table<Blueprint::TimeOrder>())
        if (IsForMyLevel(*row) && id != lastRef) rows.push_back(row);
    return rows.empty() ? nullptr : rows.at(size_t(Random::Range(0, int(rows.size()))));
}

// Returns the next row of the same character, or null if there is no other. The rows take turns, otherwise players
// could pay to switch the order, and get one that they have just rejected.
static Ref<Blueprint::TimeOrder> NextRowOfSameNpc(int ref) {
    Ref<Blueprint::TimeOrder> first, next;
    for (auto [id, row] : Table<Blueprint::TimeOrder>()) {
        if (!IsForMyLevel(*row) || row->NpcID != Row<Blueprint::TimeOrder>(ref)->NpcID || id == ref) continue;
        if (!first) first = row;
        if (!next && id > ref) next = row;
    }
    return next ? next : first;
}

// Ends the order. From now on, ExpireAt is when the next one is due, and the client requests it then.
static void End(Ref<TimeOrder> order, TimeOrderState state, DateTime endedAt) {
    order->TimeOrderState = state;
    order->ExpireAt = endedAt + Hours(HoursUntilTheNext);
    TellState(*order);
}

static void Offer(Ref<Blueprint::TimeOrder> row) {
    auto order = Make<TimeOrder>(row->ID, TimeOrderState::Added,
        Now() + Minutes(Constant(Blueprint::ConstantType::TimeOrderAceeptableTimeMinute)));
    AddOrderBoxes<TimeOrderBox, Blueprint::TimeOrderLevel>(
        *order, &Blueprint::Stuff::TimeOrder, Random::generator->bits);
    order->RemainSwitchCount = int(Table<Blueprint::TimeOrderSwitch>().size());
    order->RemainExtendCount = int(Table<Blueprint::TimeOrderExtend>().size());
    Me().TimeOrder = order;
    Tell(Make<TimeOrderChangeAdd>(order));
}

// The client also sends this request on its own, so the response is a success even if there is no new order.
RULE(TimeOrderAdd) {
    MyTown();
    NeedPermit(Blueprint::PermitActionType::TimeOrder);
    auto last = Me().TimeOrder;
    bool isOver =
        !last || last->TimeOrderState == TimeOrderState::Closed || last->TimeOrderState == TimeOrderState::Dropped;
    bool isDue = isOver ? !last || last->ExpireAt <= Now() : HasExpired(*last);
    if (!isDue) return;
    if (!isOver && last->ExpireAt + Hours(HoursUntilTheNext) > Now())
        return End(last, TimeOrderState::Dropped, last->ExpireAt);
    if (auto row = RandomOtherRow(last ? last->TimeOrderRef : 0)) Offer(row);
}

static Ref<TimeOrder> MyOffer(int ref) {
    auto order = MyTimeOrder(ref, TimeOrderState::Added);
    Need(order->ExpireAt > Now(), TimeOrderResult::AlreadyExpired);
    return order;
}

RULE(TimeOrderAccept) {
    auto order = MyOffer(req.TimeOrderRef);
    order->TimeOrderState = TimeOrderState::Accepted;
    order->ExpireAt = Now() + Minutes(Constant(Blueprint::ConstantType::TimeOrderPlayTimeMinute));
    TellState(*order);
}

RULE(TimeOrderSwitch) {
    auto order = MyOffer(req.TimeOrderRef);
    auto step = NextCostRow<Blueprint::TimeOrderSwitch>(order->RemainSwitchCount);
    auto row = Need(NextRowOfSameNpc(req.TimeOrderRef), TimeOrderResult::BadRemainCount);
    PayCoinsOrCrystals(step->SwitchCostCoin, step->SwitchCostCrystal);
    order->TimeOrderRef = row->ID;
    --order->RemainSwitchCount;
    Tell(From<TimeOrderChangeSwitch>(order));
}

RULE(TimeOrderSupply) {
    auto order = MyTimeOrder(req.TimeOrderRef, TimeOrderState::Accepted);
    auto box = FillBox(*order, order->BoxList, req.BoxNo);
    auto goods = Row<Blueprint::Stuff>(box->ItemRef);
    Tell(Make<TimeOrderChangeBoxState>(order->TimeOrderRef, box->BoxNo, box->BoxState));
    Earn(Coin, goods->TimeOrderCoin * box->ItemCount);
    AddExp(goods->TimeOrderExp * box->ItemCount);
}

RULE(TimeOrderExtend) {
    auto order = MyTimeOrder(req.TimeOrderRef, TimeOrderState::Accepted);
    Extend<Blueprint::TimeOrderExtend>(*order);
    Tell(From<TimeOrderChangeExtend>(order));
}

RULE(TimeOrderClose) {
    auto order = MyTimeOrder(req.TimeOrderRef, TimeOrderState::Accepted);
    Need(IsFilled(*order), TimeOrderResult::AllBoxNotClosed);
    End(order, TimeOrderState::Closed, Now());
    GainOrderReward(*Row<Blueprint::TimeOrder>(order->TimeOrderRef));
    AnnounceDeed(Blueprint::GoalItemEventAction::TimeOrderClose);
    AnnounceDeed(Blueprint::DailyMissionAction::QuestClose);
}

RULE(TimeOrderDrop) {
    auto order = MyTimeOrder(req.TimeOrderRef);
    Need(order->TimeOrderState == TimeOrderState::Added || order->TimeOrderState == TimeOrderState::Accepted,
        TimeOrderResult::BadTimeOrderState);
    End(order, TimeOrderState::Dropped, Now());
}

// An offer that expired while the player was away is dropped without notifying them. If the next one is due by now, it
// comes immediately.
ON(Arrival) {
    auto order = Me().TimeOrder;
    if (!order || order->TimeOrderState != TimeOrderState::Added || order->ExpireAt > Now()) return;
    order->TimeOrderState = TimeOrderState::Dropped;
    order->ExpireAt = order->ExpireAt + Hours(HoursUntilTheNext);
}

ON(GrownPlayer) { // begins as if an order had just ended: the next one comes in a few hours
    auto row = RandomOtherRow(/*lastRef=*/0);
    if (row) Me().TimeOrder = Make<TimeOrder>(row->ID, TimeOrderState::Dropped, Now() + Hours(HoursUntilTheNext));
}
}
