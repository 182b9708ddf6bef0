/*
 * Keeps the client's copy of the player's tasks and reward flags for one turn of the guild race.
 * SetAvatarGuildRaceOrderData resets everything and rebuilds it from the server's object, passing
 * each task through NewOrderTask and the flags through SetRewardCollectState. The server's enums
 * are translated into the client's own on the way in, and queries about rewards use the same
 * translation.
 */
#include "state/guild/avatar_guild_race_order_data.h"
#include "protocol/guild_race.h"
#include "protocol/lookup.h"

AvatarGuildRaceOrderTaskData::AvatarGuildRaceOrderTaskData(Ref<Orvo::AvatarGuildRaceOrderTask> task)
    : OrderRef(task->OrderRef), TaskNo(task->TaskNo), TaskValue(task->TaskValue), ExpireAt(task->ExpireAt) {
    SetState(task->State);
}

void AvatarGuildRaceOrderTaskData::SetState(Orvo::GuildRaceOrderTaskState state) {
    using enum Orvo::GuildRaceOrderTaskState;
    // Matches the states by name, so the two enums needn't use the same numbers.
    switch (state) {
    case Accept: State = RaceOrderTaskState::Accept; break;
    case Drop: State = RaceOrderTaskState::Drop; break;
    case Close: State = RaceOrderTaskState::Close; break;
    case Fail: State = RaceOrderTaskState::Fail; break;
    default: State = RaceOrderTaskState::Unknown;
    }
}

void AvatarGuildRaceOrderData::SetAvatarGuildRaceOrderData(Ref<Orvo::AvatarGuildRace> raceOrder) {
    // Must come first: NewOrderTask appends and SetRewardCollectState adds bits, so old tasks and
    // flags would otherwise survive into the new data.
    ResetOrderTask();
    if (!raceOrder) return;
    TurnID = raceOrder->TurnId;
    for (auto& task : OrEmpty(raceOrder->TaskList)) NewOrderTask(New<AvatarGuildRaceOrderTaskData>(task));
    SetRewardCollectState(raceOrder->RewardCollectState);
}

void AvatarGuildRaceOrderData::NewOrderTask(Ref<AvatarGuildRaceOrderTaskData> task) {
    TaskList.push_back(task);
    // A task in another state is listed but leaves the active task's fields as they are.
    if (task->State != RaceOrderTaskState::Accept) return;
    ActiveTaskValue = task->TaskValue;
    ActiveTask = true;
}

void AvatarGuildRaceOrderData::ClearOrderTask() {
    TaskList.clear();
    ActiveTask = false;
}

void AvatarGuildRaceOrderData::ResetOrderTask() {
    ClearOrderTask();
    ActiveTaskValue = 0;
    TurnID = 0;
    State = RaceRewardCollectState::Unknown;
}

void AvatarGuildRaceOrderData::SetRewardCollectState(Orvo::GuildRaceRewardCollectState state) {
    using enum Orvo::GuildRaceRewardCollectState;
    // Bits are added and never removed here. If State is RewardAdded (1) and `state` carries
    // ResultRewardCollected (2), State becomes 3; adding RankRewardCollected (4) makes it 7.
    for (auto bit : {RankRewardCollected, ResultRewardCollected, RewardAdded})
        if (int32_t(state) & int32_t(bit))
            State = RaceRewardCollectState(int32_t(State.Get()) | int32_t(GetRewardCollectState(bit)));
}

RaceRewardCollectState AvatarGuildRaceOrderData::GetRewardCollectState(Orvo::GuildRaceRewardCollectState state) {
    using enum Orvo::GuildRaceRewardCollectState;
    switch (state) {
    case RewardAdded: return RaceRewardCollectState::RewardAdded;
    case ResultRewardCollected: return RaceRewardCollectState::ResultRewardCollected;
    case RankRewardCollected: return RaceRewardCollectState::RankRewardCollected;
    default: return RaceRewardCollectState::Unknown;
    }
}

bool AvatarGuildRaceOrderData::CheckRaceRewardCollectState(Orvo::GuildRaceRewardCollectState state) const {
    int32_t bit = int32_t(GetRewardCollectState(state));
    // A `state` that isn't exactly one of the three flags is translated to 0, and for 0 this
    // comparison is true. Pass one flag at a time.
    return (int32_t(State.Get()) & bit) == bit;
}

Ref<AvatarGuildRaceOrderTaskData> AvatarGuildRaceOrderData::GetActiveTaskOrder() const {
    // Looks at the tasks' present states, not at ActiveTask, which stays true when a listed task
    // changes state later.
    for (auto& task : TaskList)
        if (task->State == RaceOrderTaskState::Accept) return task;
    return nullptr;
}

Ref<AvatarGuildRaceOrderTaskData> AvatarGuildRaceOrderData::GetTaskOrder(int32_t taskNo) const {
    for (auto& task : TaskList)
        if (task->TaskNo == taskNo) return task;
    return nullptr;
}
