#pragma once
#include "engine/object/enum_type.h"
#include "engine/rx/stream.h"

NAMED_ENUM(LogType, Error, Assert, Warning, Log, Exception)
struct LogLine {
    LogType type;
    std::string text, where; // where: what failed, such as "web request"; only set for exceptions
    std::string FullText() const { return where.empty() ? text : where + ": " + text; }
};

// The engine's log. It also receives the exceptions that callbacks throw.
//   Log::Info("town built");      Log::Lines().Subscribe(this, [this](const LogLine& l) { file.Write(l.text); });
struct Log {
    static void Info(std::string text) { Write({LogType::Log, std::move(text), ""}); }
    static void Warning(std::string text) { Write({LogType::Warning, std::move(text), ""}); }
    static void Error(std::string text) { Write({LogType::Error, std::move(text), ""}); }
    static void Write(LogLine line);              // any thread can call this; Lines() emits on the main thread
    static Stream<LogLine> Lines();               // emits each line, except those that its own handlers log
    static inline Action<const LogLine&> console; // shows the lines; null: they go to stderr
};
