/*
 * Sends a message to the places its channel calls for. RouteOf turns a channel's number into a
 * console, a switch and formats, reading the configuration again for every message. Log uses that
 * route for information, and LogProblem uses it for warnings and errors. Messages without a
 * channel go straight to the engine's log, whatever the switches say.
 */
#include "platform/console/protocol_logger.h"
#include "app/game_main.h"
#include "core/config/game_config.h"
#include "engine/app/log.h"
#include "engine/app/secrets.h"
#include "engine/time/local_clock.h"
#include "platform/console/console_manager.h"

namespace {
// Where the lines of a channel go. In the formats for a console, {0} is the colour and {1} the text.
struct ChannelRoute {
    int console;
    bool isOn;
    const char *warning, *error;
    // If set, warnings and errors go to the engine's log in this format instead of the console, and information is
    // dropped.
    const char* redirected = nullptr;
    bool alsoToEngine = false;
};

std::optional<ChannelRoute> RouteOf(int consoleID) { // nullopt: the channel has no console
    using enum ConsoleManager::Index;
    // An error with the colour FF0000 and the text "lost" becomes "[FF0000][ERR] lost[-]". A
    // format without {0} leaves the colour out.
    constexpr auto warning = "[{0}][WARN] {1}[-]", error = "[{0}][ERR] {1}[-]";
    auto& switches = *GameConfig::Logging;
    switch (consoleID) {
    case Debug::Network:
        return {{NetConsole, switches.LoggingNetwork, "[{0}] {1}[-]", error,
            switches.RedirectNetToDebug ? "<color=green>{0}</color>" : nullptr}};
    case Debug::Developer: return {{CmdConsole, switches.LoggingDev, "{1}", "[{0}]{1}[-]"}};
    // This channel has no switch. The nullptr only fills the place of redirected, so that the last
    // true reaches alsoToEngine.
    case Debug::GameLog: return {{LogConsole, true, "{1}", "{1}", nullptr, true}};
    case Debug::Quests:
        return {
            {QuestConsole, switches.LoggingQuest, warning, error, switches.RedirectQuestToDebug ? "[Q] {0}" : nullptr}};
    case Debug::Agents:
        return {
            {AgentConsole, switches.LoggingAgent, warning, error, switches.RedirectAgentToDebug ? "[A] {0}" : nullptr}};
    default: return std::nullopt;
    }
}

void WriteToEngineLog(LogType type, const std::string& text) { Log::Write({type, text, ""}); }

void LogProblem(LogType type, int consoleID, const std::string& message) { // writes a warning or an error
    // RouteOf has no case for this channel, so without this line its problems would go to the
    // engine's log.
    if (consoleID == Debug::MapTool) return;
    auto route = RouteOf(consoleID);
    if (!route) return WriteToEngineLog(type, message);
    // The switch is checked before the redirection, so a disabled channel writes nothing to the
    // engine's log either.
    if (!route->isOn) return;
    std::string text = WithoutSecrets(message);
    // In this format {0} is the text, since no colour is passed.
    if (route->redirected) return WriteToEngineLog(type, Format(route->redirected, text));
    auto& consoles = ConsoleManager::Instance();
    if (type == LogType::Error)
        consoles.LogError(route->console, Format(route->error, GameConfig::DevConsole->ColorError, text));
    else
        consoles.LogWarning(route->console, Format(route->warning, GameConfig::DevConsole->ColorWarning, text));
    if (route->alsoToEngine) WriteToEngineLog(type, text);
}
}

std::string ProtocolLogger::ElapsedSeconds() {
    DateTime now = LocalClock::Now();
    // The clock is read once, so the first call returns exactly 0.000000.
    if (!startTime) startTime = now;
    return Format("{0:F6}", (now - *startTime).Seconds());
}

void ProtocolLogger::Log(int consoleID, const std::string& message) {
    auto route = RouteOf(consoleID);
    // Unlike a warning or an error, information for a channel without a console is dropped, not
    // sent to the engine's log.
    if (!route || !route->isOn || route->redirected) return;
    std::string text = WithoutSecrets(message);
    ConsoleManager::Instance().Log(route->console, text);
    if (consoleID == Debug::GameLog) GameMain::WriteLog("[Log][" + ElapsedSeconds() + "]" + text);
}

void ProtocolLogger::Log(const std::string& message) {
    WriteToEngineLog(LogType::Log, "[" + ElapsedSeconds() + "]" + message);
}

void ProtocolLogger::LogError(const std::string& message) { WriteToEngineLog(LogType::Error, message); }

void ProtocolLogger::LogError(int consoleID, const std::string& message) {
    LogProblem(LogType::Error, consoleID, message);
}

void ProtocolLogger::LogWarning(const std::string& message) { WriteToEngineLog(LogType::Warning, message); }

void ProtocolLogger::LogWarning(int consoleID, const std::string& message) {
    LogProblem(LogType::Warning, consoleID, message);
}
