/*
 * Adds points to one stored list of scores per day and category, and to a second list under day 0
 * that holds the running total. The first score of a day in a category also deletes old lists.
 * Lookups only read, and give 0 for a player without a record. Arrivals feed the visitor category:
 * a guest earns a point for a real player's town, and coming home turns one's followers into
 * points once a day.
 */
#include "services/rules/people/rankings.h"
#include "protocol/achievement.h"
#include "protocol/avatar.h"
#include "protocol/constant.h"
#include "protocol/ranking.h"
#include "services/rules/people/friends.h"
#include "services/rules/player.h"

namespace Rules {
// Scores are stored for each day and category, under a number that combines both.
static int64_t NumberOf(int64_t dayNo, Blueprint::RankingCategory category) { return dayNo * 10 + int64_t(category); }

static void ForgetScoresBefore(int64_t dayNo) {
    constexpr auto lastCategory = Blueprint::RankingCategory(9);
    // The totals of all days have the numbers 0 to 9, which the lower bound keeps. For day 93, the
    // numbers 10 to 929 are deleted, and 930 is the first one that stays.
    for (int64_t number : StoredNumbers<Ranking>())
        if (number > NumberOf(AllTime, lastCategory) && number < NumberOf(dayNo, {})) DeleteStored<Ranking>(number);
}

void AddScore(int64_t player, Blueprint::RankingCategory category, int points) {
    if (IsSimulated(player) || player == NpcTownId || points <= 0) return;
    const int64_t today = DayNo();
    // Has to come before the loop, which creates today's list. After that, the list would be found
    // and nothing old deleted.
    if (!FindStored<Ranking>(NumberOf(today, category))) ForgetScoresBefore(today - DaysToCollect);
    for (int64_t dayNo : {AllTime, today}) {
        auto scores = StoredOrNew<Ranking>(NumberOf(dayNo, category)).RecordList;
        auto mine = Find(scores, &RankingRecord::AvatarId, player);
        if (!mine) mine = Add(scores, Make<RankingRecord>(/*Rank=*/0, /*Score=*/0, player));
        mine->Score += points;
    }
}

int64_t ScoreOf(int64_t player, Blueprint::RankingCategory category, int64_t dayNo) {
    auto scores = FindStored<Ranking>(NumberOf(dayNo, category));
    auto mine = scores ? Find(scores->RecordList, &RankingRecord::AvatarId, player) : nullptr;
    return mine ? mine->Score : 0;
}

int64_t FamePointsOf(int64_t player) {
    auto bag = FindStored<AvatarBag>(player);
    return bag ? bag->AvatarFame->FamePoint : FindSimulatedPlayer(player)->fame;
}

// Each follower counts as one visitor a day.
static void ScoreFollowersAsVisitors() {
    // The exchange stores the new moment before the comparison, so a second arrival on the same
    // day returns here.
    if (DayNo(std::exchange(StoredMoment("FollowersCounted"), Now())) == DayNo()) return;
    AddScore(MyId(), Blueprint::RankingCategory::TownVisitor, int(FollowersOf(MyId()).size()));
}

// Each visitor is counted at most once an hour.
ON(Arrival) {
    if (TownId() == MyId()) return ScoreFollowersAsVisitors();
    if (IsSimulated(TownId()) || TownId() == NpcTownId) return;
    const TimeSpan pause = Minutes(Constant(Blueprint::ConstantType::RankingTownVisitCoolTimeMinute));
    // The key combines guest and town, so a visit to one town doesn't delay the counting in
    // another.
    auto& countedAt = StoredMoment("VisitBy" + std::to_string(MyId()), TownId());
    if (Now() < countedAt + pause) return;
    countedAt = Now();
    AddScore(TownId(), Blueprint::RankingCategory::TownVisitor, 1);
}
}
