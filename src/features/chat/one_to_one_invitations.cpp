/*
 * Shows an invitation to a private chat on both sides and acts on its outcome. The inviting player
 * sees either a countdown or a notice of a block, and the invited player can accept or deny. Both
 * popups compare their expiry time with the server clock in OnUpdateState. The invited side opens
 * the chat screen only after its acceptance has been sent successfully.
 */
#include "features/chat/one_to_one_invitations.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/chat/one_to_one_chat_widget.h"
#include "net/net_message_context.h"
#include "protocol/chat.h"
#include "requests/social/chat_requests.h"
#include "ui/framework/buttons/button_subject.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(OneToOneWaitWidget, PopupBaseTooltip)
COMPONENT(OneToOneNotiWidget, PopupBaseTooltip, (), (OnClickAccept, OnClickDeny))

// ---- the inviting player

void OneToOneWaitWidget::SetProposeResult(bool isBlock, DateTime until) {
    isBlocked = isBlock;
    expireAt = until;
}

void OneToOneWaitWidget::OnUpdateView() {
    info->text = StringUtil::GetUIString(isBlocked ? "Alert_OneToOne_Block" : "Alert_OneToOne_Wait");
    close->SetActive(isBlocked);
    timer->SetActive(!isBlocked);
}

void OneToOneWaitWidget::OnUpdateState() {
    // A block has no countdown, so the notice stays and the timeout below can't raise its alert.
    if (isBlocked) return;
    TimeSpan left = expireAt - ServerClock->Now();
    time->text = StringUtil::GetShortTimeSpanString(left);
    // Exactly zero ticks left already counts as expired.
    if (left.ticks > 0 || !IsExpanded()) return;
    WidgetManager::Instance().Alert(AlertMessageType::Info, "Chat_OneToOne_Denied");
    UIManager::Instance().ChangeToBasicState();
}

// ---- the invited player

void OneToOneNotiWidget::SetSenderInfo(std::string name, DateTime until, int64_t sender) {
    // Must run before senderId is overwritten, because it compares the old sender with the new
    // one. Otherwise a tap meant for the earlier invitation could answer this one.
    ButtonSubject::IgnoreTapsIfChanged(senderId, sender, {accept, deny});
    nickName = name;
    expireAt = until;
    senderId = sender;
}

void OneToOneNotiWidget::OnUpdateView() { info->text = StringUtil::GetUIString("Chat_OneToOne_Info", nickName); }

void OneToOneNotiWidget::OnUpdateState() {
    if (expireAt <= ServerClock->Now() && IsExpanded()) Hide();
}

void OneToOneNotiWidget::OnClickAccept() {
    if (!IsExpanded()) return;
    // Copies the sender now, since SetSenderInfo may replace senderId before the reply succeeds.
    auto open = [partner = senderId] {
        auto& ui = UIManager::Instance();
        // If the chat screen can't open now, ends the chat, because the other player would be alone in it.
        if (!ui.IsBasicState()) return NetworkHelper::SendOneToOneChatClose();
        // The chat screen needs targetUserID to find the partner's name for its title and to
        // address the messages it sends.
        ui.ChangeToGUIView<OneToOneChatWidget>(
            GUIViewOption::Default, [partner](auto chat) { chat->targetUserID = partner; });
    };
    NetworkHelper::SendOneToOneChatProposeReply(senderId, Orvo::OneToOneChatReplyType::Accept)->OnSuccess(open);
    Hide();
}

void OneToOneNotiWidget::OnClickDeny() {
    if (!IsExpanded()) return;
    NetworkHelper::SendOneToOneChatProposeReply(senderId, Orvo::OneToOneChatReplyType::Deny);
    Hide();
}
