// The steps that the player takes in a quest, and what QuestManager does when the server responds.
#include "characters/agents/agent_manager.h"
#include "characters/movies/movie_controller.h"
#include "features/quests/quest_manager.h"
#include "protocol/factory.h"
#include "protocol/quest.h"
#include "requests/quests/quest_requests.h"
#include "requests/quests/term_quest_requests.h"
#include "state/data_manager.h"
#include "state/town/town_data.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/guidance/short_cut_helper.h"
#include "ui/states/screens/quest_screens.h"

// ---- conversations

void QuestManager::AcceptQuest(Ref<QuestData> quest) {
    if (!quest || !quest->IsOpenable() || quest->IsLocked()) return;
    if (As<::MainQuestData>(quest))
        NetworkHelper::SendMainQuestAccept(quest->refId);
    else if (As<::SideQuestData>(quest))
        NetworkHelper::SendSideQuestAccept(quest->refId);
    else
        NetworkHelper::SendEventQuestAccept(quest->refId);
}

void QuestManager::NpcTalk(int32_t npcId, Ref<QuestData> data) {
    // Only the main quest's conversations are reported here. The references are compared, so data
    // must be the same object that MainQuestData holds.
    if (data && !data->IsLocked() && data == MainQuestData) NetworkHelper::MainQuestSendNpcTalk(npcId, data->refId);
}

void QuestManager::NpcOrderSupply(int32_t npcId, Ref<QuestData> quest, Action<> onHandedOver) {
    if (!quest || quest->IsLocked()) return;
    auto action = quest->GetActionData(quest->currentActionId);
    auto goods = New<Orvo::MaterialItem>();
    goods->ItemRef = action.refId;
    goods->Count = int16_t(action.count);
    // The request is sent only from the callback of the confirmation, so the callback captures the
    // quest by value to keep it alive until then.
    WidgetManager::Instance().CropSeedConfirm({goods}, [npcId, quest, onHandedOver] {
        if (As<::MainQuestData>(quest))
            NetworkHelper::SendMainQuestNpcOrderSupply(npcId, quest->refId);
        else
            NetworkHelper::SendEventQuestNpcOrderSupply(npcId, quest->refId);
        // Called as soon as the request is sent, not when the server has responded.
        Call(onHandedOver);
    });
}

// ---- at a facility

void QuestManager::OnFacilityBuilt() {
    if (!MainQuestData) return;
    auto action = MainQuestData->GetActionData(MainQuestData->currentActionId).strAction;
    if (action != "FacilityMove" && action != "FacilityAction") return;
    MainQuestData->isAction = true;
    UpdateQuestNotification(MainQuestData);
}

// One use of a facility can count for the main quest and the term quest at once, so both are
// tried.
void QuestManager::OnFacilityUsed(int64_t facilityNo, int32_t facilityRef) {
    SendFacilityMainQuestAction(int32_t(facilityNo), facilityRef);
    SendFacilityTermQuestAction(int32_t(facilityNo), facilityRef);
}

void QuestManager::SendFacilityMainQuestAction(int32_t facilityNo, int32_t facilityRef) {
    if (!MainQuestData || !MainQuestData->IsOpened()) return;
    auto action = MainQuestData->GetActionData(MainQuestData->currentActionId);
    if (action.strAction != Name(Blueprint::MainQuestActionType::FacilityAction)) return;
    // A refId of 0 accepts any facility. With a refId of 5, for example, a facilityRef of 5 sends
    // the request and a facilityRef of 7 doesn't.
    if (action.refId == 0 || action.refId == facilityRef)
        NetworkHelper::SendMainQuestFacilityAction(facilityNo, MainQuestData->refId);
}

void QuestManager::SendFacilityTermQuestAction(int32_t facilityNo, int32_t facilityRef) {
    if (!TermQuestData || TermQuestData->IsExpired() || !TermQuestData->IsFacilityAction(facilityRef)) return;
    auto& quest = *TermQuestData->TermQuest;
    NetworkHelper::SendTermQuestStageFacilityAction(quest.TermQuestRef, quest.TermQuestStageRef, facilityNo);
}

