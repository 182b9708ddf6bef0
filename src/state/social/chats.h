// The world, town and guild chats, which DataManager holds.
#pragma once
#include "state/social/chat_data.h"

namespace Chats {
ChatData& Of(ChatType kind); // the chat for such lines; megaphones are in the world chat
// Moves the lines that arrived while their chat was locked to that chat. Unlock the chats first.
void FileWaitingLines();
void ForgetLinesOf(int64_t senderID); // even those that are still waiting
}
