/*
 * Drives the developer console through its lines, paging, tabs and command history. Lines are
 * logged to ConsoleManager, and the screen is found in the UI tree once it has opened. Open must
 * therefore come before the other helpers, which read or change that screen.
 */
#include "engine/input/input.h"
#include "engine/ui/ui_root.h"
#include "features/settings/developer/dev_console.h"
#include "foundation/text/format.h"
#include "platform/console/console_manager.h"
#include "screen_test.h"

namespace {
struct DevConsoleTest : ScreenTest {
    ConsoleManager& consoles = ConsoleManager::Instance();
    Ptr<DevConsole> screen;

    void Open() {
        consoles.Open();
        RunFrames(2);
        screen = WidgetManager::Instance().GetUIRoot()->object->GetInChildren<DevConsole>();
    }
    // Holds the key for one frame and leaves it up for another, so that pressing the same key
    // again counts as a new press.
    void Press(Key key) {
        Input->PressKey(key);
        RunFrames(1);
        Input->ReleaseKey(key);
        RunFrames(1);
    }
    std::string Line(int line) { return TextOf(screen->Find("Lines/" + std::to_string(line))); }
    Ptr<TextInput> Command() { return screen->Find("Command/Field")->Get<TextInput>(); }
};
}

TEST_F(DevConsoleTest, ShowsTheNewestLinesAndScrollsBackToTheOldest) {
    for (int i = 0; i < 70; ++i) consoles.Log(ConsoleManager::CmdConsole, Format("line {0}", i));
    Open();
    ASSERT_EQ(screen->lineCount, 28);
    EXPECT_EQ(Line(27), "line 69");
    screen->ScrollUp();
    EXPECT_EQ(Line(27), "line 68");
    for (int page = 0; page < 3; ++page) screen->PageUp();
    EXPECT_EQ(Line(0), "line 0");
    for (int page = 0; page < 3; ++page) screen->PageDown();
    EXPECT_EQ(Line(27), "line 69");
    Press(Key::Tab);
    EXPECT_EQ(TextOf(screen->Find("Title/Label")), "Log");
}

TEST_F(DevConsoleTest, RunsAndRemembersTypedCommands) {
    Open();
    for (const char* command : {"first", "", "second"}) {
        Command()->Set(command);
        screen->OnCommandEntered();
    }
    EXPECT_EQ(TextOf(screen->Find("History/0")), "second");
    EXPECT_EQ(TextOf(screen->Find("History/1")), "first");
    Texts recalled;
    // The empty command isn't remembered. Going up past "first" leads to one blank position, and a
    // further Up stays there: otherwise the final Down would give a blank and not "first".
    for (Key key : {Key::Up, Key::Up, Key::Up, Key::Up, Key::Down}) {
        Press(key);
        recalled.push_back(Command()->value);
    }
    EXPECT_EQ(recalled, (Texts{"second", "first", "", "", "first"}));
}
