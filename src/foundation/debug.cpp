#include "foundation/debug.h"
#include "engine/object/per_game.h"
#include <algorithm>
#include <vector>

namespace {
struct Loggers final : Obj {
    std::vector<Ref<IMessageLogger>> list;
};

PerGame<Loggers> loggers;

template<class F> void ForEachLogger(F tell) {
    for (size_t i = 0; i < loggers->list.size(); ++i) tell(*Ref(loggers->list[i])); // a logger may add another
}
}

namespace Debug {
void AddLogger(Ref<IMessageLogger> logger) {
    auto& list = loggers->list;
    if (std::ranges::find(list, logger) == list.end()) list.push_back(std::move(logger));
}

bool HasLoggers() { return !loggers->list.empty(); }

void Log(int consoleID, const std::string& message) {
    ForEachLogger([&](IMessageLogger& to) { to.Log(consoleID, message); });
}

void LogWarning(const std::string& message) {
    ForEachLogger([&](IMessageLogger& to) { to.LogWarning(message); });
}

void LogWarning(int consoleID, const std::string& message) {
    ForEachLogger([&](IMessageLogger& to) { to.LogWarning(consoleID, message); });
}

void LogError(const std::string& message) {
    ForEachLogger([&](IMessageLogger& to) { to.LogError(message); });
}

void LogError(int consoleID, const std::string& message) {
    ForEachLogger([&](IMessageLogger& to) { to.LogError(consoleID, message); });
}
}
