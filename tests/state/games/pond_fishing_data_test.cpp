/*
 * Checks that pond fishing data sorts a contest's players by the ranks in their records, notes
 * moves among the first three and derives the player's join state. Contest builds the records, and
 * Order turns the sorted list into text. NewMyAvatar comes before the data in each test, since the
 * player's own record is found by avatar.
 */
#include "foundation/text/format.h"
#include "protocol/avatar.h"
#include "protocol/fish.h"
#include "state/games/pond_fishing_data.h"
#include "state/player_test.h"

using PondFishingDataTest = PlayerTest;

namespace {
Ref<Orvo::PondFishingContest> Contest(DateTime willCloseAt, std::vector<std::pair<int, int>> ranks) { // by avatar
    auto contest = New<Orvo::PondFishingContest>();
    contest->WillCloseAt = willCloseAt;
    contest->PlayerList = New<List<Ref<Orvo::PondFishingPlayer>>>();
    for (auto [id, rank] : ranks) {
        auto player = New<Orvo::PondFishingPlayer>();
        player->PlayerInfo = New<Orvo::AvatarBaseInfo>();
        player->PlayerInfo->AvatarID = id;
        player->Rank = int16_t(rank);
        // Given unsorted, so that a test can see the largest fish being put first.
        player->FishSizeList = {3, 9, 5};
        contest->PlayerList.push_back(player);
    }
    return contest;
}

std::string Order(const PondFishingContestData& contest) {
    std::string ids;
    for (auto& player : contest.PlayerList) ids += std::to_string(player->PlayerID.Get()) + " ";
    return ids;
}
}

TEST_F(PondFishingDataTest, AContestSortsThePlayersByTheirRanks) {
    DataManager::Instance().NewMyAvatar(2);
    PondFishingData pond(Contest(noon + Minutes(1), {{1, 2}, {2, 0}, {3, 1}, {4, 3}}));
    auto& contest = *pond.Contest.Get();
    EXPECT_EQ(Order(contest), "3 1 4 2 ") << "players without a rank come last";
    EXPECT_EQ(contest.MyRecord->FishSizeList[0], 9);
    EXPECT_TRUE(pond.IsStarted() && pond.HasMyRecord() && pond.IsJoined(4) && !pond.CanStart());

    contest.MyRecord->Rank = 1; // as reported by the server: the player leads, and the third falls behind
    // The list keeps the old order 3, 1, 4, 2 until SortRecord, so these indexes mean avatars 3, 1
    // and 4.
    contest.PlayerList[0]->Rank = 2;
    contest.PlayerList[1]->Rank = 3;
    contest.PlayerList[2]->Rank = 4;
    pond.SortRecord(true);
    EXPECT_EQ(Order(contest), "2 3 1 4 ");
    std::string changes;
    for (auto& c : contest.topRankChanges) changes += Format("{0}:{1}>{2} ", c.AvatarID, c.PrevRank, c.FinalRank);
    EXPECT_EQ(changes, "3:1>2 1:2>3 4:3>-1 2:-1>1 ");
    contest.MyRecord->Rank = 2;
    EXPECT_EQ(contest.MyRecord->PrevRank, 1) << "the previous rank stays until the records are sorted again";
}

TEST_F(PondFishingDataTest, AfterAContestItsRewardRemains) {
    using enum PondFishingContestJoinState;
    DataManager::Instance().NewMyAvatar(2);
    PondFishingData pond(nullptr);
    EXPECT_TRUE(pond.JoinState == NotJoined && pond.CanStart() && !pond.IsStarted());
    struct {
        int closesInMinutes, avatar;
        bool rewarded;
        PondFishingContestJoinState state;
    } cases[] = {{1, 2, false, Joined}, {-1, 2, false, Finished}, {-1, 2, true, NotJoined}, {1, 3, false, NotJoined}};
    // One pond serves all cases, so each SetContest has to work the state out anew. A closed
    // contest counts as Finished only while its reward is due, and a contest without avatar 2 as
    // NotJoined.
    for (auto& c : cases) {
        auto contest = Contest(noon + Minutes(c.closesInMinutes), {{c.avatar, 1}});
        contest->PlayerList[0]->Rewarded = c.rewarded;
        pond.SetContest(contest);
        EXPECT_EQ(pond.JoinState.Get(), c.state);
    }
}
