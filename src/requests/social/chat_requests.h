// What players say to each other. `penalty`: the words had to be changed before others may read them.
#pragma once
#include "foundation/go_action.h"
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
void SendChatChannelSwitch(int chatChannelRef); // the open chat is told of any answer
Ref<NetMessageContext> SendChatChannelSend(std::string message, bool penalty);
Ref<NetMessageContext> SendChatGroupSend(std::string message, bool penalty); // to all in this town
void SendChatGroupUpdate(Orvo::ChatGroupState state);

// To everybody, for tickets. `nextFun` follows only a success.
Ref<NetMessageContext> SendChatMegaphoneSend(std::string message, bool penalty, Ref<GOAction<>> nextFun);
Ref<NetMessageContext> SendChatSpecialMegaphoneSend(std::string message, bool penalty, Ref<GOAction<>> nextFun);

// Asks another player for a chat between the two, and waits for his answer on a screen. `nextFun` follows in any case.
void SendOneToOneChatPropose(int64_t targetAvatarId, Action<> nextFun);
Ref<NetMessageContext> SendOneToOneChatProposeReply(int64_t proposerId, Orvo::OneToOneChatReplyType type);
Ref<NetMessageContext> SendOneToOneChatSend(
    int64_t avatarID, std::string sendMsg, bool penalty); // to the partner, whose number is for the log
void SendOneToOneChatClose();
}
