// What the player has been asked to do within a time. The quest manager holds these, and keeps their flags. One is locked
// while a request about it is under way.
#pragma once
#include "engine/object/date_time.h"
#include "protocol/names.h"
#include "state/lockable_base.h"
#include <vector>

struct TimedTaskData : LockableBase {
    bool isAction = false; // the player can take its next step
};

enum class OrderStep { Offered, Running, Filled, Over }; // Filled: its reward waits. Over: there is nothing to do

struct OrderBox {
    int16_t no = 0;
    bool isOpen = false; // it waits for its goods, all at once
    int32_t itemRef = 0, count = 0;
};

// Goods that an NPC asks for, in boxes which the player fills one by one. What the kinds of orders have in common.
class OrderData : public TimedTaskData {
public:
    struct Status {
        int32_t npcID; // who asks for them
        OrderStep step;
        DateTime expireAt;
        int32_t remainExtendCount;
    };
    virtual Status GetStatus() const = 0;
    virtual std::vector<OrderBox> Boxes() const = 0;
    bool IsExpired() const; // its time is over, and it isn't filled: else its reward waits
};

// An order that an NPC offers by himself, for a reward of the server's choice.
class TimeOrderData final : public OrderData {
public:
    TimeOrderData(Ref<Orvo::TimeOrder> timeOrder, Ref<Blueprint::TimeOrder> timeOrderRef)
        : TimeOrder(std::move(timeOrder)), TimeOrderRef(std::move(timeOrderRef)) {}
    // Null without a record; and without its row, which the log hears of.
    static Ref<TimeOrderData> GetTimeOrderData(Ref<Orvo::TimeOrder> timeOrder);

    const Ref<Orvo::TimeOrder> TimeOrder;
    const Ref<Blueprint::TimeOrder> TimeOrderRef;

    bool IsShowQuest() const;             // it is neither closed nor dropped
    bool HasTalk(int32_t npcRefID) const; // that NPC still offers it
    Status GetStatus() const override;
    std::vector<OrderBox> Boxes() const override;
};

// An order that the player has bought from Willow, for the sake of its reward.
class WillowOrderData final : public OrderData {
public:
    WillowOrderData(Ref<Orvo::WillowOrder> willowOrder, Ref<Blueprint::WillowOrder> willowOrderRef)
        : WillowOrder(std::move(willowOrder)), WillowOrderRef(std::move(willowOrderRef)) {}
    // Null without a record; and without its row, which the log hears of.
    static Ref<WillowOrderData> GetWillowOrderData(Ref<Orvo::WillowOrder> willowOrder);

    const Ref<Orvo::WillowOrder> WillowOrder;
    const Ref<Blueprint::WillowOrder> WillowOrderRef;

    Status GetStatus() const override;
    std::vector<OrderBox> Boxes() const override;
};

// A facility is to be used so many times. Each visitor can help once.
class FacilityAttractionData final : public TimedTaskData {
public:
    explicit FacilityAttractionData(Ref<Orvo::FacilityAttraction> facilityAttraction)
        : FacilityAttraction(std::move(facilityAttraction)) {}

    const Ref<Orvo::FacilityAttraction> FacilityAttraction;

    bool IsExpired() const;  // its time is over, and the goal isn't reached: else its reward waits
    bool IsShowMark() const; // it runs, is short of its goal, and the player is its owner or can still help
};
