#include "platform/console/protocol_logger.h"
#include "core/game/game_main.h"
#include "engine/app/log.h"
#include "engine/time/time.h"

static bool HasOwnConsole(int consoleID) {
    using namespace Debug;
    return consoleID == Network || consoleID == Developer || consoleID == Quests || consoleID == Agents ||
           consoleID == MapTool;
}

void ProtocolLogger::Log(int consoleID, const std::string& message) {
    if (consoleID == Debug::GameLog) GameMain::WriteLog(Format("[Log][{0:F6}]{1}", Time::unscaled, message));
}

void ProtocolLogger::LogError(const std::string& message) { ::Log::Error(message); }

void ProtocolLogger::LogError(int consoleID, const std::string& message) {
    if (!HasOwnConsole(consoleID)) ::Log::Error(message);
}

void ProtocolLogger::LogWarning(const std::string& message) { ::Log::Warning(message); }

void ProtocolLogger::LogWarning(int consoleID, const std::string& message) {
    if (!HasOwnConsole(consoleID)) ::Log::Warning(message);
}
