/*
 * Copies quest changes into the quest objects that QuestManager holds, and lets the manager, the
 * popups and the progress news react. Main and side quests share one path: a possible add comes
 * first, then the step with its counts, then the state, and last the news. Progress must be stored
 * before the state, because it is only taken over by a quest that was open before the change.
 * Event quests are looked up by ID and may be several. The term quest is a single record, which
 * must have the change's ID, and its screen and notification are refreshed once, after the whole
 * list.
 */
#include "jobs/quests/quest_jobs.h"
#include "core/jobs/job_helper.h"
#include "features/quests/quest_manager.h"
#include "features/quests/quest_news_widget.h"
#include "features/quests/term_quest_popups.h"
#include "features/quests/term_quest_widget.h"
#include "foundation/log/log_channels.h"
#include "protocol/facility.h"
#include "protocol/list_search.h"
#include "protocol/quest.h"
#include "state/data_manager.h"
#include "state/production/facility_data.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/buildings/facility_manager.h"

namespace Jobs {
using namespace Orvo;

// `quest` is null if the tables don't have it.
static void AnnounceNewQuest(Ref<QuestData> quest) {
    if (!quest) return;
    // Must be set before the notification is updated, which receives the quest with this mark.
    quest->isNew = true;
    QuestManager::Instance().UpdateQuestNotification(quest);
}

// Only ever sets the mark. With a goal of 5, a count of 5 or more sets it, while a count of 4
// leaves an earlier mark as it is.
static void MarkIfGoalIsReached(QuestData& quest, int32_t actionNo) {
    if (quest.GetActionSuccessCount(actionNo) >= quest.GetActionData(actionNo).count) quest.isAction = true;
}

// Stores the state. Returns true if the player should be informed.
template<class Quest, class State> static bool SetQuestState(State state, Ref<Quest> quest) {
    // The new state is already stored when the notification is updated, and `old` is kept for the
    // comparison. A change from Add to Opened returns true. Opened to Opened returns false, and so
    // does any change to Closed, but the notification is updated in these cases, too.
    State old = std::exchange(quest->state, state);
    QuestManager::Instance().UpdateQuestNotification(quest);
    return state != State::Closed && state != old;
}

// Tells the player if a change has advanced their current quest.
class ProgressWatch {
public:
    // Must be created before the change is applied, because it remembers the step and its count.
    // The member `quest` stays null for a quest that isn't open yet, which silences Tell(). The
    // step is read from the parameter, which must not be null. `before` relies on the order of the
    // members: Count() uses `quest` and `step`, so both must be declared ahead of it.
    explicit ProgressWatch(Ref<QuestData> quest)
        : quest(quest->IsOpened() ? quest : nullptr), step(quest->currentActionId), before(Count()) {}
    // Shows the progress after the response's other changes, because it may depend on what the player owns by then.
    void Tell() const {
        // Compares the count of the remembered step, not of the current one. If step 2 goes from 3
        // to 4, the count differs. If the quest moves on to step 3, the step differs, whatever the
        // counts are.
        if (!quest || (quest->currentActionId == step && Count() == before)) return;
        // Copies both values, because this object is gone by the time the job runs.
        JobHelper::Push([quest = quest, step = step] { QuestNewsWidget::ShowProgress(quest, step); });
    }

private:
    int32_t Count() const { return quest ? quest->GetActionSuccessCount(step) : 0; }
    Ref<QuestData> quest;
    int32_t step, before;
};

// ---- main and side quests

static bool HasFacilityFor(const QuestActionData& action) {
    // Only these two actions can be fulfilled by a facility that the player already has. Others
    // are decided by their counts alone.
    if (action.strAction != "FacilityMove" && action.strAction != "FacilityAction") return false;
    for (auto& [no, facility] : DataManager::Instance().Facilities) {
        // A refId of 0 or less accepts any facility, while a refId of 12 accepts only those whose
        // table ID is 12. The facility must also be in its normal state and have a controller in
        // the world, so one that exists only in the data doesn't count.
        bool isMeant = action.refId <= 0 || action.refId == facility->FacilityRef->ID;
        bool stands =
            facility->FacilityState == FacilityState::Normal && FacilityManager::Instance().Ctrls.GetOrNull(no);
        if (isMeant && stands) return true;
    }
    return false;
}

static void ApplyProgress(Ref<MainQuestData> quest, const MainQuestChangeState& change) {
    int32_t actionNo = QuestManager::FirstUndoneAction({change.Cond1, change.Cond2, change.Cond3});
    quest->SetCurrentAction(actionNo, change.Value1, change.Value2, change.Value3);
    // Comes after SetCurrentAction, because it reads the success count of the step that was just
    // stored.
    MarkIfGoalIsReached(*quest, actionNo);
    QuestManager::CheckStuff(quest); // the player may already own the goods for the next step
    if (HasFacilityFor(quest->GetActionData(actionNo))) quest->isAction = true;
}

void ApplyQuestChanges(List<Ref<MainQuestChangeBase>> changes, bool callByDialog) {
    auto& quests = QuestManager::Instance();
    // Keeps the original flag, because the first popup below uses up callByDialog. After a talk,
    // the two differ from then on, and the progress stays silent. Without a talk, both are false
    // throughout, so progress is always told.
    const bool followsTalk = callByDialog;
    for (auto& change : OrEmpty(changes)) {
        if (auto add = change->MainQuestChangeAdd)
            AnnounceNewQuest(quests.FillMainQuestData(add->MainQuestRef, MainQuestState::Add, /*action=*/1, 0, 0, 0));
        auto state = change->MainQuestChangeState;
        // Read after the add, so that a state in the same change can already find the quest that
        // was just added.
        auto quest = quests.MainQuestData;
        if (!state || !quest || quest->refId != state->MainQuestRef) continue;
        ProgressWatch progress(quest);
        // Tests the old state, as the new one is stored in the next line. A quest that this very
        // change opens keeps the step and counts it was filled with.
        if (quest->IsOpened()) ApplyProgress(quest, *state);
        if (SetQuestState(state->State, quest)) quests.OnMainQuestAction(quest, std::exchange(callByDialog, false));
        // Shows the progress, unless the quest's popup has just opened, because the popup shows it, too.
        if (callByDialog == followsTalk) progress.Tell();
    }
}

void ApplyQuestChanges(List<Ref<SideQuestChangeBase>> changes, bool callByDialog) {
    auto& quests = QuestManager::Instance();
    const bool followsTalk = callByDialog;
    for (auto& change : OrEmpty(changes)) {
        if (auto add = change->SideQuestChangeAdd)
            AnnounceNewQuest(quests.FillSideQuestData(add->SideQuestRef, SideQuestState::Add, /*action=*/1, 0));
        auto state = change->SideQuestChangeState;
        auto quest = quests.SideQuestData;
        if (!state || !quest || quest->refId != state->SideQuestRef) continue;
        ProgressWatch progress(quest);
        if (quest->IsOpened()) {
            // A side quest has a single condition and value, so the goal check below can name
            // action 1 directly.
            quest->SetCurrentAction(QuestManager::FirstUndoneAction({state->Cond1}), state->Value1);
            MarkIfGoalIsReached(*quest, /*actionNo=*/1);
        }
        if (SetQuestState(state->State, quest)) quests.OnSideQuestAction(quest, std::exchange(callByDialog, false));
        // Shows the progress, unless the quest's popup has just opened, because the popup shows it, too.
        if (callByDialog == followsTalk) progress.Tell();
    }
}

// ---- event quests

static void AddEventQuest(const EventQuestChangeAdd& add) {
    auto& quests = QuestManager::Instance();
    auto quest = quests.FillEventQuestData(add.EventQuestRef, EventQuestState::Add, add.NpcOrder, /*action=*/1, 0, 0);
    // Needs its own null check, since it dereferences the quest. AnnounceNewQuest does its check
    // itself.
    if (quest) quests.PlaceEventQuestNpc(*quest);
    AnnounceNewQuest(quest);
}

static void SetEventQuestState(const EventQuestChangeState& change) {
    auto& quests = QuestManager::Instance();
    auto quest = quests.FindQuestById(change.EventQuestRef);
    if (!quest) return;
    // Unlike main and side quests, the progress is stored whether or not the quest is open, and
    // the manager is called even if the state stays the same. The result of SetQuestState is
    // therefore not used.
    quest->SetCurrentAction(
        QuestManager::FirstUndoneAction({change.Cond1, change.Cond2}), change.Value1, change.Value2);
    MarkIfGoalIsReached(*quest, quest->currentActionId);
    SetQuestState(change.State, quest);
    if (change.State == EventQuestState::Closed)
        quests.OnEventQuestClosed(quest);
    else
        quests.OnEventQuestAction(quest);
}

static void OpenEventQuest(int32_t questRef) {
    auto quest = QuestManager::Instance().FindQuestById(questRef);
    if (!quest) return;
    quest->isAction = true;
    SetQuestState(EventQuestState::Opened, quest);
    QuestManager::Instance().OnEventQuestAccepted(quest);
}

void ApplyQuestChanges(List<Ref<EventQuestChangeBase>> changes) {
    for (auto& change : OrEmpty(changes)) {
        // Handles one part per change, in this order of precedence. A removal passes only the ID
        // on, without looking for the quest first.
        if (auto add = change->EventQuestChangeAdd)
            AddEventQuest(*add);
        else if (auto state = change->EventQuestChangeState)
            SetEventQuestState(*state);
        else if (auto accept = change->EventQuestChangeAccept)
            OpenEventQuest(accept->EventQuestRef);
        else if (auto remove = change->EventQuestChangeRemove)
            QuestManager::Instance().OnEventQuestClosed(remove->EventQuestRef);
    }
}

// ---- the term quest

// Returns null, and logs an error, if the player has another term quest or none.
static Ref<TermQuestData> FindTermQuestOrLog(int32_t termQuestRef) {
    auto quest = QuestManager::Instance().TermQuestData;
    if (quest && quest->TermQuestRef->ID == termQuestRef) return quest;
    DCon::LogError("TermQuestChangeStage not match ref : {0}", termQuestRef);
    return nullptr;
}

// A template, because accept and stage changes are separate types that carry the same three
// fields.
template<class Change> static void ApplyStage(TermQuest& record, const Change& change) {
    record.TermQuestStageRef = change.TermQuestStageRef;
    record.StageState = change.StageState;
    record.StageValue = change.StageValue;
}

static void AcceptTermQuest(const TermQuestChangeAccept& change) {
    auto quest = FindTermQuestOrLog(change.TermQuestRef);
    if (!quest) return;
    // The record is complete before the screen is opened, and it is updated even if the new state
    // isn't Accepted. Only the screen depends on that state.
    quest->TermQuest->ExpireAt = change.ExpireAt;
    quest->TermQuest->QuestState = change.QuestState;
    ApplyStage(*quest->TermQuest, change);
    if (change.QuestState == TermQuestState::Accepted)
        UIManager::Instance().OpenInOwnTownWhenFree([quest] { TermQuestWidget::Open(quest); });
}

static void OfferFinalReward(Ref<TermQuestData> quest) {
    UIManager::Instance().OpenNowOrWhenFree([quest] {
        auto& ui = UIManager::Instance();
        // If the offer had to wait, the player may already have collected the reward through the quest panel, or have
        // left their own town. Otherwise, the quest is still locked, because the response is being handled.
        const bool hasWaited = ui.IsFreeUIState();
        // Two cases: if this runs at once, hasWaited is false and the screen opens although the
        // quest is still locked. If it runs later and the reward is gone, hasWaited is true and
        // canCollect is false, so nothing opens.
        const bool canCollect = quest->IsShow() && !quest->IsLocked() && DataManager::Instance().IsInMyTown();
        if (hasWaited && !canCollect) return;
        ui.ChangeToGUIView<TermQuestRewardWidget>(GUIViewOption::Default);
    });
}

static void SetTermQuestStage(const TermQuestChangeStage& change) {
    auto quest = FindTermQuestOrLog(change.TermQuestRef);
    if (!quest) return;
    ApplyStage(*quest->TermQuest, change);
    if (change.StageState == TermQuestStageState::RewardCollected) OfferFinalReward(quest);
}

static void ExtendTermQuest(const TermQuestChangeExtend& change) {
    auto quest = FindTermQuestOrLog(change.TermQuestRef);
    if (!quest) return;
    quest->TermQuest->ExpireAt = change.ExpireAt;
    quest->TermQuest->ExtendCount = change.ExtendCount;
}

void ApplyTermQuestChanges(List<Ref<TermQuestChangeBase>> changes) {
    // A null list leaves the screen and the notification alone, while an empty one still refreshes
    // both at the end.
    if (!changes) return;
    auto& quests = QuestManager::Instance();
    for (auto& change : changes) {
        // Not part of the else-chain below, so a change can add the quest and accept it at once.
        // The add replaces the current term quest first, and the accept is then checked against
        // the new one.
        if (auto add = change->TermQuestChangeAdd)
            quests.TermQuestData = TermQuestData::GetTermQuestData(add->TermQuestRef, add->QuestState, add->ExpireAt);
        if (auto accept = change->TermQuestChangeAccept)
            AcceptTermQuest(*accept);
        else if (auto stage = change->TermQuestChangeStage)
            SetTermQuestStage(*stage);
        else if (auto extend = change->TermQuestChangeExtend)
            ExtendTermQuest(*extend);
    }
    WidgetManager::Instance().TryWith<TermQuestWidget>([](auto screen) { screen->UpdateView(); });
    quests.UpdateQuestNotification();
}
}
