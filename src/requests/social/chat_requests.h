// Requests about chats. `penalty`: true if words in the message had to be replaced.
#pragma once
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
Ref<NetMessageContext> SendChatChannelSwitch(int chatChannelRef);
Ref<NetMessageContext> SendChatChannelSend(std::string message, bool penalty);
Ref<NetMessageContext> SendChatGroupSend(std::string message, bool penalty); // sends it to everybody in this town
void SendChatGroupUpdate(Orvo::ChatGroupState state);

// These go to all players, and cost tickets.
Ref<NetMessageContext> SendChatMegaphoneSend(std::string message, bool penalty);
Ref<NetMessageContext> SendChatSpecialMegaphoneSend(std::string message, bool penalty);

// Invites another player to a private chat and opens a screen that waits for their answer.
void SendOneToOneChatPropose(int64_t targetAvatarId);
Ref<NetMessageContext> SendOneToOneChatProposeReply(int64_t proposerId, Orvo::OneToOneChatReplyType type);
// Sends the message to the partner. `avatarID` is for analytics.
Ref<NetMessageContext> SendOneToOneChatSend(int64_t avatarID, std::string sendMsg, bool penalty);
void SendOneToOneChatClose();
}
