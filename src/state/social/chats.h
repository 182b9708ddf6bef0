// The world, town and guild chats, which DataManager holds.
#pragma once
#include "state/social/chat_data.h"

namespace Chats {
ChatData& Of(ChatType kind); // the chat that shows lines of this kind; megaphones are in the world chat
// Moves lines that have been waiting for a locked chat into that chat. Unlock the chats first.
void DeliverWaitingLines();
void RemoveLinesOf(int64_t senderID); // in all three chats, and among the lines waiting for a locked chat
}
