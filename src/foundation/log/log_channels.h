// The log's channels, one for each kind of message: LCon::Log("LoadLevel {0}", name); NCon::LogError("...");
// LCon, the game's own log, writes everything. The others write only warnings and errors.
#pragma once
#include "foundation/log/debug.h"

template<int consoleID> struct LogChannel {
    template<class... A> static void Log(std::string_view, const A&...) {}
    template<class... A> static void LogWarning(std::string_view text, const A&... args) {
        Debug::LogWarning(consoleID, Text(text, args...));
    }
    template<class... A> static void LogError(std::string_view text, const A&... args) {
        Debug::LogError(consoleID, Text(text, args...));
    }

protected:
    static std::string Text(std::string_view text) { return std::string(text); } // plain text, which can contain braces
    template<class A, class... B> static std::string Text(std::string_view format, const A& a, const B&... b) {
        return Format(format, a, b...);
    }
};

using NCon = LogChannel<Debug::Network>;
using DevCon = LogChannel<Debug::Developer>;
using QCon = LogChannel<Debug::Quests>;
using ACon = LogChannel<Debug::Agents>;
using MTCon = LogChannel<Debug::MapTool>;

struct DCon : LogChannel<Debug::General> {
    using LogChannel::Log;
    template<class... A> static void Log(int /*consoleIndex*/, std::string_view, const A&...) {}
};

struct LCon : LogChannel<Debug::GameLog> {
    template<class... A> static void Log(std::string_view text, const A&... args) {
        Debug::Log(Debug::GameLog, Text(text, args...));
    }
};
