// The newest lines of the public chats, and the messages between two players.
#pragma once
#include "foundation/log/console_buffer.h"
#include "protocol/names.h"
#include "state/lockable_base.h"

NAMED_ENUM(ChatType, GLOBAL, TOWN, MEGAPHONE, SPECIALMEGAPHONE, GUILD, TOWN_SYSTEM, GLOBAL_SYSTEM, GUILD_SYSTEM)

struct ChatMessage final : Obj {
    int64_t senderID = 0;
    std::string nickname;
    std::string message;
    std::string translateMsg; // empty until the chat screen has fetched it
    int16_t level = 0;
    ChatType chatType = {};
    DateTime chatAddAt;
    bool isTranslate = false; // the translation is shown
    std::string translateLocale;
};

// The lines of one chat. A full chat drops its oldest line. The chat screen locks it while the player reads older
// lines. Add ignores the lock: while the chat is locked, the caller must pass new lines to the TempChatData instead.
class ChatData : public LockableBase {
public:
    ConsoleBuffer<Ref<ChatMessage>> buffer;
    // The time of the latest line, in server time; DateTime() before the first one. The HUD uses it to find the chat
    // with new lines.
    DateTime lastUpdatedAt;
    int changes = 0; // grows whenever the buffer changes

    void Clear();
    void AddDeliveredLine(Ref<ChatMessage> line); // adds a line that was waiting in the TempChatData
    void RemoveLinesOf(int64_t senderID);

protected:
    explicit ChatData(int lineCount) : buffer(lineCount) {}
    void AddLine(int64_t senderID, std::string nickname, std::string message, int16_t level, ChatType chatType,
        DateTime chatAddAt);
};

// The world chat. Its lines are stamped with their arrival time, and lastUpdatedAt is the time of the latest line.
class GlobalChatData final : public ChatData {
public:
    GlobalChatData();
    void Add(int64_t senderID, std::string nickname, std::string message, int16_t level, ChatType chatType);
};

// The town chat. Its lines are stamped with their arrival time, but lastUpdatedAt is the latest sending time.
class TownChatData final : public ChatData {
public:
    TownChatData();
    void Add(
        int64_t senderID, std::string nickname, std::string message, int16_t level, ChatType chatType, DateTime sendAt);
};

// A chat whose lines are stamped with their sending time. lastUpdatedAt is the latest of these times.
class SendTimeChatData : public ChatData {
public:
    SendTimeChatData();
    void Add(
        int64_t senderID, std::string nickname, std::string message, int16_t level, ChatType chatType, DateTime sendAt);
};

class GuildChatData final : public SendTimeChatData {};
class TempChatData final : public SendTimeChatData {}; // lines that have arrived for a locked chat

// One message of a chat between two players.
struct OneToOneChatData final : Obj {
    OneToOneChatData(Ref<Orvo::AvatarBaseInfo> senderInfo, std::string message, bool isMine);
    int64_t senderID() const;

    DateTime lastUpdatedAt; // when the message was created, in server time
    Ref<Orvo::AvatarBaseInfo> senderInfo;
    std::string message;
    std::string translateMsg;
    bool isTranslate = false;
    bool isMine;
};
