#include "services/rules/people/rankings.h"
#include "protocol/achievement.h"
#include "protocol/avatar.h"
#include "protocol/constant.h"
#include "protocol/ranking.h"
#include "services/rules/people/friends.h"
#include "services/rules/player.h"

namespace Rules {
// Scores are stored for each day and category, under a number made of both.
static int64_t NumberOf(int64_t dayNo, Blueprint::RankingCategory category) { return dayNo * 10 + int64_t(category); }

static void ForgetScoresBefore(int64_t dayNo) {
    constexpr auto lastCategory = Blueprint::RankingCategory(9);
    for (int64_t number : AllKept<Ranking>())
        if (number > NumberOf(AllTime, lastCategory) && number < NumberOf(dayNo, {})) Forget<Ranking>(number);
}

void Score(int64_t player, Blueprint::RankingCategory category, int points) {
    if (IsNeighbour(player) || player == NpcTownId || points <= 0) return;
    const int64_t today = DayNo();
    if (!Kept<Ranking>(NumberOf(today, category))) ForgetScoresBefore(today - DaysToCollect);
    for (int64_t dayNo : {AllTime, today}) {
        auto scores = Keep<Ranking>(NumberOf(dayNo, category)).RecordList;
        auto mine = Find(scores, &RankingRecord::AvatarId, player);
        if (!mine) mine = Add(scores, Make<RankingRecord>(/*Rank=*/0, /*Score=*/0, player));
        mine->Score += points;
    }
}

int64_t ScoreOf(int64_t player, Blueprint::RankingCategory category, int64_t dayNo) {
    auto scores = Kept<Ranking>(NumberOf(dayNo, category));
    auto mine = scores ? Find(scores->RecordList, &RankingRecord::AvatarId, player) : nullptr;
    return mine ? mine->Score : 0;
}

int64_t FamePointsOf(int64_t player) {
    auto bag = Kept<AvatarBag>(player);
    return bag ? bag->AvatarFame->FamePoint : PersonOf(player)->fame;
}

// Each follower counts as one visitor a day.
static void CountFollowers() {
    if (DayNo(std::exchange(Moment("FollowersCounted"), Now())) == DayNo()) return;
    Score(MyId(), Blueprint::RankingCategory::TownVisitor, int(FollowersOf(MyId()).size()));
}

// The same visitor counts once an hour.
ON(Arrival) {
    if (TownId() == MyId()) return CountFollowers();
    if (IsNeighbour(TownId()) || TownId() == NpcTownId) return;
    const TimeSpan pause = Minutes(Constant(Blueprint::ConstantType::RankingTownVisitCoolTimeMinute));
    auto& countedAt = Moment("VisitBy" + std::to_string(MyId()), TownId());
    if (Now() < countedAt + pause) return;
    countedAt = Now();
    Score(TownId(), Blueprint::RankingCategory::TownVisitor, 1);
}
}
