// Tasks that the player must finish within a time limit. The quest manager holds them. A task is locked while a
// request about it is pending.
#pragma once
#include "engine/object/date_time.h"
#include "protocol/names.h"
#include "state/lockable_base.h"
#include <vector>

struct TimedTaskData : LockableBase {
    bool isAction = false; // orders: the player can fill a box; attractions: there has been progress
};

// An order's progress. Filled: the reward can be collected. Over: nothing is left to do.
enum class OrderStep { Offered, Running, Filled, Over };

struct OrderBox {
    int16_t no = 0;
    bool isOpen = false; // the box is still empty; all its goods must be delivered together
    int32_t itemRef = 0, count = 0;
};

// Goods that an NPC asks for, in boxes that the player fills one by one. The base class of the orders below.
class OrderData : public TimedTaskData {
public:
    struct Status {
        int32_t npcID; // who asks for the goods
        OrderStep step;
        DateTime expireAt;
        int32_t remainExtendCount;
    };
    virtual Status GetStatus() const = 0;
    virtual std::vector<OrderBox> Boxes() const = 0;
    // Returns true if the time is up, unless the boxes are filled and the reward can still be collected.
    bool IsExpired() const;
};

// An order that an NPC offers without being asked. Its reward is in its table row.
class TimeOrderData final : public OrderData {
public:
    TimeOrderData(Ref<Orvo::TimeOrder> timeOrder, Ref<Blueprint::TimeOrder> timeOrderRef)
        : TimeOrder(std::move(timeOrder)), TimeOrderRef(std::move(timeOrderRef)) {}
    // Returns null if there is no record. Also returns null, and logs an error, if its table row is missing.
    static Ref<TimeOrderData> GetTimeOrderData(Ref<Orvo::TimeOrder> timeOrder);

    const Ref<Orvo::TimeOrder> TimeOrder;
    const Ref<Blueprint::TimeOrder> TimeOrderRef;

    bool IsShowQuest() const;             // the order is neither closed nor dropped
    bool HasTalk(int32_t npcRefID) const; // this NPC still offers the order
    Status GetStatus() const override;
    std::vector<OrderBox> Boxes() const override;
};

// An order that the player bought from the NPC Willow. Its main reward is clothes or furniture.
class WillowOrderData final : public OrderData {
public:
    WillowOrderData(Ref<Orvo::WillowOrder> willowOrder, Ref<Blueprint::WillowOrder> willowOrderRef)
        : WillowOrder(std::move(willowOrder)), WillowOrderRef(std::move(willowOrderRef)) {}
    // Returns null if there is no record. Also returns null, and logs an error, if its table row is missing.
    static Ref<WillowOrderData> GetWillowOrderData(Ref<Orvo::WillowOrder> willowOrder);

    const Ref<Orvo::WillowOrder> WillowOrder;
    const Ref<Blueprint::WillowOrder> WillowOrderRef;

    Status GetStatus() const override;
    std::vector<OrderBox> Boxes() const override;
};

// The task to use a facility a number of times. Each visitor can help once.
class FacilityAttractionData final : public TimedTaskData {
public:
    explicit FacilityAttractionData(Ref<Orvo::FacilityAttraction> facilityAttraction)
        : FacilityAttraction(std::move(facilityAttraction)) {}

    const Ref<Orvo::FacilityAttraction> FacilityAttraction;

    // Returns true if the time is up and the goal hasn't been reached. If it has, the reward can still be collected.
    bool IsExpired() const;
    // Returns true if the task is running, its goal hasn't been reached, and the player is the owner or can still help.
    bool IsShowMark() const;
};
