/*
 * Copies the fetched progress of the world event into one object, whose two checks then work from
 * that copy without another request.
 */
#include "state/events/global_event_data.h"
#include "core/game/server_clock.h"
#include "protocol/goal_event.h"
#include "protocol/lookup.h"
#include "state/data_manager.h"

void GlobalEventData::SetEventData(int32_t worldActionRef, Ref<Orvo::WorldActionEventProgress> progress) {
    worldEventRef = worldActionRef;
    expiredTime = progress->ExpireAt;
    myRank = progress->MyRank;
    recordList = progress->RecordList;
    worldRecord = progress->WorldScore;
    finalData = progress->FinalRecord;
}

// An object that was never filled still has the default expiredTime, so it asks for a fetch at
// once.
bool GlobalEventData::IsExpiredGlobalEventData() const { return expiredTime <= ServerClock->Now(); }

bool GlobalEventData::IsEnableRankingReward() const {
    int64_t me = DataManager::Instance().MyAvatarID;
    return finalData && FindFirst(recordList, [me](auto& record) { return record.AvatarId == me; });
}
