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

// The lines of one chat; a full one loses its oldest. The chat screen locks it while the player reads older lines.
// Add does not heed the lock: whoever brings a line looks, and gives it to the TempChatData instead.
class ChatData : public LockableBase {
public:
    ConsoleBuffer<Ref<ChatMessage>> buffer;
    // For the HUD's mark, which compares the chats: by the server's clock. The first of all times while there is no line.
    DateTime lastUpdatedAt;
    int changes = 0; // grows whenever the buffer changes

    void Clear();
    void Take(Ref<ChatMessage> line); // one that has waited elsewhere
    void RemoveLinesOf(int64_t senderID);

protected:
    explicit ChatData(int lineCount) : buffer(lineCount) {}
    void AddLine(int64_t senderID, std::string nickname, std::string message, int16_t level, ChatType chatType,
        DateTime chatAddAt);
};

// Its lines bear the time of their arrival, and lastUpdatedAt is that of the latest.
class GlobalChatData final : public ChatData {
public:
    GlobalChatData();
    void Add(int64_t senderID, std::string nickname, std::string message, int16_t level, ChatType chatType);
};

// Its lines bear the time of their arrival; lastUpdatedAt is the latest time of sending.
class TownChatData final : public ChatData {
public:
    TownChatData();
    void Add(
        int64_t senderID, std::string nickname, std::string message, int16_t level, ChatType chatType, DateTime sendAt);
};

// Its lines bear the time at which they were sent, and lastUpdatedAt is the latest of these.
class SendTimeChatData : public ChatData {
public:
    SendTimeChatData();
    void Add(
        int64_t senderID, std::string nickname, std::string message, int16_t level, ChatType chatType, DateTime sendAt);
};

class GuildChatData final : public SendTimeChatData {};
class TempChatData final : public SendTimeChatData {}; // what has arrived for a locked chat

// One message of a chat between two players.
struct OneToOneChatData final : Obj {
    OneToOneChatData(Ref<Orvo::AvatarBaseInfo> senderInfo, std::string message, bool isMine);
    int64_t senderID() const;

    DateTime lastUpdatedAt; // when it was made, by the server's clock
    Ref<Orvo::AvatarBaseInfo> senderInfo;
    std::string message;
    std::string translateMsg;
    bool isTranslate = false;
    bool isMine;
};
