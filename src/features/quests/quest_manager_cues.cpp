// Shows QuestManager's quests in the town: on the panel, above the NPCs, and in their conversations.
#include "characters/agents/agent_manager.h"
#include "characters/attachments/character_widget_holder.h"
#include "characters/dialogs/talk/dialog_widget.h"
#include "characters/movies/movie_controller.h"
#include "characters/npcs/npc.h"
#include "characters/npcs/npc_manager.h"
#include "core/game/game_manager.h"
#include "features/quests/quest_dialogs.h"
#include "features/quests/quest_manager.h"
#include "features/quests/quest_widget.h"
#include "protocol/order.h"
#include "protocol/quest.h"
#include "state/data_manager.h"
#include "state/town/town_data.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/guidance/short_cut_helper.h"
#include "ui/states/manager/ui_manager.h"
#include "world/objects/identity.h"

// ---- changes

void QuestManager::RefreshQuestPanel() {
    // The flag is set apart from the panel's refresh, so the change is recorded even if no panel
    // is there to redraw.
    isUpdated = true;
    WidgetManager::Instance().TryWith<QuestWidget>([](auto panel) { panel->RefreshView(); });
}

// Rechecks the mark of each quest's NPC. The panel is refreshed once, through UpdateTimeOrder, and
// not once for each quest.
void QuestManager::UpdateQuestNotification() {
    for (auto& quest : Quests()) UpdateQuestCueOf(quest->OpenNpcID());
    UpdateTimeOrder();
}

void QuestManager::UpdateQuestNotification(Ref<QuestData> data) {
    RefreshQuestPanel();
    UpdateQuestCueOf(data->OpenNpcID());
}

void QuestManager::UpdateTimeOrder() {
    RefreshQuestPanel();
    if (TimeOrderData) UpdateQuestCueOf(TimeOrderData->TimeOrderRef->NpcID);
}

// ---- the marks

// Returns whether the NPC has something to offer. Side quests don't count, because they are offered by phone.
bool QuestManager::HasOffer(int32_t npcId) const {
    auto offers = [npcId](
                      auto& quest) { return !quest->IsPhone() && quest->IsOpenable() && quest->OpenNpcID() == npcId; };
    return std::ranges::any_of(Quests(), offers) || (TimeOrderData && TimeOrderData->HasTalk(npcId));
}

void QuestManager::UpdateQuestCueOf(int32_t npcId) { UpdateQuestCue(NPCManager::Instance().GetNPC(npcId)); }

void QuestManager::UpdateQuestCue(Ptr<NPC> npc) {
    // Outside the player's own town, marks are neither added nor removed. Removing them there is
    // left to ClearQuestNotification, which doesn't check the town.
    if (!npc || !DataManager::Instance().IsInMyTown()) return;
    auto marks = npc->Get<CharacterWidgetHolder>();
    // Works in both directions: an NPC whose offer is gone loses its mark. During the tutorial,
    // the mark is removed even if there is an offer.
    if (HasOffer(npc->Get<Identity>()->refID) && !UIManager::Instance().IsTutorialMode())
        marks->SpawnQuestCue(/*isQuestion=*/false);
    else
        marks->Despawn(CharacterUI3D::QuestCue);
}

void QuestManager::ClearQuestNotification() {
    for (auto& npc : NPCManager::Instance().GetNPCList())
        npc->Get<CharacterWidgetHolder>()->Despawn(CharacterUI3D::QuestCue);
}

// ---- the NPCs

void QuestManager::UpdateQuestNpcs() {
    // Clearing comes before the town check, because UpdateQuestCue leaves marks alone in another
    // town, and old ones would stay. The event quests' NPCs are then set up before the marks are
    // decided.
    ClearQuestNotification();
    if (!DataManager::Instance().IsInMyTown()) return;
    SpawnEventQuestNpcs();
    UpdateQuestNotification();
}

void QuestManager::SpawnEventQuestNpcs() {
    for (auto& quest : EventQuestDataList) PlaceEventQuestNpc(*quest);
}

void QuestManager::PlaceEventQuestNpc(const EventQuestData& quest) {
    AgentManager::Instance().ChangeState(InstanceID{IdentifierType::Npc, quest.OpenNpcID()}, "OutdoorFixed_EventQuest");
}

// Plays the movie that the main quest names for setting up its NPCs, unless that quest is closed.
// Town is read only after IsInMyTown has passed.
void QuestManager::MainQuestNpcSetting() {
    if (!MainQuestData || MainQuestData->state == Orvo::MainQuestState::Closed || !GameManager->IsTownActive()) return;
    auto movie = MainQuestData->QuestRef->NpcSetting;
    if (!movie.empty() && DataManager::Instance().IsInMyTown() && DataManager::Instance().Town->IsMainArea())
        MovieController::PlayByName(movie, /*multiPlay=*/true, nullptr);
}

// ---- conversations

bool QuestManager::HasQuestTalk(Ref<QuestData> data, int32_t npcId) {
    return data && !data->IsLocked() && data->GetTalkState(npcId) != QuestTalkState::None;
}

// The first match in the order of Quests() wins, so an NPC with talk for two quests gives the
// earlier one. Returns null in another town.
Ref<QuestData> QuestManager::GetQuestTalk(int32_t npcId) const {
    if (!DataManager::Instance().IsInMyTown()) return nullptr;
    for (auto& quest : Quests())
        if (HasQuestTalk(quest, npcId)) return quest;
    return nullptr;
}

bool QuestManager::HasTalk(int32_t npcId) const {
    // The null check comes first, so a missing order or term quest just doesn't count. Quests need
    // no lock check here, because HasQuestTalk already makes it.
    auto waits = [npcId](auto task) { return task && !task->IsLocked() && task->HasTalk(npcId); };
    return DataManager::Instance().IsInMyTown() &&
           (GetQuestTalk(npcId) || waits(TimeOrderData) || waits(TermQuestData));
}

void QuestManager::DoQuestTalk(Ptr<Identity> identity, Ref<QuestData> data) {
    QuestPage::TalkTo(identity)->Get<QuestDialog>()->SetQuestData(data);
}
