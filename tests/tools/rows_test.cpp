/*
 * Checks how row files become tables, by comparing the records as JSON, or the exact message of
 * the RowError if the input is faulty. A fixed first file supplies Stuff 7, called Wheat. The
 * tests add a second file that extends it, refers to it or contradicts it.
 */
#include "protocol/json.h"
#include "tools/rows/tables.h"
#include <gtest/gtest.h>

namespace {
// Type=Silo in the header is the value for rows that don't set their own. The # in the header
// starts a comment, but the one in the text line belongs to the text.
const std::string goodsFile = "[Stuff] Name Price  Type=Silo   # of the field\n"
                              "7  Wheat  2\n"
                              "    ExtName  Wheat # 1 | 小麦\n";

// Both files are read before the tables are made, so the second can refer to rows of the first by
// key or by name.
std::map<std::string, Ref<Record>> TablesWith(const std::string& secondFile) {
    auto rows = ReadRowFile(goodsFile, "goods.rows");
    for (auto& row : ReadRowFile(secondFile, "more.rows")) rows.push_back(row);
    return MakeTables(rows);
}

// Spaces are removed inside texts too, so `Wheat # 1` is compared as `Wheat#1`. If the JSON has no
// "Records:", substr throws and the test fails.
std::string RecordsAsJson(const Record& table) {
    std::string json;
    for (char c : ToJson(table))
        if (c != '\n' && c != ' ' && c != '"') json += c;
    return json.substr(json.find("Records:"));
}
}

TEST(Rows, AllFilesAreMergedInTheOrderOfTheirKeys) {
    auto tables = TablesWith("[Stuff] Name Price  Type=Silo\n"
                             "10 Bread - Type=Barn BoardOrder=true\n"
                             "    ExtName  Bread | 面包\n"
                             "[UserLevel]\n"
                             "1 StuffReward=Wheat,3;10,1\n"
                             "[FactoryRecipe]\n"
                             "Bread Material1=Wheat,4\n"
                             "[+Stuff] RaftCoin\n"
                             "Wheat 5\n"
                             "[Dialog]\n"
                             "hello\n"
                             "    Text01  Hello,\\n{0} | {0}，你好\n");
    // Bread makes two exceptions: `-` leaves its Price out, and its own Type replaces the default.
    // References by name and by key both end up as keys, so `Wheat,3;10,1` gives the items 7 and
    // 10.
    std::pair<const char*, const char*> expected[] = {
        {"Stuff.bytes",
            "{7:{ID:7,Name:Wheat,Type:Silo,Price:2,RaftCoin:5},10:{ID:10,Name:Bread,Type:Barn,BoardOrder:true}}"},
        {"en/Stuff.l10n.bytes", "{7:{ID:7,ExtName:Wheat#1},10:{ID:10,ExtName:Bread}}"},
        {"zh_s/Stuff.l10n.bytes", "{7:{ID:7,ExtName:小麦},10:{ID:10,ExtName:面包}}"},
        {"UserLevel.bytes", "{1:{Lv:1,StuffReward:[{ItemRef:7,Count:3},{ItemRef:10,Count:1}]}}"},
        {"FactoryRecipe.bytes", "{10:{ID:10,Material1:{ItemRef:7,Count:4}}}"},
        {"en/Dialog.l10n.bytes", "{hello:{ID:hello,Text01:Hello,\\n{0}}}"},
    };
    for (auto [file, records] : expected)
        EXPECT_EQ(RecordsAsJson(*tables.at(file)), "Records:" + std::string(records) + "}}");
}

