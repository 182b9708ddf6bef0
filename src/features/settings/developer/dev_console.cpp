/*
 * Adds commands, their history and touch control to the console view, and also fills a second view
 * with fixed text about the game. DevConsole draws the console that ConsoleManager has selected,
 * and keeps the history and the selected index there rather than in itself. GameInfoConsole owns
 * the console it shows.
 */
#include "features/settings/developer/dev_console.h"
#include "app/startup/game_info.h"
#include "engine/input/input.h"
#include "engine/object/component_type.h"
#include "engine/render/screen.h"
#include "foundation/text/format.h"
#include "platform/console/console_manager.h"
#include <sstream>

COMPONENT(DevConsole, ConsoleView, (), (OnCommandEntered, OnTouchView))
COMPONENT(GameInfoConsole, ConsoleView, (), (OnTouchView))

static ConsoleManager& Consoles() { return ConsoleManager::Instance(); }

Console& DevConsole::Shown() { return Consoles().GetConsole(); }

void DevConsole::Start() {
    // Runs before the base Start, which draws the rows, so that the help text is there from the
    // first drawing.
    if (Consoles().GetConsole(ConsoleManager::CmdConsole).buffer.GetCount() == 0) Consoles().ExecuteCommand("help");
    ConsoleView::Start();
    UpdateHistoryView();
    SetFocus();
}

void DevConsole::UpdateView() {
    ConsoleView::UpdateView();
    auto& console = Shown();
    title->text = console.name;
    errors->SetActive(console.ErrorCount + console.WarningCount > 0);
    error->text = Format("{0}/{1}", console.WarningCount, console.ErrorCount);
}

void DevConsole::SwitchConsole() {
    auto& index = Consoles().ConsoleIndex;
    // Wraps around: with 3 consoles, index 2 is followed by 0. An index outside the list is left
    // as it is, which also avoids dividing by 0 when the list is empty.
    if (index >= 0 && index < int(Consoles().Consoles.size())) index = (index + 1) % int(Consoles().Consoles.size());
    UpdateView();
}

// ---- commands

void DevConsole::OnCommandEntered() {
    std::string command = commandLine->value;
    if (command.empty()) return;
    // Logged before it runs, so that the command stands above its own output.
    Consoles().Log(ConsoleManager::CmdConsole, Format("[FF9900]>[-] [FFCC33]{0}[-]", command));
    Consoles().CommandHistory.Add(command);
    Consoles().ExecuteCommand(command);
    commandLine->Set("");
    UpdateView();
    UpdateHistoryView();
}

void DevConsole::UpdateHistoryView() {
    for (int line = 0; auto& label : historyLines->Children())
        label->Get<TextLabel>()->text = Consoles().CommandHistory.Peek(line++);
    // No command counts as recalled now, so the next Up starts at index 0.
    historyIndex = -1;
}

void DevConsole::RecallCommand(int index) {
    historyIndex = index;
    commandLine->Set(Consoles().CommandHistory.Peek(index));
    SetFocus();
}

void DevConsole::UpFromHistory() {
    int count = Consoles().CommandHistory.GetCount();
    if (count > 0 && historyIndex < count) RecallCommand(historyIndex + 1);
}

void DevConsole::DownFromHistory() {
    if (historyIndex > 0) RecallCommand(historyIndex - 1);
}

// ---- keys and touches

void DevConsole::Update() {
    if (Input->WasPressed(Key::Up)) return UpFromHistory();
    if (Input->WasPressed(Key::Down)) return DownFromHistory();
    if (Input->WasPressed(Key::Tab)) return SwitchConsole();
    // While the command line has the focus, Enter is left to the text field.
    if (Input->WasPressed(Key::Enter) && !commandLine->HasFocus()) return SetFocus();
    ConsoleView::Update();
}

void DevConsole::OnTouchView() {
    auto* touch = Input->Pointer();
    if (!touch) return;
    float width = float(Screen->width), height = float(Screen->height), edge = width / 10;
    float x = touch->position.x, y = touch->position.y;
    // Here y grows upward. On a screen of 1000 by 800, a touch at (500, 700) pages up, one at
    // (500, 500) scrolls up by a line, and one at (50, 300) switches consoles.
    bool isAtSide = x < edge || x > width - edge, isUp = y > height / 2;
    if (isUp && isAtSide)
        Consoles().Close();
    else if (isUp)
        y > height * 3 / 4 ? PageUp() : ScrollUp();
    else if (isAtSide)
        SwitchConsole();
    else
        y > height / 4 ? ScrollDown() : PageDown();
}

void GameInfoConsole::Start() {
    std::istringstream text(GameInfo::GetGameInfo());
    // Filled before the base Start, whose first drawing needs these lines.
    for (std::string line; std::getline(text, line);) info.Add(line);
    ConsoleView::Start();
}
