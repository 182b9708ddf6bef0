#include "requests/social/chat_requests.h"
#include "features/chat/chat_widget.h"
#include "features/chat/one_to_one_invitations.h"
#include "jobs/social/chat_jobs.h"
#include "platform/eventlog/social_events.h"
#include "protocol/chat.h"
#include "requests/request_helper.h"
#include "state/data_manager.h"
#include "state/session/player_local_data.h"
#include "state/social/chat_data.h"
#include "state/town/resident_data.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

namespace NetworkHelper {
using namespace Orvo;

template<class Req> static Ref<Req> Saying(const std::string& message, bool penalty) {
    auto req = New<Req>();
    req->Message = message;
    req->Penalty = penalty;
    return req;
}

void SendChatChannelSwitch(int chatChannelRef) {
    auto req = New<ChatChannelSwitchReq>();
    req->ChannelRef = chatChannelRef;
    auto remember = [chatChannelRef] {
        DataManager::Instance().Local->Set(PlayerLocalData::Key::ChatChannel, chatChannelRef);
    };
    auto refresh = [] { WidgetManager::Instance().TryWith<ChatWidget>([](auto chat) { chat->RefreshChatChannel(); }); };
    Send<ChatChannelSwitchAck>(req, [remember](auto, auto&) { Push(remember); }).Finally(Action<>(refresh));
}

Ref<NetMessageContext> SendChatChannelSend(std::string message, bool penalty) {
    auto onSuccess = [message](auto ack, auto& jobs) {
        Push([message] { Jobs::AddOwnLine(ChatType::GLOBAL, message); });
        jobs.ApplyChanges(ack->PenaltyChangeList);
        jobs.Log(Analytics::OnChatChannel, message);
    };
    return Send<ChatChannelSendAck>(Saying<ChatChannelSendReq>(message, penalty), onSuccess)
        .Prohibit(ChatResult::BadWord, "Alert_Filter_Words");
}

Ref<NetMessageContext> SendChatGroupSend(std::string message, bool penalty) {
    auto onSuccess = [message](auto ack, auto& jobs) {
        Push([message] { Jobs::AddOwnLine(ChatType::TOWN, message); });
        jobs.ApplyChanges(ack->PenaltyChangeList);
        jobs.Log(Analytics::OnChatGroup, DataManager::Instance().Resident->ID, message);
    };
    return Send<ChatGroupSendAck>(Saying<ChatGroupSendReq>(message, penalty), onSuccess)
        .Prohibit(ChatResult::BadWord, "Alert_Filter_Words");
}

void SendChatGroupUpdate(ChatGroupState state) {
    auto req = New<ChatGroupUpdateReq>();
    req->ChatGroupState = state;
    Send<ChatGroupUpdateAck>(req, [](auto, auto&) {});
}

template<class Ack, class Event>
static Ref<NetMessageContext> SendCall(Ref<Record> req, std::string message, Ref<GOAction<>> nextFun, Event event) {
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->PenaltyChangeList);
        jobs.ApplyAssets(ack->TicketChangeList);
        Push(nextFun);
        jobs.Log(event, message);
    };
    return Send<Ack>(req, onSuccess).Prohibit(ChatResult::BadWord, "Alert_Filter_Words");
}

Ref<NetMessageContext> SendChatMegaphoneSend(std::string message, bool penalty, Ref<GOAction<>> nextFun) {
    return SendCall<ChatMegaphoneSendAck>(
        Saying<ChatMegaphoneSendReq>(message, penalty), message, nextFun, Analytics::OnChatMegaphone);
}

Ref<NetMessageContext> SendChatSpecialMegaphoneSend(std::string message, bool penalty, Ref<GOAction<>> nextFun) {
    return SendCall<ChatSpecialMegaphoneSendAck>(
        Saying<ChatSpecialMegaphoneSendReq>(message, penalty), message, nextFun, Analytics::OnChatSpecialMegaphone);
}

// ---- between two players

static void WaitForPartner(bool isBlocked, DateTime expireAt) {
    Push([=] {
        UIManager::Instance().ChangeToGUIView<OneToOneWaitWidget>(
            GUIViewOption::Default, [=](auto screen) { screen->SetProposeResult(isBlocked, expireAt); });
    });
}

void SendOneToOneChatPropose(int64_t targetAvatarId, Action<> nextFun) {
    auto req = New<OneToOneChatProposeReq>();
    req->TargetAvatarId = targetAvatarId;
    auto onSuccess = [](auto ack, auto&) { WaitForPartner(/*isBlocked=*/false, ack->ProposeExpireAt); };
    auto onBlocked = [](auto, auto&) { WaitForPartner(/*isBlocked=*/true, {}); };
    Send<OneToOneChatProposeAck>(req, onSuccess)
        .Except(OneToOneChatResult::TargetPreferenceNotActive, onBlocked)
        .Finally(nextFun);
}

Ref<NetMessageContext> SendOneToOneChatProposeReply(int64_t proposerId, OneToOneChatReplyType type) {
    auto req = New<OneToOneChatProposeReplyReq>();
    req->ProposerId = proposerId;
    req->Type = type;
    auto sent = Send<OneToOneChatProposeReplyAck>(req, [](auto, auto&) {});
    if (type == OneToOneChatReplyType::Deny)
        sent.Ignore(OneToOneChatResult::NotProposeState);
    else
        sent.Inform(OneToOneChatResult::NotProposeState, "Chat_OneToOne_End");
    return sent;
}

Ref<NetMessageContext> SendOneToOneChatSend(int64_t avatarID, std::string sendMsg, bool penalty) {
    auto req = New<OneToOneChatSendReq>();
    req->SendMessage = sendMsg;
    req->Penalty = penalty;
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->PenaltyChangeList);
        Push([sendMsg] { Jobs::AddOwnPrivateLine(sendMsg); });
        jobs.Log(Analytics::OnChatOneToOne, avatarID, sendMsg);
    };
    return Send<OneToOneChatSendAck>(req, onSuccess)
        .Prohibit(OneToOneChatResult::CannotSendMessage, "Alert_Filter_Words");
}

void SendOneToOneChatClose() {
    Send<OneToOneChatCloseAck>(New<OneToOneChatCloseReq>(), [](auto, auto&) {});
}
}
