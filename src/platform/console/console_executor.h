#pragma once
#include "engine/object/enum_type.h"
#include "platform/console/event_param.h"

NAMED_ENUM(CommandCategory, Hacks, System, Analysis, Shortcuts, Misc)
NAMED_ENUM(ConsoleCommandResult, SyntexError, Succeed, InvalidParams, ProposedConditions)

struct IConsoleCommand : Obj {
    virtual CommandCategory GetCategory() const = 0;
    virtual std::string GetCommand() const = 0;
    virtual std::string GetDescription() const = 0;        // one line
    virtual std::vector<std::string> GetUsage() const = 0; // may be empty
    virtual ConsoleCommandResult Execute(const EventParam& param) = 0;
};

// Runs a typed line: the command whose name is most like its first word, with the other words as parameters.
// What it has to say goes to DevCon.
class ConsoleExecutor {
public:
    ConsoleExecutor();
    const Ref<BehaviorTree::Blackboard> Blackboard; // what parameters may name
    void SetStaticVariables();

    void Add(Ref<IConsoleCommand> command) { commands.push_back(std::move(command)); }
    void Reset() { commands.clear(); }
    void Execute(const std::string& commandLine);
    Ref<IConsoleCommand> FindBestCommand(const std::string& commandString) const; // null when none is near
    static std::string ConvertString(std::string source);                         // in lower case, without blanks

    static void PrintUsage(const IConsoleCommand& command);
    void PrintUsage(const std::string& commandText) const; // of Help when there is no such command
    void PrintHelp() const;

private:
    std::vector<Ref<IConsoleCommand>> commands;
};
