#include "state/orders/order_data.h"
#include "core/game/game_manager.h"
#include "core/game/server_clock.h"
#include "protocol/facility.h"
#include "protocol/order.h"
#include "state/data_manager.h"
#include "state/session/account_info.h"
#include "state/tables/expected_row.h"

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

Ref<WillowOrderData> WillowOrderData::GetWillowOrderData(Ref<Orvo::WillowOrder> willowOrder) {
    if (!willowOrder) return nullptr;
    auto row = ExpectedRow<Blueprint::WillowOrder>(willowOrder->WillowOrderRef, "WillowOrderRef is null: ");
    return row ? New<WillowOrderData>(willowOrder, row) : nullptr;
}

bool FacilityAttractionData::IsShowMark() const {
    auto& attraction = *FacilityAttraction;
    bool isRunning =
        attraction.State == Orvo::FacilityAttractionState::Accepted && attraction.ExpireAt > ServerClock->Now();
    if (!isRunning || attraction.PlayValue >= attraction.GoalValue) return false;
    return DataManager::Instance().IsInMyTown() || !attraction.Contains(GameManager->Account->AvatarID());
}
