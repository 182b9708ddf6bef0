/*
 * Sends chat messages, switches channels and handles invitations to private chats. A message is
 * shown to its sender only after the server has accepted it, through a job that adds the line
 * locally; a refused one leads to an alert. The penalty state comes back with accepted messages
 * and is applied from there. A private chat goes from the proposal to a waiting screen, then to
 * the reply, the messages and the close request, which also serves to withdraw a proposal.
 */
#include "requests/social/chat_requests.h"
#include "features/chat/one_to_one_invitations.h"
#include "jobs/social/chat_jobs.h"
#include "platform/eventlog/social_events.h"
#include "protocol/chat.h"
#include "requests/request_helper.h"
#include "state/data_manager.h"
#include "state/session/player_local_data.h"
#include "state/social/chat_data.h"
#include "state/town/resident_data.h"
#include "state/town/town_data.h"
#include "ui/states/manager/ui_manager.h"

namespace NetworkHelper {
using namespace Orvo;

// Fits request types that have both Message and Penalty. The private chat's request calls its text
// SendMessage, so it is filled by hand.
template<class Req> static Ref<Req> NewChatRequest(const std::string& message, bool penalty) {
    auto req = New<Req>();
    req->Message = message;
    req->Penalty = penalty;
    return req;
}

Ref<NetMessageContext> SendChatChannelSwitch(int chatChannelRef) {
    auto req = New<ChatChannelSwitchReq>();
    req->ChannelRef = chatChannelRef;
    // Runs on success only, so a failed switch leaves the stored channel as it was.
    auto remember = [chatChannelRef] {
        DataManager::Instance().Local->Set(PlayerLocalData::Key::ChatChannel, chatChannelRef);
    };
    return Send<ChatChannelSwitchAck>(req, [remember](auto, auto&) { Push(remember); });
}

Ref<NetMessageContext> SendChatChannelSend(std::string message, bool penalty) {
    auto onSuccess = [message](auto ack, auto& jobs) {
        // The line is added here from the captured text, under the type that belongs to this chat.
        // It isn't taken from the answer.
        Push([message] { Jobs::AddOwnChatLine(ChatType::GLOBAL, message); });
        jobs.ApplyChanges(ack->PenaltyChangeList);
        jobs.Log(Analytics::OnChatChannel, message);
    };
    return Send<ChatChannelSendAck>(NewChatRequest<ChatChannelSendReq>(message, penalty), onSuccess)
        .AlertProhibition(ChatResult::BadWord, "Alert_Filter_Words");
}

Ref<NetMessageContext> SendChatGroupSend(std::string message, bool penalty) {
    auto onSuccess = [message](auto ack, auto& jobs) {
        Push([message] { Jobs::AddOwnChatLine(ChatType::TOWN, message); });
        jobs.ApplyChanges(ack->PenaltyChangeList);
        jobs.Log(Analytics::OnChatGroup, DataManager::Instance().Resident->ID, message);
    };
    return Send<ChatGroupSendAck>(NewChatRequest<ChatGroupSendReq>(message, penalty), onSuccess)
        .AlertProhibition(ChatResult::BadWord, "Alert_Filter_Words");
}

void SendChatGroupUpdate(ChatGroupState state) {
    auto req = New<ChatGroupUpdateReq>();
    req->ChatGroupState = state;
    auto town = DataManager::Instance().Town;
    // If the state was A and the player picks B, before holds A and the town shows B while the
    // request is pending. A failure puts A back.
    auto before = std::exchange(town->ChatGroupState, state); // at once, so that the settings show the last choice
    // Nothing is left to do on success. The failure handler keeps the town it changed, so it
    // restores that one even if another town has been loaded since.
    Send<ChatGroupUpdateAck>(req, [](auto, auto&) {})->OnFailure([=] { town->ChatGroupState = before; });
}

// The two megaphones differ in request, answer and analytics event. Ack must be named by the
// caller, as it can't be deduced from the arguments; Ref<Record> accepts either request. The
// tickets paid come back in the answer, and no own chat line is added here.
template<class Ack, class Event>
static Ref<NetMessageContext> SendMegaphone(Ref<Record> req, std::string message, Event event) {
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->PenaltyChangeList);
        jobs.ApplyAssets(ack->TicketChangeList);
        jobs.Log(event, message);
    };
    return Send<Ack>(req, onSuccess).AlertProhibition(ChatResult::BadWord, "Alert_Filter_Words");
}

