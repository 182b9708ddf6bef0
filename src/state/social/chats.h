// The chats of the world, the town and the guild, as DataManager keeps them.
#pragma once
#include "state/social/chat_data.h"

namespace Chats {
ChatData& Of(ChatType kind);          // where such lines stand: megaphones are heard by the world
void FileWaitingLines();              // those that came while their chat was locked. First unlock it
void ForgetLinesOf(int64_t senderID); // also those that wait
}