// ---- closing

static void CloseMainQuest(const MainQuestData& quest) {
    // A main quest with a movie can only be closed in the main area. Elsewhere, the player is
    // pointed there and no request is sent, so the quest isn't closed yet.
    if (auto movie = quest.QuestRef->MovieName; !movie.empty()) {
        if (!DataManager::Instance().Town->IsMainArea()) {
            ShortCutHelper::PointToMainArea();
            return;
        }
        MovieController::PlayByName(movie, /*multiPlay=*/false, nullptr);
    }
    NetworkHelper::SendMainQuestClose(quest.refId);
}

static void OfferQuestReward(Ref<QuestData> quest) {
    // The close request waits for the callback of the reward screen. Showing the screen alone
    // doesn't close the quest.
    Screens::ShowQuestReward(quest, [quest] {
        if (auto main = As<MainQuestData>(quest))
            CloseMainQuest(*main);
        else if (As<SideQuestData>(quest))
            NetworkHelper::SendSideQuestClose(quest->refId);
        else
            NetworkHelper::SendEventQuestClose(quest->refId);
    });
}

// Returns whether the reward screen was opened, which doesn't mean that the quest is closed yet.
bool QuestManager::CloseQuest(Ref<QuestData> questData) {
    if (!questData || !questData->IsClosable() || questData->IsLocked()) return false;
    OfferQuestReward(questData);
    return true;
}

// Leaves a quest alone once it can be closed, because its reward is still to be collected.
// ForceRemoveEventQuest makes no such check.
void QuestManager::EventQuestRemove(Ref<EventQuestData> data) {
    if (data && !data->IsClosable()) ForceRemoveEventQuest(data->refId);
}

void QuestManager::ForceRemoveEventQuest(int32_t questRef) {
    auto quest = FindQuestById(questRef);
    if (!quest) return;
    NetworkHelper::SendEventQuestRemove(questRef);
    // Removes the quest locally at once, without waiting for the response to the request.
    OnEventQuestClosed(quest);
}

// ---- after a response

static void ShowRewardOrInfo(Ref<QuestData> quest) {
    if (quest->IsClosable())
        OfferQuestReward(quest);
    else
        Screens::ShowQuestInfo(quest);
}

void QuestManager::OnQuestAdvanced(Ref<QuestData> quest, bool callByDialog) {
    if (!quest) return;
    if (!quest->IsClosable()) quest->isAction = true;
    if (callByDialog) ShowRewardOrInfo(quest);
}

void QuestManager::OnEventQuestAction(Ref<EventQuestData> data) {
    if (data) ShowRewardOrInfo(data);
}

void QuestManager::OnEventQuestAccepted(Ref<EventQuestData> data) {
    if (data) Screens::ShowQuestInfo(data);
}

void QuestManager::MarkClosed(Ref<QuestData> quest, int32_t questRef) {
    // questRef guards against closing the wrong quest: if the given quest is 12 and the call is
    // for 11, nothing changes.
    if (!quest || quest->refId != questRef) return;
    quest->SetClose();
    UpdateQuestNotification(quest);
}

void QuestManager::OnEventQuestClosed(Ref<EventQuestData> data) {
    if (!data) return;
    // The parameter holds its own reference, so data can still be used after it leaves the list.
    // It is removed before MarkClosed, so the refresh there finds the list without it.
    std::erase(EventQuestDataList, data);
    AgentManager::Instance().ChangeState(
        InstanceID{IdentifierType::Npc, data->OpenNpcID()}, "OutdoorFixed_RunAndDisappear");
    MarkClosed(data, data->refId);
}

void QuestManager::OnTermQuestClosed(int32_t termQuestRef) {
    // A call for another term quest than the current one is ignored.
    if (!TermQuestData || TermQuestData->TermQuest->TermQuestRef != termQuestRef) return;
    TermQuestData->TermQuest->QuestState = Orvo::TermQuestState::ClosedSuccess;
    UpdateQuestNotification();
}
