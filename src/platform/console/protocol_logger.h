#pragma once
#include "foundation/debug.h"

// Takes every line to where its channel belongs: the game's own log is kept in a file, warnings and errors of the game in
// general go to the engine's log.
class ProtocolLogger final : public IMessageLogger { // TODO the developers' consoles, for the other channels too
public:
    void Log(int consoleID, const std::string& message) override;
    void LogError(const std::string& message) override;
    void LogError(int consoleID, const std::string& message) override;
    void LogWarning(const std::string& message) override;
    void LogWarning(int consoleID, const std::string& message) override;
};
