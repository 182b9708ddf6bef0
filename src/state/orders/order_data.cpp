/*
 * Turns the server's records of timed tasks into a common form. Both kinds of orders pass their
 * record to StatusOf and BoxesOf, and OrderData::IsExpired builds on the resulting status. The
 * factory functions look up the table row first, because GetStatus needs it for the NPC.
 * Attractions have no boxes here and compare their play value with a goal instead.
 */
#include "state/orders/order_data.h"
#include "core/game/game_manager.h"
#include "core/game/server_clock.h"
#include "protocol/facility.h"
#include "protocol/list_search.h"
#include "protocol/order.h"
#include "state/data_manager.h"
#include "state/session/account_info.h"
#include "state/tables/expected_row.h"

// `unaccepted` is the step for every state but Accepted. An accepted order with one of three boxes
// still Opened is Running. With none Opened it is Filled, which also holds for an empty or missing
// list.
template<class Record, class State>
static OrderData::Status StatusOf(int32_t npcID, const Record& record, State state, OrderStep unaccepted) {
    // Takes the enum from the field, so the template fits either record's type of box state.
    auto isOpened = [](auto& box) { return box->BoxState == decltype(box->BoxState)::Opened; };
    OrderStep accepted =
        std::ranges::any_of(OrEmpty(record.BoxList), isOpened) ? OrderStep::Running : OrderStep::Filled;
    return {npcID, state == State::Accepted ? accepted : unaccepted, record.ExpireAt, record.RemainExtendCount};
}

template<class Record> static std::vector<OrderBox> BoxesOf(const Record& record) {
    std::vector<OrderBox> boxes;
    for (auto& box : OrEmpty(record.BoxList))
        boxes.push_back({box->BoxNo, box->BoxState == decltype(box->BoxState)::Opened, box->ItemRef, box->ItemCount});
    return boxes;
}

bool OrderData::IsExpired() const {
    auto status = GetStatus();
    // An order is still valid at expireAt itself and expires after it.
    return status.step != OrderStep::Filled && status.expireAt < ServerClock->Now();
}

Ref<TimeOrderData> TimeOrderData::GetTimeOrderData(Ref<Orvo::TimeOrder> timeOrder) {
    if (!timeOrder) return nullptr;
    auto row = ExpectedRow<Blueprint::TimeOrder>(timeOrder->TimeOrderRef, "TimeOrderRef is null: ");
    return row ? New<TimeOrderData>(timeOrder, row) : nullptr;
}

bool TimeOrderData::IsShowQuest() const {
    auto state = TimeOrder->TimeOrderState;
    return state != Orvo::TimeOrderState::Closed && state != Orvo::TimeOrderState::Dropped;
}

bool TimeOrderData::HasTalk(int32_t npcRefID) const {
    bool isOffered =
        TimeOrder->TimeOrderState == Orvo::TimeOrderState::Added && TimeOrder->ExpireAt > ServerClock->Now();
    return isOffered && npcRefID == TimeOrderRef->NpcID;
}

OrderData::Status TimeOrderData::GetStatus() const {
    auto state = TimeOrder->TimeOrderState;
    bool isOffered = state == Orvo::TimeOrderState::Added;
    return StatusOf(TimeOrderRef->NpcID, *TimeOrder, state, isOffered ? OrderStep::Offered : OrderStep::Over);
}

std::vector<OrderBox> TimeOrderData::Boxes() const { return BoxesOf(*TimeOrder); }

Ref<WillowOrderData> WillowOrderData::GetWillowOrderData(Ref<Orvo::WillowOrder> willowOrder) {
    if (!willowOrder) return nullptr;
    auto row = ExpectedRow<Blueprint::WillowOrder>(willowOrder->WillowOrderRef, "WillowOrderRef is null: ");
    return row ? New<WillowOrderData>(willowOrder, row) : nullptr;
}

OrderData::Status WillowOrderData::GetStatus() const {
    // There is no Offered step here: any state but Accepted means Over.
    return StatusOf(WillowOrderRef->NpcID, *WillowOrder, WillowOrder->WillowOrderState, OrderStep::Over);
}

std::vector<OrderBox> WillowOrderData::Boxes() const { return BoxesOf(*WillowOrder); }

bool FacilityAttractionData::IsExpired() const {
    auto& attraction = *FacilityAttraction;
    // With a goal of 5, a play value of 4 expires at ExpireAt, and 5 doesn't expire.
    return attraction.ExpireAt <= ServerClock->Now() && attraction.PlayValue < attraction.GoalValue;
}

bool FacilityAttractionData::IsShowMark() const {
    auto& attraction = *FacilityAttraction;
    bool isRunning = attraction.State == Orvo::FacilityAttractionState::Accepted && !IsExpired();
    if (!isRunning || attraction.PlayValue >= attraction.GoalValue) return false;
    // In another town, the mark shows only until the attraction contains the player's avatar ID.
    return DataManager::Instance().IsInMyTown() || !attraction.Contains(GameManager->Account->AvatarID());
}
