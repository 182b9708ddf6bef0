// Events with a ladder of steps: the server counts what the player does, and each step pays when its goal is reached.
#pragma once
#include "state/events/event_data.h"

class IAchieveEventData : public EventData {
public:
    using EventData::EventData;
    virtual DateTime RefreshAt() const = 0; // when the ladder of a repeating event next begins anew
    virtual std::string ImageTitle() const = 0;
    virtual std::string Message() const = 0;
};

// What the three kinds share. One is marked when it is new to the player, or the reward of its next step waits.
template<class Definition, class Progress> class LadderEventData : public IAchieveEventData {
public:
    LadderEventData(PayEventType eventType, Ref<Definition> data, Ref<Progress> avatarData)
        : IAchieveEventData(eventType), Data(std::move(data)), AvatarData(std::move(avatarData)) {}

    Ref<Definition> Data;
    Ref<Progress> AvatarData;

    void UpdateData() override;       // also takes the progress of a cycle that has ended back to zero
    bool IsComplete() const override; // all steps are collected; never of a repeating event
    bool IsDailyNew() const override;
    void RemoveDailyNew() override;
    DateTime RefreshAt() const override;
    std::string ImageTitle() const override;
    std::string Message() const override;

protected:
    virtual DateTime CycleEndAt() const = 0; // asked only when there is progress
    virtual DateTime LastsUntil() const;
    virtual bool IsNewOnlyOnce() const; // in place of every day
};
extern template class LadderEventData<Orvo::MoneyAchieveEvent, Orvo::AvatarMoneyAchieveEvent>;
extern template class LadderEventData<Orvo::GoalAchieveEvent, Orvo::AvatarGoalAchieveEvent>;
extern template class LadderEventData<Orvo::GoalItemEvent, Orvo::AvatarGoalItemEvent>;

// Counts money spent. As with the other two, Get logs an error and gives null for an event without steps.
class MoneyAchieveEventData final : public LadderEventData<Orvo::MoneyAchieveEvent, Orvo::AvatarMoneyAchieveEvent> {
public:
    using LadderEventData::LadderEventData;
    static Ref<MoneyAchieveEventData> Get(
        Ref<Orvo::MoneyAchieveEvent> data, Ref<Orvo::AvatarMoneyAchieveEvent> avatarData);
    bool IsActive() const override;

private:
    DateTime CycleEndAt() const override;
};

// Counts an action, for players of certain levels. Whoever has begun may go on beyond its time and highest level.
class GoalAchieveEventData final : public LadderEventData<Orvo::GoalAchieveEvent, Orvo::AvatarGoalAchieveEvent> {
public:
    using LadderEventData::LadderEventData;
    static Ref<GoalAchieveEventData> Get(
        Ref<Orvo::GoalAchieveEvent> data, Ref<Orvo::AvatarGoalAchieveEvent> avatarData);
    bool IsActive() const override;

private:
    DateTime CycleEndAt() const override;
};

// A ladder that is bought. It then pays until its RewardExpireAt, also after the sale has ended.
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
