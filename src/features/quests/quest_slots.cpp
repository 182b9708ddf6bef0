/*
 * Draws the slots of the quest panel and decides where a tap on one leads. UpdateView() turns the
 * quest's state into a face and badges, and Update() repeats this when the lock or the expiry
 * changes without the panel being told. A tap does nothing on a locked quest. Otherwise it leads
 * on to the offer, the details or the reward, depending on the state. UpdateView() must run before
 * a slot can be tapped, since the click handlers rely on the quest that it stores.
 */
#include "features/quests/quest_slots.h"
#include "characters/dialogs/talk/dialog_widget.h"
#include "characters/movies/movie_controller.h"
#include "characters/npcs/npc.h"
#include "characters/npcs/npc_manager.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/quests/quest_dialogs.h"
#include "features/quests/quest_manager.h"
#include "features/quests/quest_popups.h"
#include "features/quests/term_quest_popups.h"
#include "features/quests/term_quest_widget.h"
#include "protocol/quest.h"
#include "requests/quests/term_quest_requests.h"
#include "state/data_manager.h"
#include "state/town/town_data.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/guidance/short_cut_helper.h"
#include "ui/states/guidance/short_cut_steps.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/quest_screens.h"
#include "ui/states/target_actions/target_action_controller.h"

COMPONENT(QuestSlot, Component, (), (OnClickSlot))
COMPONENT(TermQuestSlot, Component, (), (OnClickTermQuest))

void QuestPanel::ShowFace(Ptr<TextureView> icon, int32_t npcRefID, bool isLocked) {
    if (auto face = FaceOfNpc(npcRefID)) icon->texture = face;
    icon->gray = isLocked ? 1 : 0;
}

// ---- main, side and event quests

void QuestSlot::UpdateView(Ref<QuestData> data) {
    questData = data;
    // Keeps the lock state that is drawn, so that Update() can tell when it no longer matches the
    // quest.
    shownLocked = data->IsLocked();
    QuestPanel::ShowFace(icon, data->OpenNpcID(), shownLocked);
    newBadge->SetActive(data->IsOpenable());
    completeBadge->SetActive(data->IsClosable());
    actionBadge->SetActive(data->IsOpened() && data->isAction);
}

// Redraws only on a change of the lock, not on each call. Before the first UpdateView() there is
// no quest and nothing happens.
void QuestSlot::Update() {
    if (questData && shownLocked != questData->IsLocked()) UpdateView(questData);
}

void QuestSlot::OnClickSlot() {
    if (questData->IsLocked()) return;
    // Must come before the change to the basic state below, which would close the reward that the
    // player is looking at.
    if (questData->IsClosable() && Screens::IsRewardShown(QuestRewards::Of(*questData))) return;
    ShortCutHelper::PauseBeginnerGuide();
    UIManager::Instance().DeselectObject();
    // The flag is kept in the quest, so the badge also stays off at the next UpdateView(). The
    // badge is switched off by hand because this method does not redraw the slot.
    questData->isAction = false;
    actionBadge->SetActive(false);
    // If the details of one quest are open and the player taps another open quest, the popup moves
    // on to that quest instead of closing first.
    bool turnsPage = questData->IsOpened() && WidgetManager::Instance().IsActive(QuestInfoWidget::Id);
    if (!turnsPage) UIManager::Instance().ChangeToBasicState(); // the panel is also usable while a screen is open
    if (questData->IsClosable())
        QuestManager::Instance().CloseQuest(questData);
    else if (questData->IsOpenable())
        LeadToQuestOffer();
    else
        Screens::ShowQuestInfo(questData);
}

void QuestSlot::LeadToQuestOffer() const {
    // Outside the main area the player cannot be led to the NPC, so the offer comes by phone, as
    // it does for a phone quest. The lambda holds its own reference to the quest, so it does not
    // matter if the slot shows another one by the time the window opens.
    if (questData->IsPhone() || !DataManager::Instance().Town->IsMainArea())
        return QuestPage::AnswerPhone(questData->OpenNpcID(),
            [quest = questData](auto window) { window->template Get<QuestDialog>()->SetQuestData(quest); });
    ShortCutHelper::Npc(questData->OpenNpcID());
}

// ---- the term quest

