/*
 * Collects what is logged so that tests can compare it as plain texts. The kind comes first, then
 * the number if there is one, then the message; the numbered warnings and errors pass through the
 * variants without a number.
 */
#pragma once
#include "foundation/log/debug.h"
#include "game_test.h"

// Keeps the logged lines with their kinds: "warning 12 ..."
class LogLines final : public IMessageLogger {
public:
    Texts lines;
    void Log(int id, const std::string& s) override { lines.push_back("log " + std::to_string(id) + " " + s); }
    void LogWarning(const std::string& s) override { lines.push_back("warning " + s); }
    void LogWarning(int id, const std::string& s) override { LogWarning(std::to_string(id) + " " + s); }
    void LogError(const std::string& s) override { lines.push_back("error " + s); }
    void LogError(int id, const std::string& s) override { LogError(std::to_string(id) + " " + s); }

    Texts TakeErrors() { // returns the errors and forgets all lines
        std::erase_if(lines, [](auto& line) { return !line.starts_with("error "); });
        return std::exchange(lines, {});
    }

    // Also registers the new logger, so it hears everything logged from here on.
    static Ref<LogLines> Listen() {
        auto lines = New<LogLines>();
        Debug::AddLogger(lines);
        return lines;
    }
};
