#pragma once
#include "engine/object/obj.h"
#include "foundation/text/format.h"

// Receives the lines of the log. `consoleID` is one of Debug::Console.
struct IMessageLogger : Obj {
    virtual void Log(int consoleID, const std::string& message) = 0;
    virtual void LogError(const std::string& message) = 0;
    virtual void LogError(int consoleID, const std::string& message) = 0;
    virtual void LogWarning(const std::string& message) = 0;
    virtual void LogWarning(int consoleID, const std::string& message) = 0;
};

// The log: passes every line to all loggers, in the order they were added.
namespace Debug {
enum Console { General = 0, Network = 1, Developer = 10, GameLog = 11, Quests = 12, Agents = 13, MapTool = 20 };

void AddLogger(Ref<IMessageLogger> logger); // adding a logger twice has no effect
bool HasLoggers();

void Log(int consoleID, const std::string& message);
template<class... A> void Log(int consoleID, std::string_view format, const A&... args) {
    if (HasLoggers()) Log(consoleID, Format(format, args...));
}
void LogWarning(const std::string& message);
void LogWarning(int consoleID, const std::string& message);
void LogError(const std::string& message);
void LogError(int consoleID, const std::string& message);
}
