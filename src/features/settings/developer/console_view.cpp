/*
 * Draws part of a console's messages into a fixed set of rows. Start creates the rows once, and
 * UpdateView then replaces their text after scrolling or when the console's UpdatedAt has changed.
 * StartLine counts back from the newest message and is kept in the console, so each console
 * remembers its own place.
 */
#include "features/settings/developer/console_view.h"
#include "engine/input/input.h"
#include "engine/object/component_type.h"
#include "foundation/text/format.h"
#include "foundation/time/time_util.h"

COMPONENT(ConsoleView, Component, (lineTemplate, lineCount))

void ConsoleView::Start() {
    constexpr float LineHeight = 20;
    Component::Start();
    for (int line = 0; line < lineCount; ++line) {
        auto label = Instantiate(lineTemplate, lines);
        label->name = std::to_string(line);
        label->position.y = -LineHeight * float(line);
    }
    UpdateView();
}

static std::string TextOfLine(const Console& console, const ConsoleMessage& line) {
    if (!console.ShowTime) return line.message;
    auto time = Calendar::Of(line.time);
    return Format("{0:00}:{1:00}:{2:00}| {3}", time.hour, time.minute, time.second, line.message);
}

// Shows the console's lines in the view's rows. If there are fewer lines than rows, the rows at the bottom are empty.
void ConsoleView::UpdateView() {
    auto& console = Shown();
    int count = console.buffer.GetCount(), shown = std::min(count, lineCount);
    int newest = count < lineCount ? 0 : console.StartLine;
    for (int line = 0; line < lineCount; ++line) {
        auto label = lines->Children().at(size_t(line))->Get<TextLabel>();
        // Messages are numbered back from the newest: with 100 messages, 28 rows and StartLine 10,
        // the top row shows number 37 and the bottom row number 10. With 3 messages, rows 0 to 2
        // show numbers 2, 1 and 0.
        label->text = line < shown ? TextOfLine(console, console.buffer.Peek(shown - 1 - line + newest)) : "";
    }
    lastUpdatedAt = console.UpdatedAt;
}

void ConsoleView::ScrollTo(int startLine) {
    // With 100 messages and 28 rows, StartLine stays within 0 to 72, so a page past either end
    // stops there.
    startLine = std::clamp(startLine, 0, MaxStartLine());
    if (std::exchange(Shown().StartLine, startLine) != startLine) UpdateView();
}

void ConsoleView::ResetScroll() { Shown().StartLine = MaxStartLine(); }

void ConsoleView::Update() {
    if (Input->WasPressed(Key::Home)) return PageUp();
    if (Input->WasPressed(Key::End)) return PageDown();
    if (Shown().UpdatedAt != lastUpdatedAt) UpdateView();
}
