/*
 * Stores console lines with their local time and keeps UpdatedAt at the last change.
 */
#include "platform/console/console.h"
#include "core/config/game_config.h"
#include "engine/time/local_clock.h"

static DateTime ConsoleTime() { return LocalClock::Now() + LocalClock::UtcOffset(); }

Console::Console(std::string name, bool showTime)
    : name(std::move(name)), ShowTime(showTime), buffer(GameConfig::DevConsoleSettings::BufferLines) {}

void Console::Add(std::string text) {
    // Set first, because the new line takes its time from this field.
    UpdatedAt = ConsoleTime();
    buffer.Add({UpdatedAt, std::move(text)});
}

void Console::Clear() {
    buffer.Clear();
    StartLine = ErrorCount = WarningCount = 0;
    // Clearing counts as a change too.
    UpdatedAt = ConsoleTime();
}
