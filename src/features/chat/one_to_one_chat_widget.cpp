/*
 * Runs a private chat between two players. Incoming messages, the player's own included, reach
 * AddNewMessage, are stored in order of arrival and are shown through a list that reads them
 * backwards. Typed text goes the other way: OnSubmit has it checked, then sends it to the partner.
 * The hasEnded flag joins the paths, since once it is set nothing more is sent and closing the
 * screen doesn't report the end again. Messages may arrive before the list is set up, so the
 * methods that touch the list early test for its panel first.
 */
#include "features/chat/one_to_one_chat_widget.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "engine/object/parse.h"
#include "features/chat/spoken_words.h"
#include "features/profile/report_widget.h"
#include "net/net_message_context.h"
#include "platform/text/text_service.h"
#include "protocol/avatar.h"
#include "protocol/chat.h"
#include "requests/social/chat_requests.h"
#include "state/avatar/avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/lists/cui_list_view.h"

COMPONENT(OneToOneChatWidget, PopupBaseType1, (chatSlot), (OnSubmit))
COMPONENT(OneToOneChatSlot, Component, (), (OnClickTranslate, OnClickReport))

void OneToOneChatWidget::OnStart() {
    list = CUIListView::Of(lines, chatSlot, scrollBar);
    auto widget = Ptr(this);
    list->OnGetItemCount = [widget] { return int(widget->chatDatas.size()); };
    list->OnUpdateItem = [widget](int index, Ptr<SceneObject> item) {
        // List index 0 is the newest line. With 5 lines, index 0 reads chatDatas[4] and index 4
        // reads chatDatas[0].
        item->Get<OneToOneChatSlot>()->UpdateView(widget->chatDatas[widget->chatDatas.size() - 1 - size_t(index)]);
    };
}

void OneToOneChatWidget::OnUpdateView() {
    if (auto partner = At(DataManager::Instance().Avatars, targetUserID))
        title->Text = StringUtil::GetUIString("Chat_OneToOne_With", partner->Nickname.Get());
    desc->text = StringUtil::GetUIString(hasEnded ? "Chat_OneToOne_End" : "Chat_OneToOne_Start");
    input->SetActive(!hasEnded);
    inputBox->defaultText = StringUtil::GetUIString("Tutorial_Chat");
    // CloseOneToOneChat calls this method again, so the list is initialised only while it has no
    // panel.
    if (!list->m_Panel) list->Init();
}

void OneToOneChatWidget::AddNewMessage(Ref<Orvo::OneToOneChatMessage> chatMsg) {
    int64_t sender = chatMsg->SenderInfo->AvatarID;
    // Lines from blocked players are dropped before they are stored, so unblocking the sender
    // later doesn't bring them back.
    if (DataManager::Instance().IsBlockUser(sender)) return;
    bool isMine = IsMe(sender);
    chatDatas.push_back(New<OneToOneChatData>(chatMsg->SenderInfo, chatMsg->SendMessage, isMine));
    if (!list || !list->m_Panel) return; // the list doesn't exist yet, and is filled later
    if (isMine)
        list->Reset();
    else
        list->InsertFirst();
}

void OneToOneChatWidget::CloseOneToOneChat(int64_t /*avatarId*/) {
    hasEnded = true;
    // Before the list is set up the flag is enough, because the first OnUpdateView reads it.
    if (list && list->m_Panel) OnUpdateView();
}

void OneToOneChatWidget::Refresh(Ref<OneToOneChatData> line) {
    // Converts the position in order of arrival to the mirrored list index: of 5 lines,
    // chatDatas[1] is at index 3.
    for (size_t i = 0; i < chatDatas.size(); ++i)
        if (chatDatas[i] == line) list->Refresh(int(chatDatas.size() - 1 - i));
}

void OneToOneChatWidget::OnSubmit() {
    std::string typed(Trimmed(inputBox->value));
    if (typed.empty() || hasEnded) return;
    // Emptied before the check has finished, so that submitting again at once finds no text to
    // send twice. If the check or the sending fails, giveBack restores the text, but only into a
    // box that is still empty, so newer typing isn't overwritten.
    inputBox->Set("");
    auto giveBack = [SELF, typed] {
        if (inputBox->value.empty()) inputBox->Set(typed);
    };
    auto send = [SELF, giveBack](std::string text, bool penalty) {
        if (!IsExpanded() || hasEnded) return; // one of the players has left in the meantime
        NetworkHelper::SendOneToOneChatSend(targetUserID, text, penalty)->OnFailure(object, [giveBack] { giveBack(); });
    };
    StartRoutine(SpokenWords::Check(typed, send, giveBack));
}

// Ends the chat. This function runs no matter what closes the screen, such as a report or a lemur game. Until the
// server knows that the chat has ended, neither player can start another private chat.
void OneToOneChatWidget::OnBeginShrink() {
    if (!hasEnded) NetworkHelper::SendOneToOneChatClose();
}

// ---- a line

void OneToOneChatSlot::UpdateView(Ref<OneToOneChatData> data) {
    chatData = data;
    portrait->SetHead(data->senderID(), data->senderInfo->Head);
    text->text = data->isTranslate ? data->translateMsg : data->message;
    text->color = Color::Of(data->isMine ? 0x00730F : 0x4D2D00);
    buttons->SetActive(!data->isMine);
    translate->SetActive(StringUtil::CanTranslate());
    constexpr float lineHeight = 24, frame = 48;
    // The text must be set before it is measured here. A text 20 high still gets a full line, 48 +
    // 24 = 72, and one 60 high gets 108.
    background->size.y = frame + std::max(lineHeight, text->TextSize().y);
}

void OneToOneChatSlot::OnClickTranslate() {
    auto screen = object->GetInParents<OneToOneChatWidget>();
    // Once a translation has been stored, taps only switch between it and the original, without
    // another request.
    if (chatData->isTranslate || !chatData->translateMsg.empty()) {
        chatData->isTranslate = !chatData->isTranslate;
        return screen->Refresh(chatData);
    }
    // UpdateView can give this slot another line before the translation arrives, so the callback
    // keeps the line itself and refreshes it through the screen.
    screen->StartRoutine(
        StringUtil::GetTranslateString(chatData->message, [line = chatData, screen](std::string translation) {
            line->translateMsg = translation;
            // An empty translation leaves the original on show, and the next tap asks again.
            line->isTranslate = !translation.empty();
            if (screen) screen->Refresh(line);
        }));
}

void OneToOneChatSlot::OnClickReport() { ReportWidget::OpenForText(chatData->senderID(), chatData->message); }
