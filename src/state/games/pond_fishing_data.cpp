/*
 * Turns the server's contest message into the models that the game watches, and answers questions
 * about the contest's times and the player's part in it. SetContest builds a fresh
 * PondFishingContestData, has SortRecord look up the player's own record and order the list, and
 * then derives JoinState from that record and the closing time. MyRecord is a reference found by
 * SortRecord, so SortRecord has to run again after the player list is refilled. Times from the
 * contest are compared with the server's clock, while UpdatedAt is taken from the local one.
 */
#include "state/games/pond_fishing_data.h"
#include "core/game/server_clock.h"
#include "engine/time/local_clock.h"
#include "protocol/fish.h"
#include "state/data_manager.h"
#include <algorithm>
#include <functional>
#include <numeric>

// TotalWeight is computed from FishSizeList, so that field must stay declared before it: members
// are initialized in the order of their declaration. PrevRank starts equal to Rank.
PondFishingPlayerData::PondFishingPlayerData(Ref<Orvo::PondFishingPlayer> player)
    : PlayerID(player->PlayerId()), PlayerInfo(player->PlayerInfo), Rank(player->Rank), PrevRank(player->Rank),
      RewardFame(player->RewardFame), Nickname(player->Nickname),
      FishSizeList(player->FishSizeList ? player->FishSizeList : New<List<int32_t>>()), TotalWeight(CalcTotalWeight()),
      Rewarded(player->Rewarded) {}

int32_t PondFishingPlayerData::CalcTotalWeight() const {
    return std::accumulate(FishSizeList.begin(), FishSizeList.end(), 0);
}

// The list needn't be sorted. With catches of 900, 500 and 700, a catch of 800 takes the place of
// the 500, and TotalWeight goes from 2100 to 2400.
void PondFishingPlayerData::Record(int32_t fishSize) {
    constexpr size_t catchesThatCount = 3;
    if (FishSizeList.size() < catchesThatCount)
        FishSizeList.push_back(fishSize);
    else
        *std::min_element(FishSizeList.begin(), FishSizeList.begin() + catchesThatCount) = fishSize;
    TotalWeight = CalcTotalWeight();
}

PondFishingContestData::PondFishingContestData(Ref<Orvo::PondFishingContest> contest) { SetData(contest); }

// Replaces the records with new objects but leaves MyRecord pointing at the old one until the next
// SortRecord.
void PondFishingContestData::SetData(Ref<Orvo::PondFishingContest> contest) {
    WillCloseAt = contest->WillCloseAt;
    WillNextOpenAt = contest->WillNextOpenAt;
    PlayerList.clear();
    if (contest->PlayerList)
        for (auto& player : contest->PlayerList) PlayerList.push_back(New<PondFishingPlayerData>(player));
}

void PondFishingContestData::SortPlayers() {
    constexpr int32_t unranked = 100; // behind all others
    for (auto& player : PlayerList) std::ranges::sort(player->FishSizeList, std::greater());
    // Rank 0 would come first if it were compared as it is, so it counts as 100: ranks 2, 0, 1 end
    // up as 1, 2, 0. The sort is stable, so players with equal ranks keep their order.
    std::ranges::stable_sort(PlayerList, {}, [](auto& p) { return p->Rank ? p->Rank.Get() : unranked; });
}

void PondFishingContestData::SortRecord(bool trackTopRankChanges) {
    int64_t me = DataManager::Instance().MyAvatarID;
    auto mine = std::ranges::find_if(PlayerList, [me](auto& p) { return p->PlayerID == me; });
    MyRecord = mine == PlayerList.end() ? nullptr : *mine;
    // The tracker has to see the top three both before and after the sort, so it gets the sort as
    // a callback.
    if (trackTopRankChanges)
        SortAndTrackTopRanks(PlayerList, topRankChanges, [&] { SortPlayers(); });
    else
        SortPlayers();
    // Comes last, so that whoever is notified finds MyRecord and the new order in place.
    UpdatedAt.SetAndNotify(LocalClock::Now());
}

PondFishingData::PondFishingData(Ref<Orvo::PondFishingContest> contest) { SetContest(contest); }

void PondFishingData::SetContest(Ref<Orvo::PondFishingContest> contest) {
    using enum PondFishingContestJoinState;
    Contest = contest ? New<PondFishingContestData>(contest) : nullptr;
    SortRecord(false);
    auto mine = contest ? Contest.Get()->MyRecord : nullptr;
    // Needs the MyRecord that SortRecord has just set. A player who took part stays Finished after
    // the contest closes until the record says Rewarded, and then counts as NotJoined.
    JoinState = !mine ? NotJoined : IsStarted() ? Joined : mine->Rewarded ? NotJoined : Finished;
}

void PondFishingData::SortRecord(bool trackTopRankChanges) {
    if (auto contest = Contest.Get()) contest->SortRecord(trackTopRankChanges);
}

bool PondFishingData::CanStart() const {
    auto contest = Contest.Get();
    DateTime now = ServerClock->Now();
    // Both times must have passed. If a contest closes at 10:00 and the next may open at 12:00,
    // then at 11:00 both IsStarted and CanStart are false.
    return !contest || (contest->WillCloseAt < now && contest->WillNextOpenAt < now);
}

bool PondFishingData::IsStarted() const {
    auto contest = Contest.Get();
    return contest && contest->WillCloseAt > ServerClock->Now();
}

bool PondFishingData::HasMyRecord() const {
    auto contest = Contest.Get();
    return contest && contest->MyRecord && contest->MyRecord->CalcTotalWeight() > 0;
}

bool PondFishingData::IsJoined(int64_t avatarID) const {
    auto contest = Contest.Get();
    return contest && std::ranges::any_of(contest->PlayerList, [=](auto& p) { return p->PlayerID == avatarID; });
}
