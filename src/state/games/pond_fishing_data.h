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
    void Record(int32_t fishSize); // takes the place of the smallest of his three best

    Value<int64_t> PlayerID;
    Value<Ref<Orvo::AvatarBaseInfo>> PlayerInfo;
    Value<int32_t> Rank, PrevRank; // 0: has none
    Value<int32_t> RewardFame;
    Value<std::string> Nickname;
    List<int32_t> FishSizeList;
    Value<int32_t> TotalWeight;
    Value<bool> Rewarded; // has collected the reward
};

// A contest at the town's pond: for a while every catch counts, and the servers rank the players.
class PondFishingContestData final : public Obj {
public:
    explicit PondFishingContestData(Ref<Orvo::PondFishingContest> contest);
    void SetData(Ref<Orvo::PondFishingContest> contest);
    void SortRecord(bool trackTopRankChanges); // by the ranks that the servers gave

    DateTime WillCloseAt, WillNextOpenAt;
    std::vector<Ref<PondFishingPlayerData>> PlayerList;
    Ref<PondFishingPlayerData> MyRecord; // null: the player takes no part
    Value<DateTime> UpdatedAt;
    std::vector<RankChange> topRankChanges; // since the contest began

private:
    void SortPlayers();
};

// The contest of a town, and the player's part in it.
class PondFishingData final : public LockableBase {
public:
    explicit PondFishingData(Ref<Orvo::PondFishingContest> contest);
    void SetContest(Ref<Orvo::PondFishingContest> contest); // null: there is none
    void SortRecord(bool trackTopRankChanges);
    bool CanStart() const; // another contest
    bool IsStarted() const;
    bool HasMyRecord() const; // the player has caught something
    bool IsJoined(int64_t avatarID) const;

    Value<PondFishingContestJoinState> JoinState;
    Ref<Orvo::AvatarPondFishingContestReward> Reward;
    Value<Ref<PondFishingContestData>> Contest;
};

// The contests that other towns hold, as fetched last.
struct PondFishingPaperData final : Obj {
    DateTime ExpireAt;
    List<Ref<Orvo::PondFishingPaperItem>> Items;
};
