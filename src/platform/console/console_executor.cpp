/*
 * Finds the command that a typed line means, runs it and prints the outcome to DevCon. Execute
 * splits the line, FindBestCommand picks a command by similarity, and the remaining words become
 * an EventParam that shares this object's Blackboard. SetStaticVariables has to run before
 * parameters can use the console's variables.
 */
#include "platform/console/console_executor.h"
#include "characters/dialogs/variables/script_variables.h"
#include "core/locale/string_util.h"
#include "engine/object/guard.h"
#include "engine/object/parse.h"
#include "foundation/log/log_channels.h"
#include "foundation/text/jaro_winkler_distance.h"
#include "scripting/behaviortree/blackboard.h"
#include <map>

ConsoleExecutor::ConsoleExecutor() : Blackboard(New<BehaviorTree::Blackboard>()) {}

// Clears before binding, so variables left by earlier commands don't survive. The Blackboard
// object stays the same, and whoever holds it sees the new contents.
void ConsoleExecutor::SetStaticVariables() {
    Blackboard->Clear();
    ScriptVariables::BindForConsole(*Blackboard);
}

std::string ConsoleExecutor::ConvertString(std::string source) {
    std::erase(source, ' ');
    return LowerCase(std::move(source));
}

// Returns an empty string if the command succeeded.
static std::string RunAndGetError(IConsoleCommand& command, const EventParam& param) {
    // A command that throws, for instance because a parameter can't be converted, ends as an error
    // text here and doesn't reach the caller of Execute.
    try {
        switch (command.Execute(param)) {
        case ConsoleCommandResult::Succeed: return "";
        case ConsoleCommandResult::SyntexError: return "Syntax Error.";
        case ConsoleCommandResult::InvalidParams: return "Invalid Parameter.";
        // ProposedConditions ends up here as well.
        default: return "Error.";
        }
    } catch (const std::exception& e) {
        return Format("Error: {0}: {1} - {1}", detail::Demangled(typeid(e)), e.what());
    }
}

void ConsoleExecutor::Execute(const std::string& commandLine) {
    auto words = StringUtil::ParseText(commandLine, ", ", '"');
    auto command = words.empty() ? nullptr : FindBestCommand(ConvertString(words.front()));
    if (!command) return DevCon::Log("Command not found.");
    // Removes the name, so that index 0 is the first real parameter.
    words.erase(words.begin());
    std::string error = RunAndGetError(*command, EventParam(StringUtil::GetStringFromList(words), Blackboard));
    if (error.empty()) return;
    DevCon::LogError(error);
    PrintUsage(*command);
}

Ref<IConsoleCommand> ConsoleExecutor::FindBestCommand(const std::string& commandString) const {
    Ref<IConsoleCommand> best;
    double bestScore = 0.7f; // a name must score higher than this
    for (auto& command : commands) {
        double score = JaroWinklerDistance::proximity(LowerCase(commandString), LowerCase(command->GetCommand()));
        // On equal scores the command added first wins: 0.8, 0.9, 0.9 picks the second.
        if (score <= bestScore) continue;
        best = command;
        bestScore = score;
    }
    return best;
}

void ConsoleExecutor::PrintUsage(const IConsoleCommand& command) {
    DevCon::Log("{0} - {1} ", command.GetCommand(), command.GetDescription());
    auto usage = command.GetUsage();
    if (!usage.empty()) DevCon::Log("Usage:");
    for (auto& line : usage) DevCon::Log("  [FF8F00]>[-] {0}", line);
}

void ConsoleExecutor::PrintUsage(const std::string& commandText) const {
    auto command = FindBestCommand(commandText);
    // Help is looked up by similarity too, so nothing is printed if no such command was added.
    if (!command) command = FindBestCommand("Help");
    if (command) PrintUsage(*command);
}

void ConsoleExecutor::PrintHelp() const {
    // The map sorts the groups by category value; within a group the commands keep the order in
    // which they were added.
    std::map<CommandCategory, std::vector<Ref<IConsoleCommand>>> byCategory;
    for (auto& command : commands) byCategory[command->GetCategory()].push_back(command);
    for (auto& [category, members] : byCategory) {
        DevCon::Log("[FFCC00]== {0} ==[-]", Name(category));
        for (auto& command : members)
            DevCon::Log("   {0} [B0B0B0]- {1}[-]", command->GetCommand(), command->GetDescription());
    }
    DevCon::Log("[EOL]");
    DevCon::Log("[CCCCCC]If you are curious about command usage, [FFFFFF]Help <command>[-][-]");
}
