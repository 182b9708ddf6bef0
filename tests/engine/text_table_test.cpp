/*
 * Writes small text files into a temporary folder and compares the table that ReadTextTable joins
 * from them, or the message with which it rejects them.
 */
#include "engine/assets/text_table.h"
#include "temporary_folder.h"
#include <gtest/gtest.h>

namespace {
TEST(TextTable, JoinsTheFilesOfAllSubjects) {
    TemporaryFolder folder;
    // A comma after a key lets the next key share its text, indented lines are joined with a
    // space, and a written \n becomes a line break. Languages may order parameters differently.
    folder.Write("mail.txt", "# Mail.\nTitle   Mail | 邮箱\n\nAgo {$0}d,\\n{$1}h | {$1}时{$0}天\n");
    folder.Write("town.txt", "Banned,\n  Blocked\n  You may\n  not. \n  | 不行\n");
    auto table = ReadTextTable(folder.path);
    EXPECT_EQ(table["en"], (TextsByKey{{"Title", "Mail"}, {"Ago", "{$0}d,\n{$1}h"}, {"Banned", "You may not."},
                               {"Blocked", "You may not."}}));
    EXPECT_EQ(table["zh_s"]["Title"], "邮箱");
    EXPECT_EQ(table["zh_s"]["Blocked"], "不行");
}

TEST(TextTable, RejectsMistakesThatPlayersWouldSee) {
    const std::pair<const char*, const char*> faults[] = {{"Hello  Hello", "one text for each language"},
        {"Hello  Hello |", "one text for each language"}, {"Hello  | 你好", "one text for each language"},
        {"Hello  Hello, {$0} | 你好，{$1}", "different parameters"}, {"Hello  Hello, {0} | 你好，{0}", "{$0}"},
        {"Hello  Hello, you | 你好, 你", "Chinese punctuation"}, {"Wait  Wait... | 等等…", "Chinese punctuation"},
        {"Title  Post | 邮件", "a.txt:1"}};
    for (auto [line, why] : faults) {
        TemporaryFolder folder;
        folder.Write("a.txt", "Title  Mail | 邮箱\n");
        folder.Write("b.txt", std::string("\n") + line);
        try {
            ReadTextTable(folder.path);
            ADD_FAILURE() << line;
        } catch (const std::runtime_error& e) {
            EXPECT_TRUE(std::string(e.what()).starts_with(folder / "b.txt:2: ")) << e.what();
            EXPECT_NE(std::string(e.what()).find(why), std::string::npos) << e.what();
        }
    }
}
}
