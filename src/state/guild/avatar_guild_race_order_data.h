#pragma once
#include "engine/rx/value.h"
#include "protocol/names.h"

NAMED_ENUM(RaceOrderTaskState, Unknown, Accept, Drop, Close, Fail)
NAMED_ENUM(RaceRewardCollectState, Unknown, RewardAdded, ResultRewardCollected, RankRewardCollected = 4) // bit flags

// A task that the player has taken on in the guild race.
class AvatarGuildRaceOrderTaskData final : public Obj {
public:
    explicit AvatarGuildRaceOrderTaskData(Ref<Orvo::AvatarGuildRaceOrderTask> task);
    void SetState(Orvo::GuildRaceOrderTaskState state); // a state unknown to this client becomes Unknown

    Value<int32_t> OrderRef;
    Value<int32_t> TaskNo;
    Value<int16_t> TaskValue; // how much of the task is done
    Value<DateTime> ExpireAt;
    Value<RaceOrderTaskState> State;
};

// The player's part in one turn of the guild race: their tasks, and which rewards they have collected.
class AvatarGuildRaceOrderData final : public Obj {
public:
    Value<bool> ActiveTask; // the player has accepted a task, which may be over by now
    Value<int16_t> ActiveTaskValue;
    Value<int64_t> TurnID;
    std::vector<Ref<AvatarGuildRaceOrderTaskData>> TaskList;
    Value<RaceRewardCollectState> State;

    void SetAvatarGuildRaceOrderData(Ref<Orvo::AvatarGuildRace> raceOrder); // replaces everything; may be null
    void NewOrderTask(Ref<AvatarGuildRaceOrderTaskData> task);
    void ClearOrderTask(); // clears the tasks, but keeps the turn and its rewards
    void ResetOrderTask(); // clears everything

    void SetRewardCollectState(Orvo::GuildRaceRewardCollectState state); // adds its bits to State, one at a time
    static RaceRewardCollectState GetRewardCollectState(Orvo::GuildRaceRewardCollectState state); // takes a single bit
    bool CheckRaceRewardCollectState(Orvo::GuildRaceRewardCollectState state) const; // `state`: a single bit

    Ref<AvatarGuildRaceOrderTaskData> GetActiveTaskOrder() const; // the accepted task; null: there is none
    Ref<AvatarGuildRaceOrderTaskData> GetTaskOrder(int32_t taskNo) const;
    bool IsExistAcceptTaskOrder() const { return bool(GetActiveTaskOrder()); }
    bool IsShowRewardIcon() const { return false; }
};
