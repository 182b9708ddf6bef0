// The rankings of players. Real players have the scores that they earned. Those of simulated players are calculated
// from their ID and the time.
#include "protocol/achievement.h"
#include "protocol/avatar.h"
#include "protocol/outfit.h"
#include "protocol/ranking.h"
#include "services/rules/events/event_records.h"
#include "services/rules/people/rankings.h"
#include "services/rules/player.h"

namespace Rules {
using Category = Blueprint::RankingCategory;
using Period = Blueprint::RankingPeriod;

// A category added here also needs a row in `ranges` in FullDayScore, which is indexed by the
// number of the category.
static constexpr Category categories[] = {
    Category::TownVisitor, Category::RaftPoint, Category::PondFishing, Category::LemurScore};

// Must run before a category from a request is used, because FullDayScore uses it as an index
// without a check.
static void NeedCategory(Category category) {
    Need(std::ranges::count(categories, category) == 1, RankingResult::BadRankingRef);
}

// ---- the simulated players

// Returns this person's score for a full day. Each category has a different person at the top.
static double FullDayScore(const Person& person, Category category) {
    struct Range {
        double least, most;
    };
    // The empty rows only fill places. They can't give a score, because `most / least` would be 0
    // divided by 0.
    constexpr Range ranges[] = {{}, {1, 30}, {20, 3000}, {300, 40000}, {}, {20, 2500}};
    // With 10 people, steps of 7 give 0, 7, 4, 1 and so on, a different place for each. With 14,
    // the first and third person would both get 0.
    constexpr size_t step = 7; // must be coprime to the number of simulated players
    auto [least, most] = ranges[size_t(category)];
    // The position comes from the address of `person`, so it must be an element of
    // SimulatedPlayers() itself, not a copy. There must be at least two of them, or the division
    // below is by 0.
    size_t all = SimulatedPlayers().size(),
           keenness = (size_t(&person - SimulatedPlayers().data()) * step + size_t(category) * 5) % all;
    // Grows by a constant factor from place to place, so high scores are rare: between 20 and
    // 3000, the middle place gets about 245, not 1510.
    return least * std::pow(most / least, double(keenness) / double(all - 1));
}

// The score for a day grows as the day passes and is final once it is over. The all-time score is
// the full-day score times the days since `firstDay`, at least 30, plus today's score so far. For
// example, an aim of 100 after 10 days gives 3000 plus today's.
static int64_t ScoreOfPerson(const Person& person, Category category, int64_t dayNo) {
    constexpr int64_t firstDay = 739890; // all-time scores begin on this day
    constexpr int64_t fewestDays = 30;
    double aim = FullDayScore(person, category);
    if (dayNo == AllTime)
        return int64_t(aim * double(std::max(DayNo() - firstDay, fewestDays))) +
               ScoreOfPerson(person, category, DayNo());
    // From 0.7 to just under 1.3. The dice depend only on the person and the day, so the score
    // doesn't jump between requests, and past days can be calculated again with the same result.
    double mood = 0.7 + 0.6 * double(DiceOf(person.id, StartOfDay(dayNo))() % 100) / 100;
    // An aim of 200 with a mood of 1.0 gives 50 after a quarter of the day. The clamp gives 1 for
    // past days and 0 for future ones.
    double passed = std::clamp((Now() - StartOfDay(dayNo)).Seconds() / Days(1).Seconds(), 0.0, 1.0);
    return int64_t(aim * mood * passed);
}

// ---- the standings

namespace {
struct PlayerScore {
    int64_t player, score;
};
}

static std::vector<int64_t> AllPlayers() {
    std::vector<int64_t> players;
    for (auto& person : SimulatedPlayers()) players.push_back(person.id);
    // Simulated players may have stored records too; they are skipped here because the loop above
    // has already added them.
    for (int64_t id : StoredNumbers<AvatarBag>())
        if (!IsSimulated(id) && id != NpcTownId) players.push_back(id);
    return players;
}

template<class F> static std::vector<PlayerScore> StandingsBy(F score) { // the best first; if equal, the lowest ID
    std::vector<PlayerScore> standings;
    for (int64_t id : AllPlayers()) standings.push_back({id, score(id)});
    // The score is negated so that one ascending comparison puts high scores first but low IDs
    // first among equals: scores of 80 for player 9 and 50 for players 7 and 3 give 9, 3, 7.
    std::ranges::sort(
        standings, [](auto& a, auto& b) { return std::pair(-a.score, a.player) < std::pair(-b.score, b.player); });
    return standings;
}

static std::vector<PlayerScore> StandingsIn(Category category, int64_t dayNo) {
    return StandingsBy([=](int64_t id) {
        auto person = FindSimulatedPlayer(id);
        return person ? ScoreOfPerson(*person, category, dayNo) : ScoreOf(id, category, dayNo);
    });
}

// Counts from 1. A player who isn't in the standings would get the rank after the last one.
static int RankOf(int64_t player, const std::vector<PlayerScore>& standings) {
    return int(std::ranges::find(standings, player, &PlayerScore::player) - standings.begin()) + 1;
}

// Reads the preview without a check, so rules that take the ID from a request must check it first.
template<class Ranker> static Ref<Ranker> LookOf(int64_t player) {
    auto preview = PreviewOf(player);
    return Make<Ranker>(preview->Gender, preview->Outfit, preview->TownId);
}

// Goes through all standings, not only the first `most`, so that MyRecord is set even for a player
// too low for the list. Equal scores still get different ranks. The standings must not be empty,
// because the first entry becomes TopRanker.
template<class Record, class Ranker, class Ranking>
static void Fill(Ranking& ranking, const std::vector<PlayerScore>& standings, int most) {
    for (int rank = 1; auto& [player, score] : standings) {
        auto preview = PreviewOf(player);
        auto record = Make<Record>(rank, score, player, preview->Nickname, preview->LevelPoint);
        if (player == MyId()) ranking.MyRecord = record;
        if (rank++ <= most) Add(ranking.RecordList, record);
    }
    ranking.TopRanker = LookOf<Ranker>(standings.front().player);
}

// ---- rankings by category

RULE(RankingRecord) {
    NeedCategory(req.Category);
    bool isDaily = req.Period == Period::Daily;
    int64_t dayNo = isDaily ? DayNo() : AllTime;
    auto& ranking = *(ack.Ranking = Make<Ranking>(dayNo, StartOfDay(DayNo() + 1).ticks));
    Fill<RankingRecord, RankingRanker>(
        ranking, StandingsIn(req.Category, dayNo), Constant(Blueprint::ConstantType::RankingRecordListMax));
    // A ranking must not outlast its turn: if it closes in 5 minutes and the interval is 10, it
    // expires in 5.
    ranking.ExpireAt = std::min(
        ranking.TurnCloseAt, Now() + Seconds(Constant(isDaily ? Blueprint::ConstantType::RankingDailyUpdateIntervalSec
                                                              : Blueprint::ConstantType::RankingAllUpdateIntervalSec)));
    for (auto [id, row] : Table<Blueprint::Ranking>())
        if (row->Period == req.Period && row->Category == req.Category)
            Add(ranking.RankingRewardList, RecordFromRow<RankingReward>(*row));
}

RULE(RankingRanker) {
    Need(PreviewOf(req.AvatarId), RankingResult::BadRankingRef);
    ack.Ranker = LookOf<RankingRanker>(req.AvatarId);
}

// ---- results of the last days
// The results are calculated from the scores. Only what has been collected is stored.

static bool CanCollectFor(int64_t dayNo) { return DayNo() - DaysToCollect <= dayNo && dayNo < DayNo(); }

static bool HasCollected(int64_t dayNo, Category category) {
    return std::ranges::any_of(StoredOrNew<RankingResultRecordAck>(MyId()).ResultRecordList,
        [=](auto& collected) { return collected->Category == category && collected->TurnId == dayNo; });
}

// The rank is calculated anew each time, also when the reward is collected. This works because the
// scores of simulated players for a past day no longer change.
static Ref<RankingResultRecord> ResultOfDay(int64_t dayNo, Category category) { // null: the player didn't take part
    if (ScoreOf(MyId(), category, dayNo) == 0) return nullptr;
    int rank = RankOf(MyId(), StandingsIn(category, dayNo));
    auto result = Make<RankingResultRecord>(Period::Daily, category, dayNo, rank);
    if (HasCollected(dayNo, category)) result->RewardCollectState = RankingRewardCollectState::Collected;
    if (auto prize = PrizeFor<Blueprint::Ranking>(rank, category))
        result->RankingReward = RecordFromRow<RankingReward>(*prize);
    return result;
}

// Returns the results of yesterday, and those of earlier days whose rewards haven't been collected.
RULE(RankingResultRecord) {
    for (auto category : categories)
        for (int64_t dayNo = DayNo() - DaysToCollect; dayNo < DayNo(); ++dayNo) {
            // If DaysToCollect is 3 and today is day 100, this covers days 97 to 99. Day 99 is
            // shown even if collected, the others only if not.
            auto result = ResultOfDay(dayNo, category);
            bool isShown = dayNo == DayNo() - 1 || !HasCollected(dayNo, category);
            if (result && isShown) Add(ack.ResultRecordList, result);
        }
}

RULE(RankingRewardCollect) {
    NeedCategory(req.Category);
    Need(CanCollectFor(req.TurnId), RankingResult::BadRankingRef);
    auto result = Need(ResultOfDay(req.TurnId, req.Category), RankingResult::BadRankingRef);
    Need(result->RankingReward, RankingResult::BadRankingRef);
    Need(result->RewardCollectState == RankingRewardCollectState::Pending, RankingResult::BadRewardCollectState);
    auto kept = StoredOrNew<RankingResultRecordAck>(MyId()).ResultRecordList;
    // Drops records by the same condition that is checked above, so a day whose record is gone
    // can't be collected again.
    erase_if(kept, [](auto& collected) { return !CanCollectFor(collected->TurnId); });
    // Needs no rank, because HasCollected compares only the category and the day.
    Add(kept, Make<RankingResultRecord>(Period::Daily, req.Category, req.TurnId));
    GainRewards(*PrizeFor<Blueprint::Ranking>(result->Rank, req.Category));
    Tell(Make<RankingChangeRewardCollectState>(
        Period::Daily, req.Category, req.TurnId, RankingRewardCollectState::Collected));
}

ON(Arrival) { Me().RankingDailyTurnCloseAt = StartOfDay(DayNo() + 1); }

// ---- rankings by fame

RULE(FameRankingRecord) {
    // Works like the rankings by category, but in weeks, and with FamePointsOf as the score for
    // real and simulated players alike.
    auto& ranking = *(ack.FameRanking = Make<FameRanking>(WeekNo(), StartOfWeek(WeekNo() + 1).ticks));
    Fill<FameRankingRecord, FameRankingRanker>(
        ranking, StandingsBy(FamePointsOf), Constant(Blueprint::ConstantType::FameRankingRecordListMax));
    ranking.ExpireAt =
        std::min(ranking.TurnCloseAt, Now() + Seconds(Constant(Blueprint::ConstantType::FameRankingUpdateIntervalSec)));
}

RULE(FameRankingRanker) {
    // LookOf reads the preview without a check, so an unknown ID has to be refused here.
    Need(PreviewOf(req.AvatarId), FameRankingResult::BadRankingRef);
    ack.Ranker = LookOf<FameRankingRanker>(req.AvatarId);
}
}
