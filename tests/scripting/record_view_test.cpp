/*
 * Tests that scripts can use records like tables. A script gets a mail box as a global variable,
 * and its changes must appear in the C++ object.
 */
#include "engine/script/script_interpreter.h"
#include "game_test.h"
#include "protocol/mail.h"
#include "protocol/outfit.h"

namespace {
class RecordViewTest : public GameTest {};
}

TEST_F(RecordViewTest, ScriptsReadAndChangeRecordsByTheNamesOfTheirFields) {
    auto script = New<ScriptInterpreter>();
    auto box = New<Orvo::AvatarMail>();
    box->MailList = {New<Orvo::Mail>(), New<Orvo::Mail>()};
    box->MailList[1]->Title = "second";
    script->SetGlobal("box", box);
    auto run = [&](const char* text) { return script->Run(text, "test"); };
    // Script indices start at 1, so MailList[2] is the mail titled "second". Assigning one past
    // the end appends, here the same mail again.
    run("box.MailList[1].Title = box.MailList[2].Title .. '!'  box.MailList[3] = box.MailList[1]");
    EXPECT_EQ(box->MailList.size(), 3u);
    EXPECT_EQ(box->MailList[2]->Title, "second!");
    EXPECT_EQ(
        run("local all = '' for i, mail in pairs(box.MailList) do all = all .. i .. mail.Title end return all").Text(),
        "1second!2second3second!");
    EXPECT_TRUE(
        run("return box.MailList[1] == box.MailList[3] and box.Nothing == nil and #box.MailList == 3").IsTruthy());
    EXPECT_THROW(run("box.MailList[1].Title = 7"), ScriptError);
    EXPECT_THROW(run("box.WillUpdateAt = box"), ScriptError);
}
