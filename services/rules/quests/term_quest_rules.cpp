// Term quests: a series of stages with a time limit. A missed quest is offered again at the next arrival.
#include "protocol/facility.h"
#include "protocol/quest.h"
#include "services/rules/quests/quest_goals.h"

namespace Rules {
// Carries a player through one timed quest at a time, held in Me().TermQuest. OfferNextTermQuest
// chooses it on arrival, on a rewarded level and after a main or term quest is closed, and
// OfferTermQuest stores it as Add. Accepting it restarts the clock and begins stage 1. Deeds or
// FinishStage take a stage from Playing to WaitForReward, and collecting the reward begins the
// next stage or, after the last, leaves RewardCollected, which a successful close needs. Stored
// moments outside the quest tell new quests from repeats.
static bool HasClosedMainQuest(int questRef) {
    auto quest = Me().MainQuest;
    if (!quest) return questRef == 0;
    // Main quests form one chain ordered by ID, so a later one means that the player is past this
    // one. With main quest 7 as the current one, 5 counts as closed, 7 only in state Closed, and 8
    // doesn't.
    return quest->MainQuestRef > questRef ||
           (quest->MainQuestRef == questRef && quest->State == MainQuestState::Closed);
}

static bool IsOpen(const Blueprint::TermQuest& row) {
    return row.minLevel <= MyLevel() && HasClosedMainQuest(row.MainQuestID);
}

// Returns true if the time is up. A completed stage doesn't run out, so that its reward can still be collected.
static bool HasRunOut(const TermQuest& quest) {
    return quest.ExpireAt < Now() && quest.StageState == TermQuestStageState::Playing;
}

static DateTime& OfferedAt(int questRef) { // when the quest was first offered; DateTime(): never
    return StoredMoment("TermQuest" + std::to_string(questRef));
}

static DateTime& RoundBeganAt() { return StoredMoment("TermQuestRound"); } // DateTime(): no quest has been repeated yet

static void OfferTermQuest(Ref<Blueprint::TermQuest> row) {
    if (!row || !IsOpen(*row)) return;
    // Only the first offer is recorded. If repeats renewed this moment, they would no longer lie
    // before RoundBeganAt() and would stop counting as repeats.
    if (OfferedAt(row->ID) == DateTime()) OfferedAt(row->ID) = Now();
    // Until the quest is accepted, ExpireAt limits the time for accepting it. TermQuestAccept then
    // sets it anew.
    Me().TermQuest = Make<TermQuest>(row->ID, TermQuestState::Add, Now() + Minutes(row->PlayTimeMinute));
    Tell(From<TermQuestChangeAdd>(Me().TermQuest));
}

// Offers the next quest, but not before the previous quest's time is up, even if that was completed early. If no quest
// is left for the player's level, the quests outside the story are repeated after a few days. A new quest comes before
// the remaining repeats. It even replaces the current repeat, unless the player is working on that.
static void OfferNextTermQuest() {
    constexpr TimeSpan restBetweenRounds = Days(3);
    auto last = Me().TermQuest;
    // A quest in state ClosedFail isn't over: it blocks its successors, and ON(Arrival) offers it
    // again.
    const bool isOver = !last || (last->QuestState == TermQuestState::ClosedSuccess && Now() >= last->ExpireAt) ||
                        !Row<Blueprint::TermQuest>(last->TermQuestRef); // an update has removed it
    // A quest first offered on day 2 is a repeat once a round has begun on day 10, but one first
    // offered on day 12 isn't. Before the first round, nothing is earlier than DateTime(), so
    // there are no repeats.
    const bool isRepeat = last && OfferedAt(last->TermQuestRef) < RoundBeganAt();
    auto follows = [=](auto& row) { return !last || row.ID > last->TermQuestRef; };
    // If quests 1 to 5 have been offered, 2 is being repeated and an update adds 6, this finds 6,
    // while `follows` alone would find 3.
    auto isNew = [=](auto& row) { return follows(row) && OfferedAt(row.ID) == DateTime(); };

    if (auto quest = FindRow<Blueprint::TermQuest>(isNew); quest && IsOpen(*quest)) {
        if (isOver || (isRepeat && last->QuestState != TermQuestState::Accepted)) OfferTermQuest(quest);
        // isOver was determined before the offer, so without this return the code below could
        // replace the new quest at once.
        return;
    }
    if (!isOver) return;

    auto next = FindRow<Blueprint::TermQuest>(follows);
    if (!last || (next && IsOpen(*next))) return OfferTermQuest(next);
    // The rest counts from the end of the last quest's time, not from its closing: if that ends on
    // day 10, the round can begin on day 13.
    if (Now() < last->ExpireAt + restBetweenRounds) return;
    RoundBeganAt() = Now();
    OfferTermQuest(RowWith(&Blueprint::TermQuest::MainQuestID, 0));
}

ON(LevelRewarded) { OfferNextTermQuest(); }
ON(MainQuestClosed) { OfferNextTermQuest(); }

ON(Arrival) {
    OfferNextTermQuest();
    auto last = Me().TermQuest;
    // An accepted quest that has run out isn't missed yet, because the player can still extend it
    // or close it.
    bool isMissed = last && (last->QuestState == TermQuestState::ClosedFail ||
                                (last->QuestState == TermQuestState::Add && HasRunOut(*last)));
    if (isMissed) OfferTermQuest(Row<Blueprint::TermQuest>(last->TermQuestRef));
}

// ---- stages

static Ref<Blueprint::TermQuestStage> StageOfTermQuest(int questRef, int sort) { // null: there are no more stages
    return FindRow<Blueprint::TermQuestStage>(
        [=](auto& stage) { return stage.Group == questRef && stage.Sort == sort; });
}

static QuestGoal GoalOfStage(int stageRef) {
    auto stage = Row<Blueprint::TermQuestStage>(stageRef);
    return {Name(stage->Action), stage->Param1, stage->Param2, stage->Param3};
}

// Sets the value and the state together, so that they can't disagree: with a count of 5, a value
// of 4 is Playing and 5 is WaitForReward.
static void SetStageValue(TermQuest& quest, int value) {
    quest.StageValue = value;
    bool isDone = value >= GoalOfStage(quest.TermQuestStageRef).count;
    quest.StageState = isDone ? TermQuestStageState::WaitForReward : TermQuestStageState::Playing;
}

static void BeginStage(TermQuest& quest, int stageRef) {
    int32_t owned = 0;
    GoalOfStage(stageRef).UpdateProgress(owned, nullptr);
    // Must be set before SetStageValue, which reads the goal of the quest's current stage.
    quest.TermQuestStageRef = stageRef;
    SetStageValue(quest, owned);
}

static void FinishStage(Ref<TermQuest> quest) {
    SetStageValue(*quest, GoalOfStage(quest->TermQuestStageRef).count);
    Tell(From<TermQuestChangeStage>(quest));
}

ON(Deed) {
    auto quest = Me().TermQuest;
    if (!quest || quest->QuestState != TermQuestState::Accepted || HasRunOut(*quest)) return;
    if (quest->StageState != TermQuestStageState::Playing || !CanTell<TermQuestChangeStage>()) return;
    int32_t value = quest->StageValue;
    if (!GoalOfStage(quest->TermQuestStageRef).UpdateProgress(value, &event)) return;
    SetStageValue(*quest, value);
    Tell(From<TermQuestChangeStage>(quest));
}

static Ref<TermQuest> MyTermQuest(int questRef) {
    // Called only for its check: it refuses if the player is in someone else's town.
    MyTown();
    auto quest = Me().TermQuest;
    Need(quest && quest->TermQuestRef == questRef, TermQuestResult::BadTermQuestRef);
    return quest;
}

// For quests whose time isn't up. Extending and closing start from MyTermQuest instead, since they
// must also accept a quest that has run out.
static Ref<TermQuest> RunningTermQuest(int questRef, TermQuestState state) {
    auto quest = MyTermQuest(questRef);
    Need(quest->QuestState == state && !HasRunOut(*quest), TermQuestResult::BadTermQuestState);
    return quest;
}

template<class Request> static Ref<TermQuest> NeedQuestAtStage(const Request& req, TermQuestStageState state) {
    auto quest = RunningTermQuest(req.TermQuestRef, TermQuestState::Accepted);
    Need(quest->TermQuestStageRef == req.TermQuestStageRef, TermQuestResult::BadTermQuestStageRef);
    Need(quest->StageState == state, TermQuestResult::BadStageState);
    return quest;
}

template<class Request> static QuestGoal NeedCurrentGoal(const Request& req, Blueprint::TermQuestActionType action) {
    auto goal = GoalOfStage(NeedQuestAtStage(req, TermQuestStageState::Playing)->TermQuestStageRef);
    Need(goal.Is(action), TermQuestResult::BadTermQuestAction);
    return goal;
}

RULE(TermQuestStageNpcTalk) {
    Need(NeedCurrentGoal(req, Blueprint::TermQuestActionType::NpcTalk).ref == req.NpcRef, TermQuestResult::BadNpcRef);
    FinishStage(Me().TermQuest);
}

RULE(TermQuestStageFixedNpcOrderSupply) {
    auto goal = NeedCurrentGoal(req, Blueprint::TermQuestActionType::FixedNpcOrderSupply);
    Need(goal.npc == req.CloseNpcRef, TermQuestResult::BadNpcRef);
    Spend(goal.ref, goal.count);
    FinishStage(Me().TermQuest);
}

RULE(TermQuestStageFacilityAction) {
    NeedCurrentGoal(req, Blueprint::TermQuestActionType::FacilityAction);
    auto facility = Find(MyTown().FacilityList, &Facility::FacilityNo, req.FacilityNo);
    Need(facility && facility->State == FacilityState::Normal, TermQuestResult::BadFacilityNo);
    // The stage isn't finished here. The action is announced as a deed, so it counts towards the
    // goal like any other.
    AnnounceDeed(Blueprint::TermQuestActionType::FacilityAction, facility->FacilityRef);
}

RULE(TermQuestStageSkip) {
    auto quest = NeedQuestAtStage(req, TermQuestStageState::Playing);
    auto stage = Row<Blueprint::TermQuestStage>(req.TermQuestStageRef);
    Need(stage->SkipCrystal > 0, TermQuestResult::BadSkipData);
    // The price is per missing unit: at 2 crystals each, with 3 of 5 done, skipping costs 2 * (5 -
    // 3) = 4.
    Pay(Crystal, stage->SkipCrystal * (stage->Param2 - quest->StageValue));
    FinishStage(quest);
}

RULE(TermQuestStageRewardCollect) {
    auto quest = NeedQuestAtStage(req, TermQuestStageState::WaitForReward);
    auto stage = Row<Blueprint::TermQuestStage>(req.TermQuestStageRef);
    GainRewards(*stage);
    AddExp(stage->Exp);
    if (auto next = StageOfTermQuest(stage->Group, stage->Sort + 1))
        BeginStage(*quest, next->ID);
    else
        quest->StageState = TermQuestStageState::RewardCollected;
    Tell(From<TermQuestChangeStage>(quest));
}

// ---- the quest as a whole

RULE(TermQuestAccept) {
    auto quest = RunningTermQuest(req.TermQuestRef, TermQuestState::Add);
    quest->QuestState = TermQuestState::Accepted;
    quest->ExpireAt = Now() + Minutes(Row<Blueprint::TermQuest>(req.TermQuestRef)->PlayTimeMinute);
    BeginStage(*quest, StageOfTermQuest(req.TermQuestRef, 1)->ID);
    Tell(From<TermQuestChangeAccept>(quest));
}

RULE(TermQuestExtend) {
    auto quest = MyTermQuest(req.TermQuestRef);
    Need(quest->QuestState == TermQuestState::Accepted, TermQuestResult::BadTermQuestState);
    Need(HasRunOut(*quest), TermQuestResult::NotYetExpired);
    // Row 1 holds the terms of the first extension, row 2 those of the second. When there is no
    // further row, the quest can't be extended again.
    auto terms = Need(Row<Blueprint::TermQuestExtend>(quest->ExtendCount + 1), TermQuestResult::BadExtendCount);
    Need(Now() < quest->ExpireAt + Minutes(terms->ExtendEndTime), TermQuestResult::BadExtendEndTime);
    Pay(Crystal, terms->ExtendCostCrystal);
    ++quest->ExtendCount;
    // Counts from now, not from the old end. If time ran out at 10:00, ExtendEndTime is 60 and
    // ExtendTime is 30, an extension is possible before 11:00, and one at 10:40 lasts until 11:10.
    quest->ExpireAt = Now() + Minutes(terms->ExtendTime);
    Tell(From<TermQuestChangeExtend>(quest));
}

RULE(TermQuestClose) {
    auto quest = MyTermQuest(req.TermQuestRef);
    bool isOpen = quest->QuestState == TermQuestState::Add || quest->QuestState == TermQuestState::Accepted;
    Need(isOpen, TermQuestResult::BadTermQuestState);
    bool isDone = quest->StageState == TermQuestStageState::RewardCollected;
    // A stage in WaitForReward is neither done nor run out, so its reward must be collected before
    // the quest can be closed.
    Need(isDone || HasRunOut(*quest), TermQuestResult::NotYetExpired);
    quest->QuestState = isDone ? TermQuestState::ClosedSuccess : TermQuestState::ClosedFail;
    if (isDone) GainRewards(*Row<Blueprint::TermQuest>(req.TermQuestRef));
    OfferNextTermQuest();
}
}
