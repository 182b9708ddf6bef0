/*
 * Turns the two server types of player ranking into one PlayerRanking, so that the view needs no
 * separate code for fame. Both Of overloads go through the same template, which relies on the two
 * types having equally named fields.
 */
#include "features/rankings/player_ranking.h"
#include "protocol/achievement.h"
#include "protocol/list_search.h"
#include "protocol/ranking.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include <algorithm>

// Converts a record. The local player gets their current name, which may have changed since the ranking was made.
template<class Record> static RankedPlayer Ranked(const Record& record) {
    std::string name = IsMe(record.AvatarId) ? DataManager::Instance().MyAvatar->Nickname.Get() : record.Nickname;
    return {record.Rank, record.Score, record.AvatarId, name, record.LevelPoint};
}

template<class Ranking> static PlayerRanking RankingOf(const Ref<Ranking>& ranking) {
    PlayerRanking result;
    // No ranking gives no players, no own record and an empty closing time.
    if (!ranking) return result;
    for (auto& record : OrEmpty(ranking->RecordList)) result.players.push_back(Ranked(*record));
    // Stable, so players who share a rank keep the order in which the server listed them.
    std::ranges::stable_sort(result.players, {}, &RankedPlayer::Rank);
    if (ranking->MyRecord) result.mine = Ranked(*ranking->MyRecord);
    result.topRanker = RankerOf(ranking->TopRanker);
    result.closesAt = ranking->TurnCloseAt;
    return result;
}

PlayerRanking PlayerRanking::Of(Ref<Orvo::FameRanking> ranking) { return RankingOf(ranking); }
PlayerRanking PlayerRanking::Of(Ref<Orvo::Ranking> ranking) { return RankingOf(ranking); }

// The result is an index into the sorted players, not a rank.
int PlayerRanking::IndexOf(int64_t avatarID) const {
    auto found = std::ranges::find(players, avatarID, &RankedPlayer::AvatarId);
    return found == players.end() ? -1 : int(found - players.begin());
}
