/*
 * Turns the quests that the server sends into the client's quest objects and stores them.
 * SetQuestData passes the main, side and event quests to their Fill functions, which look up the
 * table row, set the current action with its progress, and only then work out isAction. A main or
 * side quest replaces the previous object instead of updating it, so a reference kept from before
 * no longer shows the current state.
 */
#include "features/quests/quest_manager.h"
#include "core/game/server_clock.h"
#include "protocol/list_search.h"
#include "protocol/login.h"
#include "protocol/quest.h"
#include "state/tables/expected_row.h"

template<class Quest, class QuestRow, class State> static Ref<Quest> NewQuest(int32_t refId, State state) {
    auto row = ExpectedRow<QuestRow>(refId, "QuestRef is null: ");
    if (!row) return nullptr;
    auto quest = New<Quest>();
    quest->refId = refId;
    quest->state = state;
    quest->QuestRef = row;
    return quest;
}

static bool HasReachedItsGoal(const QuestData& quest) {
    int32_t action = quest.currentActionId;
    // With a count of 3, a progress of 3 is enough and 2 is not. A quest that isn't opened gives
    // false whatever its progress.
    return quest.IsOpened() && quest.GetActionSuccessCount(action) >= quest.GetActionData(action).count;
}

void QuestManager::ClearQuests() {
    EventQuestDataList.clear();
    MainQuestData = nullptr;
    SideQuestData = nullptr;
    TermQuestData = nullptr;
    TimeOrderData = nullptr;
    WillowOrderData = nullptr;
    FacilityAttractionData = nullptr;
}

void QuestManager::SetQuestData(const Orvo::AvatarBag& bag) {
    if (auto quest = bag.MainQuest)
        FillMainQuestData(quest->MainQuestRef, quest->State,
            FirstUndoneAction({quest->Cond1, quest->Cond2, quest->Cond3}), quest->Value1, quest->Value2, quest->Value3);
    if (auto quest = bag.SideQuest)
        FillSideQuestData(quest->SideQuestRef, quest->State, FirstUndoneAction({quest->Cond1}), quest->Value1);
    // Each quest is inserted at the front, so the quests end up in the reverse of the bag's order.
    for (auto& quest : OrEmpty(bag.EventQuestList))
        FillEventQuestData(quest->EventQuestRef, quest->State, quest->NpcOrder,
            FirstUndoneAction({quest->Cond1, quest->Cond2}), quest->Value1, quest->Value2);
    // The leading :: names the type, which the member of the same name hides inside this class.
    if (bag.TimeOrder) TimeOrderData = ::TimeOrderData::GetTimeOrderData(bag.TimeOrder);
    if (bag.WillowOrder) WillowOrderData = ::WillowOrderData::GetWillowOrderData(bag.WillowOrder);
    if (bag.TermQuest) TermQuestData = ::TermQuestData::GetTermQuestData(bag.TermQuest);
    canEventQuestSyncAt = bag.CanEventQuestSyncAt;
    // The new quests haven't been compared with the silo and the barn yet, so that check has to
    // run again.
    hasCheckedStorages = false;
}

Ref<MainQuestData> QuestManager::FillMainQuestData(
    int32_t refId, Orvo::MainQuestState state, int32_t action, int32_t value1, int32_t value2, int32_t value3) {
    auto quest = NewQuest<::MainQuestData, Blueprint::MainQuest>(refId, state);
    if (!quest) return nullptr;
    quest->SetCurrentAction(action, value1, value2, value3);
    // Must follow SetCurrentAction, since it reads the current action and its progress.
    quest->isAction = HasReachedItsGoal(*quest);
    MainQuestData = quest;
    return quest;
}

Ref<SideQuestData> QuestManager::FillSideQuestData(
    int32_t refId, Orvo::SideQuestState state, int32_t action, int32_t value1) {
    auto quest = NewQuest<::SideQuestData, Blueprint::SideQuest>(refId, state);
    if (!quest) return nullptr;
    quest->SetCurrentAction(action, value1);
    quest->isAction = HasReachedItsGoal(*quest);
    SideQuestData = quest;
    return quest;
}

Ref<EventQuestData> QuestManager::FillEventQuestData(int32_t refId, Orvo::EventQuestState state,
    Ref<Orvo::NpcOrder> npcOrder, int32_t action, int32_t value1, int32_t value2) {
    auto quest = NewQuest<EventQuestData, Blueprint::EventQuest>(refId, state);
    if (!quest) return nullptr;
    quest->addAt = ServerClock->Now();
    quest->npcOrder = npcOrder;
    quest->SetCurrentAction(action, value1, value2);
    quest->isAction = HasReachedItsGoal(*quest);
    if (state != Orvo::EventQuestState::Closed) EventQuestDataList.insert(EventQuestDataList.begin(), quest);
    return quest;
}

int32_t QuestManager::FirstUndoneAction(std::initializer_list<bool> done) {
    // {true, false, true} has its first false at position 1, which gives 2; later flags don't
    // matter. {true, true, true} finds none, so the end position 3 gives 4.
    return 1 + int32_t(std::ranges::find(done, false) - done.begin());
}

Ref<EventQuestData> QuestManager::FindQuestById(int32_t refId) const {
    // Starts with the newest quest, so that one is returned if two have the same refId.
    for (auto& quest : EventQuestDataList)
        if (quest->refId == refId) return quest;
    return nullptr;
}

std::vector<Ref<QuestData>> QuestManager::Quests() const {
    // A separate list, so a caller can loop over it while quests are added to or removed from the
    // manager.
    std::vector<Ref<QuestData>> quests;
    if (MainQuestData) quests.push_back(MainQuestData);
    if (SideQuestData) quests.push_back(SideQuestData);
    quests.insert(quests.end(), EventQuestDataList.begin(), EventQuestDataList.end());
    return quests;
}
