// Main and side quests. Each type is one chain, ordered by ID. The next one is offered when the previous one is closed,
// or removed by an update, and the player has the level for it. A deed counts only for the current action, and only if
// the response can report it.
#include "protocol/achievement.h"
#include "protocol/avatar.h"
#include "protocol/facility.h"
#include "protocol/quest.h"
#include "services/rules/quests/quest_goals.h"
#include <optional>

namespace Rules {
// Returns null if there is no further quest, or if the player's level is too low for it.
template<class R> static Ref<R> QuestAfter(int lastRef) {
    auto next = FindRow<R>([=](auto& row) { return row.ID > lastRef; });
    return next && next->LevLimit <= MyLevel() ? next : nullptr;
}

// ---- main quests

namespace {
struct MainStep {
    QuestGoal goal;
    int32_t& value;
    bool& isDone;
};
}

static std::optional<MainStep> CurrentStepOf(MainQuest& quest) { // nullopt: all are done
    auto& row = *Row<Blueprint::MainQuest>(quest.MainQuestRef);
    MainStep steps[] = {
        {{Name(row.Action1), row.Action1Param1, row.Action1Param2, row.Action1Param3}, quest.Value1, quest.Cond1},
        {{Name(row.Action2), row.Action2Param1, row.Action2Param2, row.Action2Param3}, quest.Value2, quest.Cond2},
        {{Name(row.Action3), row.Action3Param1, row.Action3Param2, row.Action3Param3}, quest.Value3, quest.Cond3},
    };
    for (auto& step : steps)
        if (step.goal.Exists() && !step.isDone) return step;
    return {};
}

// Counts `deed` unless it is null. Then completes the steps in order, until it finds one whose goal isn't reached.
// Reports changes to the client.
static void AdvanceMainQuest(const Deed* deed) {
    auto quest = Me().MainQuest;
    if (!quest || quest->State != MainQuestState::Opened || !Row<Blueprint::MainQuest>(quest->MainQuestRef)) return;
    bool changed = false;
    while (auto step = CurrentStepOf(*quest)) {
        changed |= step->goal.UpdateProgress(step->value, std::exchange(deed, nullptr));
        if (step->value < step->goal.count) break;
        step->isDone = changed = true;
    }
    if (!CurrentStepOf(*quest)) quest->State = MainQuestState::WaitForClose;
    if (changed) Tell(From<MainQuestChangeState>(quest));
}

static void OfferNextMainQuest() {
    auto last = Me().MainQuest;
    if (last && last->State != MainQuestState::Closed && Row<Blueprint::MainQuest>(last->MainQuestRef)) return;
    auto next = QuestAfter<Blueprint::MainQuest>(last ? last->MainQuestRef : 0);
    if (!next) return;
    Me().MainQuest = Make<MainQuest>(next->ID, MainQuestState::Add, Now());
    Tell(From<MainQuestChangeAdd>(Me().MainQuest));
}

static Ref<MainQuest> MyMainQuest(int questRef, MainQuestState state) {
    MyTown();
    auto quest = Me().MainQuest;
    Need(quest && quest->MainQuestRef == questRef, MainQuestResult::BadMainQuestRef);
    Need(quest->State == state, MainQuestResult::BadMainQuestState);
    return quest;
}

static MainStep RunningMainStep(int questRef) { return *CurrentStepOf(*MyMainQuest(questRef, MainQuestState::Opened)); }

static MainStep RunningMainStep(int questRef, Blueprint::MainQuestActionType action) {
    auto step = RunningMainStep(questRef);
    Need(step.goal.Is(action), MainQuestResult::BadMainQuestAction);
    return step;
}

static void FinishMainStep(const MainStep& step) {
    step.value = step.goal.count;
    step.isDone = true;
    auto quest = Me().MainQuest;
    if (!CurrentStepOf(*quest)) quest->State = MainQuestState::WaitForClose;
    Tell(From<MainQuestChangeState>(quest));
    AdvanceMainQuest(nullptr);
}

// Clients ignore the progress of a quest until they know that it has been opened, so that is reported first.
RULE(MainQuestAccept) {
    auto quest = MyMainQuest(req.MainQuestRef, MainQuestState::Add);
    quest->State = MainQuestState::Opened;
    Tell(From<MainQuestChangeState>(quest));
    AdvanceMainQuest(nullptr);
}

RULE(MainQuestNpcTalk) {
    auto step = RunningMainStep(req.MainQuestRef, Blueprint::MainQuestActionType::NpcTalk);
    Need(step.goal.ref == req.NpcRef, MainQuestResult::BadNpcRef);
    FinishMainStep(step);
}

RULE(MainQuestFixedNpcOrderSupply) {
    auto step = RunningMainStep(req.MainQuestRef, Blueprint::MainQuestActionType::FixedNpcOrderSupply);
    Need(step.goal.npc == req.CloseNpcRef, MainQuestResult::BadNpcRef);
    Spend(step.goal.ref, step.goal.count);
    FinishMainStep(step);
}

RULE(MainQuestFacilityAction) {
    RunningMainStep(req.MainQuestRef, Blueprint::MainQuestActionType::FacilityAction);
    auto facility = Find(MyTown().FacilityList, &Facility::FacilityNo, req.FacilityNo);
    Need(facility && facility->State == FacilityState::Normal, MainQuestResult::BadFacilityNo);
    AnnounceDeed(Blueprint::MainQuestActionType::FacilityAction, facility->FacilityRef);
}

RULE(MainQuestSkip) {
    auto step = RunningMainStep(req.MainQuestRef);
    auto price = FindRow<Blueprint::MainQuestSkip>([&](auto& row) { return step.goal.Is(row.Action); });
    Need(price, MainQuestResult::BadSkipData);
    PayCrystals(price->Crystal * (step.goal.count - step.value), req.CostCrystalSum);
    FinishMainStep(step);
}

RULE(MainQuestClose) {
    MyMainQuest(req.MainQuestRef, MainQuestState::WaitForClose)->State = MainQuestState::Closed;
    auto row = Row<Blueprint::MainQuest>(req.MainQuestRef);
    GainRewards(*row);
    AddExp(row->Exp);
    OfferNextMainQuest();
    AnnounceDeed(Blueprint::DailyMissionAction::QuestClose);
    Announce(MainQuestClosed{});
}

// ---- side quests

static void AdvanceSideQuest(const Deed* deed) {
    auto quest = Me().SideQuest;
    auto row = quest ? Row<Blueprint::SideQuest>(quest->SideQuestRef) : nullptr;
    if (!row || quest->State != SideQuestState::Opened) return;
    QuestGoal goal{Name(row->Action1), row->Action1Param1, row->Action1Param2};
    if (!goal.UpdateProgress(quest->Value1, deed)) return;
    quest->Cond1 = quest->Value1 >= goal.count;
    if (quest->Cond1) quest->State = SideQuestState::WaitForClose;
    Tell(From<SideQuestChangeState>(quest));
}

static void OfferNextSideQuest() {
    auto last = Me().SideQuest;
    if (last && last->State != SideQuestState::Closed && Row<Blueprint::SideQuest>(last->SideQuestRef)) return;
    constexpr int outgrownBy = 8; // levels; an older side quest is no longer a challenge, and is skipped
    int lastRef = last ? last->SideQuestRef : 0;
    for (auto [id, row] : Table<Blueprint::SideQuest>())
        if (id > lastRef && row->LevLimit + outgrownBy < MyLevel()) lastRef = id;
    auto next = QuestAfter<Blueprint::SideQuest>(lastRef);
    if (!next) return;
    Me().SideQuest = Make<SideQuest>(next->ID, SideQuestState::Add, Now());
    Tell(From<SideQuestChangeAdd>(Me().SideQuest));
}

static Ref<SideQuest> MySideQuest(int questRef, SideQuestState state) {
    MyTown();
    auto quest = Me().SideQuest;
    Need(quest && quest->SideQuestRef == questRef, SideQuestResult::BadSideQuestRef);
    Need(quest->State == state, SideQuestResult::BadSideQuestState);
    return quest;
}

RULE(SideQuestAccept) {
    auto quest = MySideQuest(req.SideQuestRef, SideQuestState::Add);
    quest->State = SideQuestState::Opened;
    Tell(From<SideQuestChangeState>(quest));
    AdvanceSideQuest(nullptr);
}

RULE(SideQuestClose) {
    MySideQuest(req.SideQuestRef, SideQuestState::WaitForClose)->State = SideQuestState::Closed;
    auto row = Row<Blueprint::SideQuest>(req.SideQuestRef);
    GainRewards(*row);
    AddExp(row->Exp);
    OfferNextSideQuest();
    AnnounceDeed(Blueprint::DailyMissionAction::QuestClose);
}

// ---- both types of quests

ON(Deed) {
    if (CanTell<MainQuestChangeState>()) AdvanceMainQuest(&event);
    if (CanTell<SideQuestChangeState>()) AdvanceSideQuest(&event);
}

ON(LevelRewarded) {
    OfferNextMainQuest();
    OfferNextSideQuest();
}

ON(Arrival) { // also counts progress that no response could report
    OfferNextMainQuest();
    OfferNextSideQuest();
    AdvanceMainQuest(nullptr);
    AdvanceSideQuest(nullptr);
}

ON(GrownPlayer) { // begins with the last main quest that the level allows
    for (auto [id, row] : Table<Blueprint::MainQuest>())
        if (row->LevLimit <= MyLevel()) Me().MainQuest = Make<MainQuest>(id, MainQuestState::Add, Now());
}
}
