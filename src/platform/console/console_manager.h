/*
 * Holds the consoles and their screen, and forwards typed commands to a ConsoleExecutor. Text
 * reaches a console by its index, and the warning and error variants also raise that console's
 * counter. Open creates the screen if needed and binds the variables anew; Exit only raises a
 * flag, which stays set until Close clears it.
 */
#pragma once
#include "core/game/manager_base.h"
#include "engine/object/scene_object.h"
#include "platform/console/console.h"
#include "platform/console/console_executor.h"
#include <array>

// The developers' consoles, the screen that shows them, and the commands typed there.
class ConsoleManager final : public ManagerBase<ConsoleManager> {
public:
    // The values are positions in Consoles, so both lists must keep the same order: NetConsole is
    // 2, and Consoles[2] is "Net".
    enum Index { CmdConsole, LogConsole, NetConsole, QuestConsole, AgentConsole };

    ConsoleManager();
    std::array<Console, 5> Consoles{Console("Cmd", false), Console("Log", true), Console("Net", true),
        Console("Quest", false), Console("Agent", false)};
    int32_t ConsoleIndex = CmdConsole; // the console that the screen shows
    ConsoleBuffer<std::string> CommandHistory;

    void Open();
    bool IsOpened() const { return consoleUI && consoleUI->ActiveSelf(); }
    void Close();
    void Exit() { reqExit = true; } // the main loop closes the console in the next frame
    bool HasToExit() const { return reqExit; }

    // An index outside 0 to 4 throws std::out_of_range; a negative one becomes a huge size_t and
    // throws too.
    Console& GetConsole(int index) { return Consoles.at(size_t(index)); }
    Console& GetConsole() { return GetConsole(ConsoleIndex); }
    void Clear(int index) { GetConsole(index).Clear(); }
    void Log(int index, std::string text) { GetConsole(index).Add(std::move(text)); }
    void LogWarning(int index, std::string text);
    void LogError(int index, std::string text);

    // Doesn't add the line to CommandHistory.
    void ExecuteCommand(const std::string& command) { consoleExecutor.Execute(command); }
    void PrintUsage(const std::string& command) const { consoleExecutor.PrintUsage(command); }
    void PrintHelp() const { consoleExecutor.PrintHelp(); }
    Ref<BehaviorTree::Blackboard> Blackboard() const { return consoleExecutor.Blackboard; }

private:
    Ptr<SceneObject> consoleUI;
    ConsoleExecutor consoleExecutor;
    bool reqExit = false;
};
