/*
 * Hands each line of the log to the registered loggers in the order in which they were added. All
 * functions share one list, and a line logged while it is empty is not kept for later loggers.
 * Lines with a console number first pass through Shown.
 */
#include "foundation/log/debug.h"
#include "engine/app/secrets.h"
#include "engine/object/per_game.h"
#include <algorithm>
#include <vector>

namespace {
struct Loggers final : Obj {
    std::vector<Ref<IMessageLogger>> list;
};

PerGame<Loggers> loggers;

// Hides secrets in the game's log, because it contains requests to servers and their responses.
std::string Shown(int consoleID, const std::string& message) {
    return consoleID == Debug::GameLog ? WithoutSecrets(message) : message;
}

// The temporary Ref keeps a logger alive during its call, even if the list moves its elements. A
// logger added meanwhile also gets the current line.
template<class F> void ForEachLogger(F tell) {
    // Iterates by index, because a logger may add another one.
    for (size_t i = 0; i < loggers->list.size(); ++i) tell(*Ref(loggers->list[i]));
}
}

namespace Debug {
void AddLogger(Ref<IMessageLogger> logger) {
    auto& list = loggers->list;
    if (std::ranges::find(list, logger) == list.end()) list.push_back(std::move(logger));
}

bool HasLoggers() { return !loggers->list.empty(); }

void Log(int consoleID, const std::string& message) {
    // The text is prepared once, when the lambda is made, and not again for each logger.
    ForEachLogger([&, shown = Shown(consoleID, message)](IMessageLogger& to) { to.Log(consoleID, shown); });
}

void LogWarning(const std::string& message) {
    ForEachLogger([&](IMessageLogger& to) { to.LogWarning(message); });
}

void LogWarning(int consoleID, const std::string& message) {
    ForEachLogger([&, shown = Shown(consoleID, message)](IMessageLogger& to) { to.LogWarning(consoleID, shown); });
}

void LogError(const std::string& message) {
    ForEachLogger([&](IMessageLogger& to) { to.LogError(message); });
}

void LogError(int consoleID, const std::string& message) {
    ForEachLogger([&, shown = Shown(consoleID, message)](IMessageLogger& to) { to.LogError(consoleID, shown); });
}
}
