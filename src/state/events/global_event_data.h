#pragma once
#include "protocol/names.h"

// The state of the world event, as last fetched: the total score of all players, and their ranking.
class GlobalEventData final : public Obj {
public:
    void SetEventData(int32_t worldActionRef, Ref<Orvo::WorldActionEventProgress> progress);
    bool IsExpiredGlobalEventData() const; // the state must be fetched, for the first time or again
    bool IsEnableRankingReward() const;    // the ranking is final, and the player is in it

    DateTime expiredTime;
    int32_t worldEventRef = 0;
    int32_t myRank = 0;
    int64_t worldRecord = 0;
    bool finalData = false;
    List<Ref<Orvo::WorldActionEventRankingRecord>> recordList; // may be null
};
