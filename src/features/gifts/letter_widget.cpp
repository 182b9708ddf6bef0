/*
 * Supplies the letter's side of NoteWidget: the paper count, the check before sending, and the
 * requests that add and remove a letter. SetReadMode keeps the number that ExpiresAt and Delete
 * use later.
 */
#include "features/gifts/letter_widget.h"
#include "engine/object/component_type.h"
#include "net/net_message_context.h"
#include "protocol/mail.h"
#include "requests/social/letter_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/town/field_object_data.h"
#include "ui/framework/widget_manager.h"

COMPONENT(LetterWidget, NoteWidget)

void LetterWidget::SetReadMode(int letterNo, Ref<Orvo::LetterDetail> detail) {
    no = letterNo;
    SetNote({detail->SenderId, detail->Nickname, detail->Text, detail->SendAt, detail->SenderHead});
}

int LetterWidget::Stock() const { return DataManager::Instance().MyAvatar->UpdateLetterPaper()->LetterPaperCount; }

bool LetterWidget::CanSendOrAlert(const std::string& words) {
    // An empty letter only moves the focus to the input, without an alert. This comes before the
    // paper check, so a player lacking both isn't told about paper yet.
    if (words.empty()) {
        input->Focus();
        return false;
    }
    if (Stock() > 0) return true;
    WidgetManager::Instance().Alert(AlertMessageType::Prohibition, "Alert_NoLetterPaper");
    return false;
}

Ref<NetMessageContext> LetterWidget::Send(std::string words) {
    return NetworkHelper::SendLetterAdd(words, Leaving::PlayersGridPos());
}

std::optional<DateTime> LetterWidget::ExpiresAt() const {
    // Looked up afresh on each call, so a letter that has left the list gives nullopt.
    auto letter = At(DataManager::Instance().Letters, no);
    return letter ? std::optional(letter->RemoveAt) : std::nullopt;
}

Ref<NetMessageContext> LetterWidget::Delete() { return NetworkHelper::SendLetterRemove(no); }
