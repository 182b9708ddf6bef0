/*
 * Fills chats of different kinds through the same Add call and checks what each keeps: how many
 * lines, in what order, and which time it notes for a line and for the whole chat.
 */
#include "state/player_test.h"
#include "state/social/chat_data.h"

using ChatDataTest = PlayerTest;

TEST_F(ChatDataTest, AFullChatDropsItsOldestLine) {
    auto global = New<GlobalChatData>();
    auto guild = New<GuildChatData>();
    for (int line = 1; line <= 131; ++line) {
        global->Add(7, "Mia", std::to_string(line), 3, ChatType::GLOBAL);
        guild->Add(7, "Mia", std::to_string(line), 3, ChatType::GUILD, noon);
    }
    // Index 0 is the newest line. Of 131 lines the global chat has lost just "1", so it holds 130,
    // while the guild's chat stops at 100.
    EXPECT_EQ(global->buffer.Peek(0)->message, "131");
    EXPECT_EQ(global->buffer.Peek(global->buffer.GetCount() - 1)->message, "2");
    EXPECT_EQ(global->lastUpdatedAt, noon) << "the server's clock";
    EXPECT_EQ(guild->buffer.GetCount(), 100);
    guild->Clear();
    EXPECT_EQ(guild->buffer.GetCount(), 0);
    EXPECT_EQ(guild->lastUpdatedAt, DateTime());
}

TEST_F(ChatDataTest, ALateLineIsNotNewAndOnlyTheGuildShowsItsTime) {
    auto town = New<TownChatData>();
    auto guild = New<GuildChatData>();
    // The second line was sent earlier than the first. It still goes to the front of the buffer,
    // but lastUpdatedAt doesn't move back.
    for (DateTime sent : {noon - Minutes(1), noon - Minutes(5)}) {
        town->Add(7, "Mia", "Hello", 3, ChatType::TOWN, sent);
        guild->Add(7, "Mia", "Hello", 3, ChatType::GUILD, sent);
    }
    EXPECT_EQ(town->lastUpdatedAt, noon - Minutes(1));
    EXPECT_EQ(guild->lastUpdatedAt, noon - Minutes(1));
    // The town's chat stamps the line with the server's clock and ignores the time it was sent.
    EXPECT_EQ(town->buffer.Peek(0)->chatAddAt, noon);
    EXPECT_EQ(guild->buffer.Peek(0)->chatAddAt, noon - Minutes(5));
}
