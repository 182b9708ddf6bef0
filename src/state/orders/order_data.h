// What the player has been asked to do within a time. The quest manager holds these, and keeps their flags.
#pragma once
#include "protocol/names.h"

struct TimedTaskData : Obj {
    bool isLock = false;   // a request about it is in flight
    bool isAction = false; // the player can take its next step
};

// Goods that an NPC asks for.
class TimeOrderData final : public TimedTaskData {
public:
    TimeOrderData(Ref<Orvo::TimeOrder> timeOrder, Ref<Blueprint::TimeOrder> timeOrderRef)
        : TimeOrder(std::move(timeOrder)), TimeOrderRef(std::move(timeOrderRef)) {}
    // Null without a record; and without its row, which the log hears of.
    static Ref<TimeOrderData> GetTimeOrderData(Ref<Orvo::TimeOrder> timeOrder);

    const Ref<Orvo::TimeOrder> TimeOrder;
    const Ref<Blueprint::TimeOrder> TimeOrderRef;

    bool IsShowQuest() const;             // it is neither closed nor dropped
    bool HasTalk(int32_t npcRefID) const; // that NPC still offers it
};

class WillowOrderData final : public TimedTaskData {
public:
    WillowOrderData(Ref<Orvo::WillowOrder> willowOrder, Ref<Blueprint::WillowOrder> willowOrderRef)
        : WillowOrder(std::move(willowOrder)), WillowOrderRef(std::move(willowOrderRef)) {}
    // Null without a record; and without its row, which the log hears of.
    static Ref<WillowOrderData> GetWillowOrderData(Ref<Orvo::WillowOrder> willowOrder);

    const Ref<Orvo::WillowOrder> WillowOrder;
    const Ref<Blueprint::WillowOrder> WillowOrderRef;
};

// A facility is to be used so many times. Each visitor can help once.
class FacilityAttractionData final : public TimedTaskData {
public:
    explicit FacilityAttractionData(Ref<Orvo::FacilityAttraction> facilityAttraction)
        : FacilityAttraction(std::move(facilityAttraction)) {}

    const Ref<Orvo::FacilityAttraction> FacilityAttraction;

    bool IsShowMark() const; // it runs, is short of its goal, and the player is its owner or can still help
};
