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

// Runs a command line: finds the command whose name is most similar to the first word, and passes the other words as
// parameters. All output goes to DevCon.
class ConsoleExecutor {
public:
    ConsoleExecutor();
    const Ref<BehaviorTree::Blackboard> Blackboard; // the variables that parameters can use
    void SetStaticVariables();

    void Add(Ref<IConsoleCommand> command) { commands.push_back(std::move(command)); }
    void Reset() { commands.clear(); }
    void Execute(const std::string& commandLine);
    Ref<IConsoleCommand> FindBestCommand(const std::string& commandString) const; // null: no command is similar
    static std::string ConvertString(std::string source); // returns the text in lower case, without spaces

    static void PrintUsage(const IConsoleCommand& command);
    void PrintUsage(const std::string& commandText) const; // prints the usage of Help if there is no such command
    void PrintHelp() const;

private:
    std::vector<Ref<IConsoleCommand>> commands;
};
