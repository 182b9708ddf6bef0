#pragma once
#include "engine/rx/value.h"
#include "protocol/names.h"

NAMED_ENUM(RaceOrderTaskState, Unknown, Accept, Drop, Close, Fail)
NAMED_ENUM(RaceRewardCollectState, Unknown, RewardAdded, ResultRewardCollected, RankRewardCollected = 4) // bits

// A task that the player has taken in the guild's race.
class AvatarGuildRaceOrderTaskData final : public Obj {
public:
    explicit AvatarGuildRaceOrderTaskData(Ref<Orvo::AvatarGuildRaceOrderTask> task);
    void SetState(Orvo::GuildRaceOrderTaskState state); // one that this client doesn't know is Unknown

    Value<int32_t> OrderRef;
    Value<int32_t> TaskNo;
    Value<int16_t> TaskValue; // how much of it is done
    Value<DateTime> ExpireAt;
    Value<RaceOrderTaskState> State;
};

// The player's own share in one turn of the guild's race: the tasks, and which rewards have been collected.
class AvatarGuildRaceOrderData final : public Obj {
public:
    Value<bool> ActiveTask; // an accepted task has been added
    Value<int16_t> ActiveTaskValue;
    Value<int64_t> TurnID;
    std::vector<Ref<AvatarGuildRaceOrderTaskData>> TaskList;
    Value<RaceRewardCollectState> State;

    void SetAvatarGuildRaceOrderData(Ref<Orvo::AvatarGuildRace> raceOrder); // in place of all that it held; may be null
    void NewOrderTask(Ref<AvatarGuildRaceOrderTaskData> task);
    void ClearOrderTask(); // the tasks; the turn and its rewards stay
    void ResetOrderTask(); // everything

    void SetRewardCollectState(Orvo::GuildRaceRewardCollectState state); // adds its bits, one by one
    static RaceRewardCollectState GetRewardCollectState(Orvo::GuildRaceRewardCollectState state); // of a single bit
    bool CheckRaceRewardCollectState(Orvo::GuildRaceRewardCollectState state) const; // ask for one bit at a time

    Ref<AvatarGuildRaceOrderTaskData> GetActiveTaskOrder() const; // the accepted one; null: there is none
    Ref<AvatarGuildRaceOrderTaskData> GetTaskOrder(int32_t taskNo) const;
    bool IsExistAcceptTaskOrder() const { return bool(GetActiveTaskOrder()); }
    bool IsShowRewardIcon() const { return false; }
};
