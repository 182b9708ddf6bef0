// Events with a ladder of steps. The server counts what the player does, and each step has a reward for reaching its
// goal.
#pragma once
#include "state/events/event_data.h"

class IAchieveEventData : public EventData {
public:
    using EventData::EventData;
    virtual DateTime RefreshAt() const = 0; // when the ladder of a repeating event next starts over
    virtual std::string ImageTitle() const = 0;
    virtual std::string Message() const = 0;
};

// Base class of the three kinds of events with a ladder of rewards. An event is marked as new if the player hasn't
// looked at it today (or at all, if IsNewOnlyOnce), or if the reward for its next step can be collected.
template<class Definition, class Progress> class LadderEventData : public IAchieveEventData {
public:
    LadderEventData(PayEventType eventType, Ref<Definition> data, Ref<Progress> avatarData)
        : IAchieveEventData(eventType), Data(std::move(data)), AvatarData(std::move(avatarData)) {}

    Ref<Definition> Data;
    Ref<Progress> AvatarData;

    void UpdateData() override;       // also resets the progress of a cycle that has ended
    bool IsComplete() const override; // all rewards are collected; never true for a repeating event
    bool IsDailyNew() const override;
    void RemoveDailyNew() override;
    DateTime RefreshAt() const override;
    std::string ImageTitle() const override;
    std::string Message() const override;

protected:
    virtual DateTime CycleEndAt() const = 0; // only called if AvatarData isn't null
    virtual DateTime LastsUntil() const;
    virtual bool IsNewOnlyOnce() const; // marked as new only once, rather than every day
};
extern template class LadderEventData<Orvo::MoneyAchieveEvent, Orvo::AvatarMoneyAchieveEvent>;
extern template class LadderEventData<Orvo::GoalAchieveEvent, Orvo::AvatarGoalAchieveEvent>;
extern template class LadderEventData<Orvo::GoalItemEvent, Orvo::AvatarGoalItemEvent>;

// Rewards the player for spending crystals. As in the two classes below, Get returns null and logs an error if the
// event has no steps.
class MoneyAchieveEventData final : public LadderEventData<Orvo::MoneyAchieveEvent, Orvo::AvatarMoneyAchieveEvent> {
public:
    using LadderEventData::LadderEventData;
    static Ref<MoneyAchieveEventData> Get(
        Ref<Orvo::MoneyAchieveEvent> data, Ref<Orvo::AvatarMoneyAchieveEvent> avatarData);
    bool IsActive() const override;

private:
    DateTime CycleEndAt() const override;
};

// Rewards the player for repeating an action, such as harvesting. Players can only begin within a range of levels, but
// can continue above it. Until their next login, they can also continue after the event's end.
class GoalAchieveEventData final : public LadderEventData<Orvo::GoalAchieveEvent, Orvo::AvatarGoalAchieveEvent> {
public:
    using LadderEventData::LadderEventData;
    static Ref<GoalAchieveEventData> Get(
        Ref<Orvo::GoalAchieveEvent> data, Ref<Orvo::AvatarGoalAchieveEvent> avatarData);
    bool IsActive() const override;

private:
    DateTime CycleEndAt() const override;
};

// Rewards the player for repeating an action, but only once they have bought the event. The rewards can be collected
// until RewardExpireAt, even after the sale has ended.
class GoalItemEventData final : public LadderEventData<Orvo::GoalItemEvent, Orvo::AvatarGoalItemEvent> {
public:
    using LadderEventData::LadderEventData;
    static Ref<GoalItemEventData> Get(Ref<Orvo::GoalItemEvent> data, Ref<Orvo::AvatarGoalItemEvent> avatarData);
    bool IsActive() const override;

private:
    DateTime CycleEndAt() const override;
    DateTime LastsUntil() const override;
    bool IsNewOnlyOnce() const override { return false; }
};
