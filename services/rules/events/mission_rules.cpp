// The daily missions, which last until midnight: all that the player's level allows, and the next few, still locked.
#include "protocol/achievement.h"
#include "protocol/constant.h"
#include "services/rules/events/event_records.h"

namespace Rules {
static bool IsRunning(const DailyMission& mission) { return Now() < mission.ExpireAt; }

static DailyMission& Missions() { return *Need(Me().DailyMission, DailyMissionResult::BadDailyMissionObj); }

static Ref<DailyMission> NewMissions() {
    constexpr size_t LockedLines = 3;
    auto missions = Make<DailyMission>(StartOfDay(DayNo() + 1));
    std::vector<Ref<Blueprint::DailyMissionLine>> rows;
    for (auto [id, row] : Table<Blueprint::DailyMissionLine>()) rows.push_back(row);
    std::ranges::stable_sort(rows, {}, [](auto& row) { return row->LevLimit; });
    for (size_t locked = 0; auto& row : rows)
        if (row->LevLimit <= MyLevel() || locked++ < LockedLines)
            Add(missions->LineList, Make<DailyMissionLine>(row->ID));
    return missions;
}

// Mails the rewards, except experience, of missions that the player completed but didn't collect by midnight. Like the
// screen, this doesn't check the player's level, because a mission's level requirement may have been raised since.
static void SendUncollected(const DailyMission& missions) {
    std::vector<Ref<Record>> earned;
    int points = missions.MissionPoint;
    for (auto& line : missions.LineList) {
        auto row = Row<Blueprint::DailyMissionLine>(line->DailyMissionLineRef);
        if (!row || line->LineState != DailyMissionLineState::Opened || line->LineValue < row->GoalValue) continue;
        earned.push_back(row);
        points += row->Point;
    }
    for (auto [no, step] : Table<Blueprint::DailyMissionStep>())
        if (no > missions.RewardedStepRef && step->Point <= points) earned.push_back(step);
    MailUncollected(earned);
}

static void RenewIfExpired() {
    if (Me().DailyMission && IsRunning(*Me().DailyMission)) return;
    if (Me().DailyMission) SendUncollected(*Me().DailyMission);
    Me().DailyMission = NewMissions();
    AnnounceDeed(Blueprint::DailyMissionAction::Login);
}

// Clients may send this request twice, so the second one isn't refused.
RULE(DailyMissionAdd) {
    MyTown();
    NeedPermit(Blueprint::PermitActionType::MissionCenter);
    RenewIfExpired();
    Tell(Make<DailyMissionChangeAdd>(Me().DailyMission));
}

static void Count(const Deed& event) {
    for (auto& line : Missions().LineList) {
        auto row = Row<Blueprint::DailyMissionLine>(line->DailyMissionLineRef);
        if (!row || !event.Is(row->Action) || line->LineState == DailyMissionLineState::Closed) continue;
        line->LineValue += event.count;
        Tell(From<DailyMissionChangeLineValue>(line));
    }
}

// Clients request new missions only at home, but what the player does in another town after midnight counts for them, too.
ON(Deed) {
    if (!Me().DailyMission || !CanTell<DailyMissionChangeLineValue>()) return;
    if (TownId() != MyId()) RenewIfExpired();
    if (IsRunning(*Me().DailyMission)) Count(event);
}

RULE(DailyMissionAction) { // the client reports actions that only the client knows about
    Need(req.DailyMissionAction == Blueprint::DailyMissionAction::ChatChannel,
        DailyMissionResult::BadDailyMissionAction);
    AnnounceDeed(req.DailyMissionAction);
}

RULE(DailyMissionLineRewardCollect) {
    auto line = Need(Find(Missions().LineList, &DailyMissionLine::DailyMissionLineRef, req.DailyMissionLineRef),
        DailyMissionResult::BadLineRef);
    auto row = Need(Row<Blueprint::DailyMissionLine>(req.DailyMissionLineRef), DailyMissionResult::BadLineRef);
    Need(line->LineState == DailyMissionLineState::Opened, DailyMissionResult::BadLineState);
    Need(line->LineValue >= row->GoalValue, DailyMissionResult::NotYetGoalValue);
    line->LineState = DailyMissionLineState::Closed;
    Missions().MissionPoint += row->Point;
    GainRewards(*row);
    AddExp(row->Exp);
    Tell(Make<DailyMissionChangeLineState>(row->ID, line->LineState, Missions().MissionPoint));
}

RULE_OF(DailyMissionStepRewardCollectReq, DailyMissionStepCollectAck) {
    auto row = Need(Row<Blueprint::DailyMissionStep>(req.DailyMissionStepRef), DailyMissionResult::BadStepRef);
    Need(row->ID == Missions().RewardedStepRef + 1, DailyMissionResult::BadRewardedStepRef);
    Need(Missions().MissionPoint >= row->Point, DailyMissionResult::BadMissionPoint);
    Missions().RewardedStepRef = row->ID;
    GainRewards(*row);
    Tell(Make<DailyMissionChangeStepState>(row->ID));
}
}
