#pragma once
#include "protocol/names.h"
#include "state/games/top_ranks.h"
#include "state/lockable_base.h"
#include <vector>

NAMED_ENUM(PondFishingContestJoinState, NotJoined, Joined, Finished, HasReward)

class PondFishingPlayerData final : public Obj {
public:
    explicit PondFishingPlayerData(Ref<Orvo::PondFishingPlayer> player);
    int32_t CalcTotalWeight() const;
    void Record(int32_t fishSize); // adds a catch; once there are three, replaces the smallest one

    Value<int64_t> PlayerID;
    Value<Ref<Orvo::AvatarBaseInfo>> PlayerInfo;
    Value<int32_t> Rank, PrevRank; // 0: none
    Value<int32_t> RewardFame;
    Value<std::string> Nickname;
    List<int32_t> FishSizeList;
    Value<int32_t> TotalWeight;
    Value<bool> Rewarded; // has collected the reward
};

// A fishing contest at the town's pond, for a limited time. The server ranks players by their three heaviest fish.
class PondFishingContestData final : public Obj {
public:
    explicit PondFishingContestData(Ref<Orvo::PondFishingContest> contest);
    void SetData(Ref<Orvo::PondFishingContest> contest);
    void SortRecord(bool trackTopRankChanges); // sorts by the server's ranks

    DateTime WillCloseAt, WillNextOpenAt;
    std::vector<Ref<PondFishingPlayerData>> PlayerList;
    Ref<PondFishingPlayerData> MyRecord; // null: the player isn't taking part
    Value<DateTime> UpdatedAt;
    std::vector<RankChange> topRankChanges; // changes in the top three that the rank board hasn't shown yet

private:
    void SortPlayers();
};

// A town's contest, and the player's part in it.
class PondFishingData final : public LockableBase {
public:
    explicit PondFishingData(Ref<Orvo::PondFishingContest> contest);
    void SetContest(Ref<Orvo::PondFishingContest> contest); // null: there is no contest
    void SortRecord(bool trackTopRankChanges);
    bool CanStart() const; // a new contest can start
    bool IsStarted() const;
    bool HasMyRecord() const; // the player has caught something
    bool IsJoined(int64_t avatarID) const;

    Value<PondFishingContestJoinState> JoinState;
    Ref<Orvo::AvatarPondFishingContestReward> Reward;
    Value<Ref<PondFishingContestData>> Contest;
};

// The contests in other towns, as last fetched.
struct PondFishingPaperData final : Obj {
    DateTime ExpireAt;
    List<Ref<Orvo::PondFishingPaperItem>> Items;
};