Ref<NetMessageContext> SendChatMegaphoneSend(std::string message, bool penalty) {
    return SendMegaphone<ChatMegaphoneSendAck>(
        NewChatRequest<ChatMegaphoneSendReq>(message, penalty), message, Analytics::OnChatMegaphone);
}

Ref<NetMessageContext> SendChatSpecialMegaphoneSend(std::string message, bool penalty) {
    return SendMegaphone<ChatSpecialMegaphoneSendAck>(
        NewChatRequest<ChatSpecialMegaphoneSendReq>(message, penalty), message, Analytics::OnChatSpecialMegaphone);
}

// ---- between two players

// If the player has moved on to something else by now, this withdraws the invitation instead of interrupting them.
static void OpenWaitingScreen(bool isBlocked, DateTime expireAt) {
    Push([=] {
        auto& ui = UIManager::Instance();
        // Checked when the job runs and not when the answer arrives, because earlier jobs may have
        // changed the screen in between.
        if (!ui.IsBasicState()) return SendOneToOneChatClose();
        ui.ChangeToGUIView<OneToOneWaitWidget>(
            GUIViewOption::Default, [=](auto screen) { screen->SetProposeResult(isBlocked, expireAt); });
    });
}

void SendOneToOneChatPropose(int64_t targetAvatarId) {
    auto req = New<OneToOneChatProposeReq>();
    req->TargetAvatarId = targetAvatarId;
    auto onSuccess = [](auto ack, auto&) { OpenWaitingScreen(/*isBlocked=*/false, ack->ProposeExpireAt); };
    // If the other player doesn't accept proposals, the same screen opens, marked as blocked and
    // with an empty expiry time.
    auto onBlocked = [](auto, auto&) { OpenWaitingScreen(/*isBlocked=*/true, {}); };
    Send<OneToOneChatProposeAck>(req, onSuccess).OnResult(OneToOneChatResult::TargetPreferenceNotActive, onBlocked);
}

Ref<NetMessageContext> SendOneToOneChatProposeReply(int64_t proposerId, OneToOneChatReplyType type) {
    auto req = New<OneToOneChatProposeReplyReq>();
    req->ProposerId = proposerId;
    req->Type = type;
    auto sent = Send<OneToOneChatProposeReplyAck>(req, [](auto, auto&) {});
    // NotProposeState means that the invitation is no longer open. Someone who declines has
    // nothing to lose by that, so it passes silently; with other replies, the player is told that
    // the chat has ended.
    if (type == OneToOneChatReplyType::Deny)
        sent.Ignore(OneToOneChatResult::NotProposeState);
    else
        sent.AlertInfo(OneToOneChatResult::NotProposeState, "Chat_OneToOne_End");
    return sent;
}

Ref<NetMessageContext> SendOneToOneChatSend(int64_t avatarID, std::string sendMsg, bool penalty) {
    auto req = New<OneToOneChatSendReq>();
    req->SendMessage = sendMsg;
    req->Penalty = penalty;
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->PenaltyChangeList);
        Push([sendMsg] { Jobs::AddOwnPrivateChatLine(sendMsg); });
        jobs.Log(Analytics::OnChatOneToOne, avatarID, sendMsg);
    };
    // CannotSendMessage is shown with the same text as a bad word in the other chats.
    return Send<OneToOneChatSendAck>(req, onSuccess)
        .AlertProhibition(OneToOneChatResult::CannotSendMessage, "Alert_Filter_Words");
}

// Names no partner and ignores the content of the answer, so it can be called from the waiting
// screen's job as well.
void SendOneToOneChatClose() {
    Send<OneToOneChatCloseAck>(New<OneToOneChatCloseReq>(), [](auto, auto&) {});
}
}
