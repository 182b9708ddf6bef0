/*
 * Chooses the chat for a kind of line and applies work to the chats that DataManager holds. Lines
 * waiting in TempChat can be of different kinds, so each is routed by its own chatType.
 */
#include "state/social/chats.h"
#include "state/data_manager.h"

namespace Chats {
ChatData& Of(ChatType kind) {
    auto& data = DataManager::Instance();
    switch (kind) {
    case ChatType::TOWN:
    case ChatType::TOWN_SYSTEM: return *data.TownChat;
    case ChatType::GUILD:
    case ChatType::GUILD_SYSTEM: return *data.GuildChat;
    default: return *data.GlobalChat;
    }
}

void DeliverWaitingLines() {
    auto& waiting = DataManager::Instance().TempChat->buffer;
    // Runs from the oldest line to the newest, so that each chat receives its lines in order.
    for (int i = waiting.GetCount() - 1; i >= 0; --i) {
        auto line = waiting.Peek(i);
        Of(line->chatType).AddDeliveredLine(line);
    }
    waiting.Clear();
}

void RemoveLinesOf(int64_t senderID) {
    auto& data = DataManager::Instance();
    for (ChatData* chat : std::initializer_list<ChatData*>{
             data.GlobalChat.get(), data.TownChat.get(), data.GuildChat.get(), data.TempChat.get()})
        chat->RemoveLinesOf(senderID);
}
}
