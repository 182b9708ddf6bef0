#pragma once
#include "engine/object/date_time.h"
#include "foundation/log/debug.h"
#include <optional>

// Takes every line to where its channel belongs, as GameConfig::Logging says at that moment: to one of the developers'
// consoles, to the log file, to the engine's log, or nowhere. No secret reaches any of them.
class ProtocolLogger final : public IMessageLogger {
public:
    void Log(int consoleID, const std::string& message) override;
    void LogError(const std::string& message) override;
    void LogError(int consoleID, const std::string& message) override;
    void LogWarning(const std::string& message) override;
    void LogWarning(int consoleID, const std::string& message) override;
    void Log(const std::string& message); // to the engine's log, behind the time

    // The same with places for values. Information gets the time before it.
    template<class A, class... B> void Log(std::string_view format, const A& a, const B&... b) {
        Log(Stamped(format, a, b...));
    }
    template<class A, class... B> void Log(int consoleID, std::string_view format, const A& a, const B&... b) {
        Log(consoleID, Stamped(format, a, b...));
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
    std::string TimeStamp(); // seconds since the first one: 12.500000
    template<class... A> std::string Stamped(std::string_view format, const A&... args) {
        return "[" + TimeStamp() + "] " + Format(format, args...);
    }

    std::optional<DateTime> startTime;
};
