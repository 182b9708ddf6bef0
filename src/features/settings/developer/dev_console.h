#pragma once
#include "engine/ui/text_input.h"
#include "features/settings/developer/console_view.h"

// The developers' consoles, one at a time, and the line in which commands are typed. ConsoleManager opens and closes it.
// A touch scrolls: in the upper half back, in the lower half forth, near the middle by a line and farther out by a page. At
// the sides the upper half closes it, and the lower one shows the next console.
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
    void TakeFromHistory(int index);

    Child<TextInput> commandLine{"Command/Field"};
    Child<SceneObject> historyLines{"History"}, errors{"Error"};
    Child<TextLabel> title{"Title/Label"}, error{"Error/Label"};
    int historyIndex = -1; // of the line that was taken from there; -1: none
};

// What the game knows of itself and its player. A touch closes it.
class GameInfoConsole final : public ConsoleView {
public:
    void OnTouchView() { Destroy(object); }
    void Start() override;

private:
    Console& Shown() override { return info; }
    Console info{"GameInfo", /*showTime=*/false};
};
