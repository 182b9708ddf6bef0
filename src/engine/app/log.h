#pragma once
#include "engine/object/enum_type.h"
#include "engine/rx/stream.h"

NAMED_ENUM(LogType, Error, Assert, Warning, Log, Exception)
struct LogLine {
    LogType type;
    std::string text, where; // where: the callback that failed, else empty
    std::string Whole() const { return where.empty() ? text : where + ": " + text; }
};

// The engine's log. Every line passes here, failures of callbacks too.
//   Log::Info("town built");      Log::Lines().Subscribe(this, [this](const LogLine& l) { file.Write(l.text); });
struct Log {
    static void Info(std::string text) { Write({LogType::Log, std::move(text), ""}); }
    static void Warning(std::string text) { Write({LogType::Warning, std::move(text), ""}); }
    static void Error(std::string text) { Write({LogType::Error, std::move(text), ""}); }
    static void Write(LogLine line);              // from any thread; delivered on the main one
    static Stream<LogLine> Lines();               // those that its subscribers cause go to the console only
    static inline Action<const LogLine&> console; // where lines are shown; none: stderr
};
