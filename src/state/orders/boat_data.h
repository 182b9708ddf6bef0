#pragma once
#include "engine/rx/value.h"
#include "protocol/names.h"

// A boat that collects goods in boxes, leaves with them, and brings a reward.
struct BoatData final : Obj {
    explicit BoatData(Ref<Orvo::Boat> boat);
    void UpdateBoatBoxItem(Ref<Orvo::BoatChangeBoxState> change);

    Value<Orvo::BoatState> BoatState;
    DateTime DepartAt, RewardAt; // the server's time
    List<Ref<Orvo::BoatBox>> BoxList;
    List<Ref<Orvo::RewardItem>> RewardList;
    int32_t TradingTimeMinute;
    bool CoolTimeSkipped = false;
    Value<DateTime> BoxUpdatedAt;
    bool IsTutorial = false; // the tutorial drives it
};
