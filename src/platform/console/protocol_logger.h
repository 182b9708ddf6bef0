#pragma once
#include "engine/object/date_time.h"
#include "foundation/log/debug.h"
#include <optional>

// Writes each line to the console and logs of its channel. GameConfig::Logging can disable or redirect some channels.
// Secrets are removed from all lines.
class ProtocolLogger final : public IMessageLogger {
public:
    void Log(int consoleID, const std::string& message) override;
    void LogError(const std::string& message) override;
    void LogError(int consoleID, const std::string& message) override;
    void LogWarning(const std::string& message) override;
    void LogWarning(int consoleID, const std::string& message) override;
    void Log(const std::string& message); // writes to the engine's log, prefixed with the time

    // The same functions with a format and its values. Log also prefixes the message with the time.
    template<class A, class... B> void Log(std::string_view format, const A& a, const B&... b) {
        Log(FormatWithTime(format, a, b...));
    }
    template<class A, class... B> void Log(int consoleID, std::string_view format, const A& a, const B&... b) {
        Log(consoleID, FormatWithTime(format, a, b...));
    }
    template<class A, class... B> void LogError(std::string_view format, const A& a, const B&... b) {
        LogError(Format(format, a, b...));
    }
    template<class A, class... B> void LogError(int consoleID, std::string_view format, const A& a, const B&... b) {
        LogError(consoleID, Format(format, a, b...));
    }
    template<class A, class... B> void LogWarning(std::string_view format, const A& a, const B&... b) {
        LogWarning(Format(format, a, b...));
    }
    template<class A, class... B> void LogWarning(int consoleID, std::string_view format, const A& a, const B&... b) {
        LogWarning(consoleID, Format(format, a, b...));
    }

private:
    std::string ElapsedSeconds(); // seconds since the first call, such as 12.500000
    template<class... A> std::string FormatWithTime(std::string_view format, const A&... args) {
        return "[" + ElapsedSeconds() + "] " + Format(format, args...);
    }

    std::optional<DateTime> startTime;
};
