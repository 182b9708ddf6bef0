// The world event: each week, all players contribute to a common score. What simulated players add is calculated from
// their IDs and the time, so it doesn't have to be stored.
#include "protocol/avatar.h"
#include "protocol/constant.h"
#include "protocol/factory.h"
#include "protocol/goal_event.h"
#include "protocol/mail.h"
#include "services/rules/events/event_records.h"
#include <cmath>

namespace Rules {
namespace {
// Event() and Mine() don't check for null. Call them only after EventWith(), IsScoring() or a test
// of Me().WorldActionEvent. Renew() replaces both objects together.
WorldActionEvent& Event() { return *Me().WorldActionEvent; }
AvatarWorldActionEvent& Mine() { return *Me().AvatarWorldActionEvent; }

// Refuses a request that names another event than the player's own, or one whose rewards have
// expired. It allows the time between EndAt and RewardExpireAt, so rules that depend on scoring
// must check that themselves.
WorldActionEvent& EventWith(int ref) {
    auto event = Need(Me().WorldActionEvent, WorldActionEventResult::BadEventData);
    Need(event->EventRef == ref, WorldActionEventResult::BadEventRef);
    Need(Now() < event->RewardExpireAt, WorldActionEventResult::BadEventPeriod);
    return *event;
}

// The null check has to come first, because Event() dereferences the pointer. EndAt itself no
// longer counts, so this and NeedEnd() never both hold.
bool IsScoring() {
    return Me().WorldActionEvent && Event().StartAt <= Now() && Now() < Event().EndAt &&
           MyLevel() >= Event().LevelLimit;
}

// ---- a new event

Ref<WorldActionEvent> EventOf(const Blueprint::WorldActionEvent& row, TimeSpan shift) {
    auto event = RecordFromRow<WorldActionEvent>(row);
    event->EventRef = row.ID;
    // All four dates move by the same shift, which keeps the lengths of the phases as they are in
    // the table.
    for (auto date : {&WorldActionEvent::ADStartAt, &WorldActionEvent::StartAt, &WorldActionEvent::EndAt,
             &WorldActionEvent::RewardExpireAt})
        (*event).*date += shift;
    event->StepRewardList = PartsOfEvent<WorldActionEventStep>(&Blueprint::WorldActionEventStep::Event, row.ID);
    event->RankingRewardList =
        PartsOfEvent<WorldActionEventRanking>(&Blueprint::WorldActionEventRanking::Event, row.ID);
    return event;
}

// ---- the common score

int LastStepValue() { return Event().StepRewardList.back()->StepValue; }

// Halfway through a week, this is 302400 / 604800 = 0.5. The clamp holds the simulated scores
// still once the event has ended.
double ShareOfTime() { // 0 at the start, 1 at the end
    double whole = (Event().EndAt - Event().StartAt).Seconds();
    return std::clamp((Now() - Event().StartAt).Seconds() / whole, 0.0, 1.0);
}

// Each simulated player has their own pace, which differs from event to event. The keenest go on after the last step.
int ScoreOfPerson(int64_t id) {
    // The remainder lies between 0 and 100, so the pace lies between 0.1 and 1. A remainder of 50
    // gives 0.55. The same person gets the same pace whenever it is calculated within an event, so
    // scores don't jump between requests.
    double pace = 0.1 + 0.9 * double((PersonNumber(id) * 7919 + Event().EventRef * 104729) % 101) / 100;
    // Only a pace above 0.9 is raised: 1.0 becomes 1.0 + 6 * 0.1 = 1.6, which passes the last step
    // after 62.5 % of the time.
    pace += 6 * std::max(pace - 0.9, 0.0);
    return int(ShareOfTime() * pace * LastStepValue());
}

// Lists the stored players who are in the same round as the current player. Callers look the bags
// up again by these IDs.
std::vector<int64_t> RealPlayers() {
    std::vector<int64_t> players;
    for (int64_t id : StoredNumbers<AvatarBag>()) {
        auto bag = FindStored<AvatarBag>(id);
        bool takesPart = id != NpcTownId && !IsSimulated(id) && bag->AvatarWorldActionEvent && bag->WorldActionEvent;
        // The start date tells rounds apart even when the same row comes round again with the same
        // EventRef.
        if (takesPart && bag->WorldActionEvent->ADStartAt == Event().ADStartAt) players.push_back(id);
    }
    return players;
}

// Simulated players contribute most of the goal. A single real player who reaches the second step contributes the rest.
// Players who come only every other day get that far, but often not to the third step.
int64_t WorldScore() {
    constexpr double OfTheOthers = 0.8;
    constexpr size_t StepsForTheRest = 2;
    double score = OfTheOthers * ShareOfTime() * double(Event().GoalValue);
    // With a goal of 100000 and a second step of 500, a point is worth 0.2 * 100000 / 500 = 40. A
    // player with 500 points thus adds 20000 to the 80000 that the others reach by the end. The
    // event needs at least two steps, in ascending order.
    double ofAPoint =
        (1 - OfTheOthers) * double(Event().GoalValue) / Event().StepRewardList[StepsForTheRest - 1]->StepValue;
    for (int64_t id : RealPlayers()) score += ofAPoint * FindStored<AvatarBag>(id)->AvatarWorldActionEvent->MyScore;
    // Rounding up makes good the tiny loss in 1 - 0.8, which could otherwise leave the score one
    // short of the goal.
    return int64_t(std::ceil(score));
}

// Builds the whole ranking anew from the simulated and the real players. Anyone without points is
// left out.
List<Ref<WorldActionEventRankingRecord>> Ranking() {
    auto records = New<List<Ref<WorldActionEventRankingRecord>>>();
    auto add = [&](int64_t id, int score) {
        auto info = InfoOf(id);
        if (score > 0) Add(records, Make<WorldActionEventRankingRecord>(0, score, id, info->Name, info->Head));
    };
    for (auto& person : SimulatedPlayers()) add(person.id, ScoreOfPerson(person.id));
    for (int64_t id : RealPlayers()) add(id, FindStored<AvatarBag>(id)->AvatarWorldActionEvent->MyScore);
    // The sort is stable, so at equal scores simulated players stay ahead of real ones, who were
    // added later.
    std::ranges::stable_sort(records, std::greater(), [](auto& record) { return record->Score; });
    // Ties don't share a rank: scores of 50, 50 and 30 get ranks 1, 2 and 3.
    for (int rank = 1; auto& record : records) record->Rank = rank++;
    return records;
}

int MyRankIn(List<Ref<WorldActionEventRankingRecord>> ranking) { // 0: no points
    auto record = Find(ranking, &WorldActionEventRankingRecord::AvatarId, MyId());
    return record ? record->Rank : 0;
}

// Both ends of a range are included. Rank 0, for a player without points, finds nothing as long as
// the ranges begin at 1.
Ref<WorldActionEventRanking> RewardOfRank(int rank) { // null: none
    return FindFirst(
        Event().RankingRewardList, [rank](auto& places) { return places.RankMin <= rank && rank <= places.RankMax; });
}

// ---- the next event

// Returns the final result of the event that has ended. A player's score is lost when they move on to the next event.
// So the first player to do so stores the result for the others, and the last one deletes it.
Ref<WorldActionEventProgress> FinalResult() {
    const int64_t number = Event().ADStartAt.ticks;
    Ref<WorldActionEventProgress> result = &StoredOrNew<WorldActionEventProgress>(number);
    // Only the first call for a round calculates the result. Later calls must use the stored one,
    // because scores of players who have moved on are missing by then.
    if (!std::exchange(result->FinalRecord, true)) {
        result->WorldScore = WorldScore();
        result->RecordList = Ranking();
    }
    // The current player still counts here, because Renew() replaces their event only afterwards.
    // If they are the only one left, nobody else needs the result.
    if (RealPlayers() == std::vector{MyId()}) DeleteStored<WorldActionEventProgress>(number);
    return result;
}

// Mails the rewards that the player could have collected until now. Ranks are rewarded only if the goal was reached.
void SendUncollected() {
    std::vector<Ref<Record>> earned;
    // RewardStep is the last step collected. If it is 1 and the score covers three steps, steps 2
    // and 3 are mailed.
    for (auto& step : Event().StepRewardList)
        if (step->Step > Mine().RewardStep && Mine().MyScore >= step->StepValue) earned.push_back(step);
    // Called even if the player has earned nothing, because it also keeps the result for the
    // others.
    auto result = FinalResult();
    if (Mine().MyScore > 0 && result->WorldScore >= Event().GoalValue) {
        if (!Mine().RewardGoal) earned.push_back(Me().WorldActionEvent);
        auto places = RewardOfRank(MyRankIn(result->RecordList));
        if (places && !Mine().RewardRank) earned.push_back(places);
    }
    MailUncollected(earned);
}

// Moves the player to the round that is running now. If none is, the old event stays, and its
// uncollected rewards wait until the next one begins.
void Renew() {
    for (auto [id, row] : Table<Blueprint::WorldActionEvent>()) {
        auto round =
            CurrentOrNextRound(row->ADStartAt, row->RewardExpireAt, CycleInDays<Blueprint::WorldActionEvent>());
        if (!IsRunning(round)) continue;
        // The player already takes part in this round, so the score and the collected rewards must
        // be kept.
        if (Me().WorldActionEvent && Event().ADStartAt == round.startAt) {
            RenewTexts(*row, *Me().WorldActionEvent);
            continue;
        }
        // Must come before the two assignments, because it reads the old event and the old score.
        if (Me().WorldActionEvent) SendUncollected();
        Me().WorldActionEvent = EventOf(*row, round.shift);
        Me().AvatarWorldActionEvent = Make<AvatarWorldActionEvent>();
    }
}

void TellReward() { Tell(From<WorldActionEventChangeReward>(Me().AvatarWorldActionEvent)); }

void NeedEnd() { Need(Event().EndAt <= Now(), WorldActionEventResult::BadEventPeriod); }
// Adds up the score at the time of the call, so the rules for rewards call NeedEnd() first.
void NeedGoal() { Need(WorldScore() >= Event().GoalValue, WorldActionEventResult::AchieveFail); }
}

ON(Arrival) {
    // Comes first so that the flag describes the event that the player is in now. While scoring
    // goes on, the flag stays false even if the goal has been reached.
    Renew();
    Me().WorldActionEventGoalAchieved =
        Me().WorldActionEvent && Event().EndAt <= Now() && WorldScore() >= Event().GoalValue;
}

// ---- scoring

static void Score(int points) {
    Mine().MyScore += points;
    Tell(Make<WorldActionEventChangeScore>(Mine().MyScore));
}

ON(Deed) {
    // A deed that doesn't count is passed over silently, since the player's action itself is
    // valid.
    if (CanTell<WorldActionEventChangeScore>() && IsScoring() && event.Is(Event().Action)) Score(event.count);
}

RULE(WorldActionEventStuffSupply) {
    auto& event = EventWith(req.EventRef);
    Need(event.Action == Blueprint::WorldActionEventAction::StuffSuply, WorldActionEventResult::BadEventData);
    Need(IsScoring(), WorldActionEventResult::BadEventPeriod);
    // The lower limit matters for the stock check below, which a negative count would pass.
    Need(0 < req.SupplyCount && req.SupplyCount <= Constant(Blueprint::ConstantType::WorldActionEventDeliverMax),
        WorldActionEventResult::UnderflowValue);
    Need(OwnedCount(Stock::Stuff, event.Param1) >= req.SupplyCount, WorldActionEventResult::UnderflowValue);
    Spend(event.Param1, req.SupplyCount);
    AddExp(Row<Blueprint::Stuff>(event.Param1)->Exp * req.SupplyCount);
    Score(req.SupplyCount);
}

RULE(WorldActionEventProgress) {
    auto& event = EventWith(req.EventRef);
    // From EndAt on, the answer is final and holds until the rewards expire. Before that, it
    // expires after the update interval, but at EndAt at the latest: with an interval of 10
    // minutes and 4 minutes left, after 4 minutes.
    bool isFinal = event.EndAt <= Now();
    auto update = Minutes(Constant(Blueprint::ConstantType::WorldActionEventProgressUpdateIntervalMinute));
    auto records = Ranking();
    ack.Progress = Make<WorldActionEventProgress>(WorldScore());
    // Taken from the full ranking, so players below the part of the list that is sent still learn
    // their rank.
    ack.Progress->MyRank = MyRankIn(records);
    ack.Progress->ExpireAt = isFinal ? event.RewardExpireAt : std::min(Now() + update, event.EndAt);
    ack.Progress->FinalRecord = isFinal;
    size_t most = size_t(Constant(Blueprint::ConstantType::WorldActionEventRankingRecordListMax));
    for (size_t i = 0; i < std::min(records.size(), most); ++i) Add(ack.Progress->RecordList, records[i]);
}

// ---- rewards

RULE(WorldActionEventStepRewardCollect) {
    auto& event = EventWith(req.EventRef);
    auto step = FindFirst(event.StepRewardList, [&](auto& each) { return each.Step == req.Step; });
    Need(step, WorldActionEventResult::BadEventStep);
    // Steps are collected one by one. If step 2 was the last, a request for 2 is already rewarded,
    // 4 is a bad step, and 3 goes on to the score check.
    Need(req.Step > Mine().RewardStep, WorldActionEventResult::AlreadyRewarded);
    Need(req.Step == Mine().RewardStep + 1, WorldActionEventResult::BadEventStep);
    Need(Mine().MyScore >= step->StepValue, WorldActionEventResult::BadMyScore);
    Mine().RewardStep = req.Step;
    GainRewards(*step);
    TellReward();
}

RULE(WorldActionEventGoalRewardCollect) {
    auto& event = EventWith(req.EventRef);
    NeedEnd();
    Need(!Mine().RewardGoal, WorldActionEventResult::AlreadyRewarded);
    // The goal is common, but only those who contributed at least one point share in its reward.
    Need(Mine().MyScore > 0, WorldActionEventResult::BadMyScore);
    NeedGoal();
    Mine().RewardGoal = true;
    GainRewards(event);
    TellReward();
}

RULE(WorldActionEventRankingRewardCollect) {
    // Called only for its checks, which also make Mine() usable below.
    EventWith(req.EventRef);
    NeedEnd();
    Need(!Mine().RewardRank, WorldActionEventResult::AlreadyRewarded);
    NeedGoal();
    // This also refuses players without points: their rank is 0, so they need no check of their
    // own.
    auto reward = Need(RewardOfRank(MyRankIn(Ranking())), WorldActionEventResult::BadGroup);
    Mine().RewardRank = true;
    GainRewards(*reward);
    TellReward();
}
}
