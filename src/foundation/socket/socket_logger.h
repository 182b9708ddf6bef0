// Sockets report errors here. The errors are passed to the logger that was set with SetLog, if there is one.
#pragma once
#include "engine/object/per_game.h"
#include <string>

struct ILog : Obj {
    virtual void debug(const std::string& text) = 0;
    virtual void info(const std::string& text) = 0;
    virtual void warn(const std::string& text) = 0;
    virtual void error(const std::string& text) = 0;
};

class SocketLog final : public ILog {
public:
    void SetLog(Ref<ILog> log) { sink = std::move(log); }
    void debug(const std::string& text) override { Tell(&ILog::debug, text); }
    void info(const std::string& text) override { Tell(&ILog::info, text); }
    void warn(const std::string& text) override { Tell(&ILog::warn, text); }
    void error(const std::string& text) override { Tell(&ILog::error, text); }

private:
    void Tell(void (ILog::*level)(const std::string&), const std::string& text) {
        if (sink) (*sink.*level)(text);
    }
    Ref<ILog> sink;
};
inline PerGame<SocketLog> SocketLogger;
