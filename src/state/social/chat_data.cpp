/*
 * Fills the chats' line buffers and keeps `changes` and lastUpdatedAt in step with them. The Add
 * methods build a line through AddLine, which leaves lastUpdatedAt to them because each kind of
 * chat dates itself differently. AddDeliveredLine takes a finished line instead and updates both.
 */
#include "state/social/chat_data.h"
#include "core/config/game_config.h"
#include "core/game/server_clock.h"
#include "protocol/avatar.h"

void ChatData::Clear() {
    buffer.Clear();
    lastUpdatedAt = DateTime();
    ++changes;
}

void ChatData::AddDeliveredLine(Ref<ChatMessage> line) {
    buffer.Add(line);
    // Lines can come late: one stamped 12 after one stamped 15 leaves the time at 15.
    lastUpdatedAt = std::max(lastUpdatedAt, line->chatAddAt);
    ++changes;
}

void ChatData::RemoveLinesOf(int64_t senderID) {
    std::vector<Ref<ChatMessage>> lines;
    // Peek's highest index is the oldest line, so collecting downwards lets the kept lines be
    // added again in their old order. lastUpdatedAt stays, even if the latest line is removed.
    for (int i = buffer.GetCount() - 1; i >= 0; --i) lines.push_back(buffer.Peek(i));
    buffer.Clear();
    for (auto& line : lines)
        if (line->senderID != senderID) buffer.Add(line);
    ++changes;
}

void ChatData::AddLine(
    int64_t senderID, std::string nickname, std::string message, int16_t level, ChatType chatType, DateTime chatAddAt) {
    auto line = New<ChatMessage>();
    line->senderID = senderID;
    line->nickname = std::move(nickname);
    line->message = std::move(message);
    line->level = level;
    line->chatType = chatType;
    line->chatAddAt = chatAddAt;
    buffer.Add(line);
    ++changes;
}

GlobalChatData::GlobalChatData() : ChatData(GameConfig::UI->GlobalChatMaxCount) {}

void GlobalChatData::Add(
    int64_t senderID, std::string nickname, std::string message, int16_t level, ChatType chatType) {
    AddLine(senderID, nickname, message, level, chatType, ServerClock->Now());
    lastUpdatedAt = ServerClock->Now();
}

TownChatData::TownChatData() : ChatData(GameConfig::UI->TownChatMaxCount) {}

void TownChatData::Add(
    int64_t senderID, std::string nickname, std::string message, int16_t level, ChatType chatType, DateTime sendAt) {
    AddLine(senderID, nickname, message, level, chatType, ServerClock->Now());
    // The line shows its arrival time, so sendAt survives only here.
    lastUpdatedAt = std::max(lastUpdatedAt, sendAt);
}

SendTimeChatData::SendTimeChatData() : ChatData(GameConfig::UI->TownChatMaxCount) {}

void SendTimeChatData::Add(
    int64_t senderID, std::string nickname, std::string message, int16_t level, ChatType chatType, DateTime sendAt) {
    AddLine(senderID, nickname, message, level, chatType, sendAt);
    lastUpdatedAt = std::max(lastUpdatedAt, sendAt);
}

OneToOneChatData::OneToOneChatData(Ref<Orvo::AvatarBaseInfo> senderInfo, std::string message, bool isMine)
    : lastUpdatedAt(ServerClock->Now()), senderInfo(std::move(senderInfo)), message(std::move(message)),
      isMine(isMine) {}

// Needs a senderInfo that isn't null.
int64_t OneToOneChatData::senderID() const { return senderInfo->AvatarID; }
