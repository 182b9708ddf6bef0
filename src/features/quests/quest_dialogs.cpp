/*
 * Runs the conversation in which an NPC offers a quest, talks about it or takes goods for it.
 * TalkTo or AnswerPhone opens the dialog window; then SetQuestData or SetTermQuest enables the
 * matching page, works out the talk state for the current talker, and shows the words and button
 * that belong to it. A click works out the talk state again and sends the step it calls for. After
 * goods are handed over, the window stays for the last words, if there are any; other steps return
 * to the basic UI state.
 */
#include "features/quests/quest_dialogs.h"
#include "characters/base/character_base.h"
#include "characters/dialogs/talk/dialog_widget.h"
#include "characters/dialogs/talk/talk.h"
#include "characters/states/character_state_gestures.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/quests/quest_manager.h"
#include "features/quests/quest_popups.h"
#include "protocol/quest.h"
#include "requests/quests/term_quest_requests.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/state_steps.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/messages.h"
#include "ui/states/views/people_states.h"
#include "world/objects/identity.h"

COMPONENT(QuestDialog, Component)
COMPONENT(TermQuestDialog, Component, (), (OnClickAccept))

// ---- any page

Ptr<DialogWidget> QuestPage::TalkTo(Ptr<Identity> npc) {
    UIManager::Instance().ChangeState(New<UIStateDialog>(npc->Get<Talk>(), npc, /*speakerId=*/0));
    return WidgetManager::Instance().Get<DialogWidget>();
}

void QuestPage::AnswerPhone(int32_t npcRefID, Action<Ptr<DialogWidget>> fill) {
    auto player = StateSteps::PlayersCharacter();
    // Captures by copy, because the character may have to put something away first, and the lambda
    // can then run after this function has returned.
    auto answer = [=] {
        player->ChangeState(New<CharacterStatePhoneAnswer>());
        UIManager::Instance().ChangeState(New<UIStateDialog>(nullptr, player->Get<Identity>(), npcRefID));
        auto window = WidgetManager::Instance().Get<DialogWidget>();
        fill(window);
        // Set after `fill`, because SetQuestData, if called there, sets isPhone from the quest and
        // would overwrite an earlier value.
        window->isPhone = true;
    };
    if (player) player->ReleasePropAndDoAction({}, answer, ReleasePropOptions::None);
}

Ptr<QuestPage> QuestPage::Current(Ptr<SceneObject> window) {
    for (auto& page : window->GetAllInChildren<QuestPage>())
        if (page->Enabled()) return page;
    return nullptr;
}

void QuestPage::Open(Ptr<SceneObject> offerView) {
    // The old page must be disabled before this one is enabled. In the other order, Current could
    // return this page, and it would be switched off again.
    if (auto other = Current(object)) other->SetEnabled(false);
    SetEnabled(true);
    auto window = Get<DialogWidget>();
    window->SetEmptyView();
    window->viewType = DialogWidget::DialogViewType::Quest;
    window->SetCustomView(offerView);
}

void QuestPage::Say(QuestTalkState talkState, std::string words, TItem wantedGoods) {
    UpdateQuestButton(talkState, wantedGoods);
    Get<DialogWidget>()->SetText(words, /*isFinal=*/true);
}

// Exactly one of the two buttons is on. The plain button's text key is built from the state's
// name, so Open gives "Quest_DialogBtn_Open", and a new talk state needs a text under its own key.
void QuestPage::UpdateQuestButton(QuestTalkState talkState, TItem wantedGoods) {
    bool handsOver = talkState == QuestTalkState::ItemSupplyClose;
    questButton->SetActive(!handsOver);
    supplyButton->SetActive(handsOver);
    if (handsOver) {
        supplyIcon->texture = wantedGoods.Icon();
        supplyCount->text = StringUtil::GetUIString("Quest_GoodsCount", ToNumberString(wantedGoods.count));
    } else
        questText->text = StringUtil::GetUIString("Quest_DialogBtn_" + Name(talkState));
}

void QuestPage::EndWith(std::string lastWords) {
    if (lastWords.empty()) return UIManager::Instance().ChangeToBasicState();
    Get<DialogWidget>()->SetEmptyView();
    Get<DialogWidget>()->SetText(lastWords, /*isFinal=*/true);
}

int32_t QuestPage::TalkerRef() const { return int32_t(Get<DialogWidget>()->GetTalker().No); }

void QuestPage::OnTouchForOneButton() {
    // Until the buttons are visible, a touch doesn't count as an answer.
    if (questButtons->Active()) OnClickQuest();
}

// ---- main, side and event quests

bool QuestDialog::HasCustomView() const {
    // An accepted quest fails the IsOpenable test, so it gets the normal button even if it asks
    // for goods.
    return questData && questData->IsOpenable() && questData->IsItemSupply(questData->currentActionId);
}

