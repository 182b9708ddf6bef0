#pragma once
#include "engine/ui/text_input.h"
#include "features/settings/developer/console_view.h"

// Shows one of the developer consoles, and the line for typing commands. ConsoleManager opens and closes it.
// A touch in the upper half scrolls back, and one in the lower half forward: by a line near the middle, by a page
// farther away. At the left and right edges, a touch in the upper half closes the console, and one in the lower half
// shows the next console.
class DevConsole final : public ConsoleView {
public:
    void UpdateView() override;
    void SetFocus() { commandLine->Focus(); }
    void OnClose() { commandLine->RemoveFocus(); }
    void OnCommandEntered();
    void OnTouchView();
    void SwitchConsole();
    void UpFromHistory();
    void DownFromHistory();

    void Start() override;
    void Update() override;

private:
    Console& Shown() override;
    void UpdateHistoryView();
    void RecallCommand(int index);

    Child<TextInput> commandLine{"Command/Field"};
    Child<SceneObject> historyLines{"History"}, errors{"Error"};
    Child<TextLabel> title{"Title/Label"}, error{"Error/Label"};
    int historyIndex = -1; // the index of the command taken from the history; -1: none
};

// Shows data about the game and the player. A touch closes it.
class GameInfoConsole final : public ConsoleView {
public:
    void OnTouchView() { Destroy(object); }
    void Start() override;

private:
    Console& Shown() override { return info; }
    Console info{"GameInfo", /*showTime=*/false};
};