TEST(Rows, OneAdditionCompletesAllMatchingRows) {
    auto tables = TablesWith("[Stuff] Name Price  Type=Silo\n"
                             "    ExtName  - | -\n"
                             "8 Corn 5\n"
                             "9 Rice 5 RaftCoin=1\n"
                             "10 Egg 5 Type=Barn\n"
                             "[+Stuff] RaftCoin RaftOrder=true\n"
                             "Type=Silo 1.3*Price\n");
    // 1.3*Price is 2.6 for Wheat and 6.5 for Corn, which become 3 and 7. Rice keeps the RaftCoin
    // it has, but still gets the RaftOrder. Egg is in the Barn and doesn't match.
    EXPECT_EQ(RecordsAsJson(*tables.at("Stuff.bytes")),
        "Records:{7:{ID:7,Name:Wheat,Type:Silo,Price:2,RaftOrder:true,RaftCoin:3},"
        "8:{ID:8,Name:Corn,Type:Silo,Price:5,RaftOrder:true,RaftCoin:7},"
        "9:{ID:9,Name:Rice,Type:Silo,Price:5,RaftOrder:true,RaftCoin:1},"
        "10:{ID:10,Name:Egg,Type:Barn,Price:5}}}}");
}

TEST(Rows, FaultsAreReportedWithFileAndLine) {
    // Lines count from 1, blank ones included. An addition that names its row by key is rejected
    // if the field is already set, whereas the pattern Type=Silo in the test above leaves such a
    // field as it is.
    std::pair<const char*, const char*> cases[] = {
        {"[Stuff]\n7", "more.rows:2: Stuff 7 is already defined at goods.rows:2"},
        {"[Stuff]\n8\n    Desc  Sweet | 甜", "more.rows:2: Stuff 8 lacks its texts, such as ExtName"},
        {"[Stuff]\n8\n  ExtName Corn",
            "more.rows:3: a key needs one text for each language, with \" | \" between them"},
        {"[UserLevel]\n\n1 StuffReward=7,1;8,1", "more.rows:3: there is no Stuff 8"},
        {"[UserLevel]\n1 TicketReward=7,1", "more.rows:2: there is no Ticket 7"},
        {"[Shellfish]\n1 Reward=Clam", "more.rows:2: there is no Stuff Clam"},
        {"[SideQuest]\n1 OpenNpcID=5", "more.rows:2: there is no Npc 5"},
        {"[AttendanceEventDay]\n1 Event=9", "more.rows:2: there is no AttendanceEvent 9"},
        {"[FactoryRecipe]\n8", "more.rows:2: there is no Stuff 8"},
        {"[Stuff]\n8 Name=Wheat\n[Crop]\nWheat", "more.rows:4: Stuff 7 and 8 are both called Wheat"},
        {"[Stuf]\n8", "more.rows:2: there is no table Stuf"},
        {"[Token]\n1 Most=3", "more.rows:2: Orvo.Blueprint.Token has no field Most"},
        {"[Token]\n1 Type=Gold", "more.rows:2: Type takes Orvo.Blueprint.TokenType, not Gold"},
        {"[Token]\n1 MaxQty=40000", "more.rows:2: MaxQty takes a whole number from -32768 to 32767"},
        {"[Token] Type MaxQty\n1 Lemur", "more.rows:2: 1 values for 2 columns"},
        {"[+Stuff] Exp\nCorn 1", "more.rows:2: there is no Stuff Corn"},
        {"[+Stuff] Exp\nType=Barn 1", "more.rows:2: there is no Stuff with Type=Barn"},
        {"[+Stuff] Exp\nType=Silo 2*LevLimit", "more.rows:2: Stuff 7 has no number to calculate 2*LevLimit"},
        {"[+Stuff]\n7 Price=3", "more.rows:2: Stuff 7 has its Price already"},
        {"[UserLevel]\n1 StuffReward=7", "more.rows:2: StuffReward takes 2 values"},
    };
    // The try block is the loop's body, so one wrong case doesn't keep the others from being
    // checked.
    for (auto [file, fault] : cases) try {
            TablesWith(file);
            ADD_FAILURE() << "not rejected: " << file;
        } catch (const RowError& error) {
            EXPECT_STREQ(error.what(), fault);
        }
}