void QuestDialog::SetQuestData(Ref<QuestData> data) {
    questData = data;
    if (!data) return;
    auto action = data->GetActionData(data->currentActionId);
    // Built for every kind of action, but it only means something if the step asks for goods.
    // UpdateQuestButton ignores it in all states except ItemSupplyClose.
    TItem goods{TItemType::Stuff, action.refId, action.count};
    Open(HasCustomView() ? Ptr<SceneObject>(questView) : nullptr);
    Get<DialogWidget>()->isPhone = data->IsPhone();
    if (HasCustomView()) {
        goodsIcon->SetItem(goods);
        goodsLabel->text = StringUtil::GetUIString("Quest_Goods", goods.Name(), ToNumberString(goods.count));
        rewards->SetItems(QuestRewards::Of(*data).Items());
    }
    auto talkState = data->GetTalkState(TalkerRef());
    Say(talkState, data->GetTalkString(talkState), goods);
}

void QuestDialog::OnClickQuest() {
    if (!questData) return;
    auto& quests = QuestManager::Instance();
    int32_t npc = TalkerRef();
    switch (questData->GetTalkState(npc)) {
    case QuestTalkState::Open: quests.AcceptQuest(questData); break;
    case QuestTalkState::NpcTalk: quests.NpcTalk(npc, questData); break;
    case QuestTalkState::ItemSupplyClose:
        // Returns without closing, because the player may still have to confirm. The callback runs
        // once the goods are sent; std::exchange clears questData but still yields the last words,
        // so another click does nothing.
        return quests.NpcOrderSupply(npc, questData,
            [SELF] { EndWith(std::exchange(questData, nullptr)->GetTalkString(QuestTalkState::Complete)); });
    default: break;
    }
    UIManager::Instance().ChangeToBasicState();
}

void QuestDialog::OnTouchForOneButton() {
    QuestPage::OnTouchForOneButton();
    // The offer view takes the place of the quest buttons, so the base class's test doesn't cover
    // it.
    if (questView->Active()) OnClickQuest();
}

// ---- the term quest

bool TermQuestDialog::HasCustomView() const {
    return termQuestData && termQuestData->TermQuest->QuestState == Orvo::TermQuestState::Add;
}

void TermQuestDialog::SetTermQuest(Ref<TermQuestData> order) {
    termQuestData = order;
    Open(HasCustomView() ? Ptr<SceneObject>(termQuestView) : nullptr);
    // Stays empty for an offer. Otherwise the stage's Param1 is the item and Param2 the count: 12
    // and 5 mean five of item 12.
    TItem goods;
    if (HasCustomView())
        SetTermQuestView();
    else if (auto stage = order->TermQuestStageRef())
        goods = {TItemType::Stuff, stage->Param1, stage->Param2};
    auto talkState = order->GetTalkState(TalkerRef());
    Say(talkState, order->GetTalkString(talkState), goods);
}

void TermQuestDialog::SetTermQuestView() {
    auto& row = *termQuestData->TermQuestRef;
    reward->SetItem(FinalRewardOf(row));
    playTime->text = StringUtil::GetShortTimeSpanString(Minutes(row.PlayTimeMinute), /*skipZero=*/true);
}

bool TermQuestDialog::EndIfExpired() const {
    if (!termQuestData->IsExpired()) return false;
    UIManager::Instance().ChangeToBasicState();
    Screens::ShowTermQuestExpireMessage(termQuestData->TermQuestRef->ID);
    return true;
}

void TermQuestDialog::OnClickQuest() {
    // The null test has to come first, since EndIfExpired reads termQuestData.
    if (!termQuestData || EndIfExpired()) return;
    auto& record = *termQuestData->TermQuest;
    int32_t npc = TalkerRef();
    // While a request is pending, the state counts as None, so a click closes the dialog without
    // sending a second request.
    auto talkState = termQuestData->IsLocked() ? QuestTalkState::None : termQuestData->GetTalkState(npc);
    if (talkState == QuestTalkState::ItemSupplyClose) {
        // Must be sent before the next line gives up termQuestData, because `record` refers to
        // data that belongs to it.
        NetworkHelper::SendTermQuestStageFixedNpcOrderSupply(record.TermQuestRef, record.TermQuestStageRef, npc);
        return EndWith(std::exchange(termQuestData, nullptr)->GetTalkString(QuestTalkState::Complete));
    }
    if (talkState == QuestTalkState::NpcTalk)
        NetworkHelper::SendTermQuestStageNpcTalk(record.TermQuestRef, record.TermQuestStageRef, npc);
    UIManager::Instance().ChangeToBasicState();
}

void TermQuestDialog::OnClickAccept() {
    if (EndIfExpired()) return;
    // If the quest is no longer on offer or is locked, the click just closes the dialog.
    if (HasCustomView() && !termQuestData->IsLocked())
        NetworkHelper::SendTermQuestAccept(termQuestData->TermQuestRef->ID);
    UIManager::Instance().ChangeToBasicState();
}