void TermQuestSlot::UpdateView() {
    using enum Orvo::TermQuestStageState;
    data = QuestManager::Instance().TermQuestData;
    auto& quest = *data->TermQuest;
    shownLocked = data->IsLocked();
    QuestPanel::ShowFace(icon, data->TermQuestRef->OpenNpcID, shownLocked);

    // An expired quest is not running. So at most one of the four badges is on: expired rules out
    // the other three, and those each need a different quest or stage state.
    bool isRunning = quest.QuestState == Orvo::TermQuestState::Accepted && !data->IsExpired();
    expiredBadge->SetActive(data->IsExpired());
    newBadge->SetActive(quest.QuestState == Orvo::TermQuestState::Add && !data->IsExpired());
    actionBadge->SetActive(isRunning && quest.StageState == WaitForReward);
    // Once the last stage's reward is collected, the reward for the whole quest is still to come,
    // which is what this badge points to.
    completeBadge->SetActive(isRunning && quest.StageState == RewardCollected);

    timer->funcStringFormat = [](double seconds) {
        return StringUtil::GetShortTimeSpanString(Seconds(seconds), /*skipZero=*/true, /*veryShort=*/true);
    };
    timer->SetActive(isRunning);
    if (isRunning) timer->StartTimer(quest.ExpireAt);
}

void TermQuestSlot::Update() {
    // The manager may have replaced or dropped its quest since the last view. Then the slot waits
    // for the panel, because UpdateView() reads the manager's quest and needs one to be there.
    if (!data || data != QuestManager::Instance().TermQuestData) return;
    // The expired badge itself serves as the record of what was last drawn.
    if (data->IsExpired() != expiredBadge->ActiveSelf() || shownLocked != data->IsLocked()) UpdateView();
}

void TermQuestSlot::OnClickTermQuest() {
    if (data->IsLocked()) return;
    auto& quest = *data->TermQuest;
    // The expiry is tested before the state, so an offer that ran out also goes to
    // OfferMoreTime(). As it was never accepted, it cannot be extended, and the player gets the
    // message that it has expired.
    if (data->IsExpired())
        TermQuestExtendWidget::OfferMoreTime(data);
    else if (quest.QuestState == Orvo::TermQuestState::Add)
        LeadToQuestOffer();
    else if (quest.QuestState != Orvo::TermQuestState::Accepted)
        UIManager::Instance().ChangeToBasicState();
    else if (quest.StageState == Orvo::TermQuestStageState::RewardCollected)
        OfferFinalReward();
    else
        TermQuestWidget::Open(data);
}

static void WalkToTermQuestTalk(int32_t npcRefID) {
    auto actions = UIManager::Instance().ActionCtrl;
    if (auto npc = NPCManager::Instance().GetNPC(npcRefID))
        actions->RunAction(actions->GetAction(ActionButtonID::TermQuestTalk), npc->object);
}

// Two questions decide the way: whether the player is in the main area, and whether the quest has
// a movie. The movie only plays in the main area, and the talk with the NPC follows when it ends.
// Elsewhere, a quest with a movie sends the player to the main area first, and one without is
// offered by phone.
void TermQuestSlot::LeadToQuestOffer() const {
    int32_t npc = data->TermQuestRef->OpenNpcID;
    auto movie = data->TermQuestRef->MovieName;
    bool isNpcHere = DataManager::Instance().Town->IsMainArea();
    if (isNpcHere && movie.empty())
        Screens::SelectQuestNpc(npc, ActionButtonID::TermQuestTalk);
    else if (isNpcHere)
        MovieController::PlayByName(movie, /*multiPlay=*/false, [npc] { WalkToTermQuestTalk(npc); });
    else if (movie.empty())
        QuestPage::AnswerPhone(
            npc, [quest = data](auto window) { window->template Get<TermQuestDialog>()->SetTermQuest(quest); });
    else
        ShortCutHelper::PointToMainArea();
}

void TermQuestSlot::OfferFinalReward() const {
    auto rewards = QuestRewards::Of(data->TermQuestRef);
    // Checked before the basic state is restored, or a second tap would close the reward and open
    // it again.
    if (Screens::IsRewardShown(rewards)) return;
    // Captures just the row's ID, so the request does not depend on this slot when the player
    // closes the popup later.
    auto close = [ref = data->TermQuestRef->ID] { NetworkHelper::SendTermQuestClose(ref); };
    UIManager::Instance().ChangeToBasicState();
    Screens::ShowQuestReward(close, rewards);
}
