// What players say to each other. `penalty`: the words had to be changed before others may read them.
#pragma once
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
Ref<NetMessageContext> SendChatChannelSwitch(int chatChannelRef);
Ref<NetMessageContext> SendChatChannelSend(std::string message, bool penalty);
Ref<NetMessageContext> SendChatGroupSend(std::string message, bool penalty); // to all in this town
void SendChatGroupUpdate(Orvo::ChatGroupState state);

// To everybody, for tickets.
Ref<NetMessageContext> SendChatMegaphoneSend(std::string message, bool penalty);
Ref<NetMessageContext> SendChatSpecialMegaphoneSend(std::string message, bool penalty);

// Asks another player for a chat between the two, and waits for his answer on a screen.
void SendOneToOneChatPropose(int64_t targetAvatarId);
Ref<NetMessageContext> SendOneToOneChatProposeReply(int64_t proposerId, Orvo::OneToOneChatReplyType type);
Ref<NetMessageContext> SendOneToOneChatSend(
    int64_t avatarID, std::string sendMsg, bool penalty); // to the partner, whose number is for the log
void SendOneToOneChatClose();
}
