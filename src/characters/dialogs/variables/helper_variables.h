// Functions for scripts: logic, arithmetic, the clock, texts, and the game's constants.   $Math.Rand(1, 4)
#pragma once
#include "scripting/variables/blackboard_variable_base.h"

class LogicVariable final : public BlackboardVariableBase {
public:
    LogicVariable() : BlackboardVariableBase(BComplexType::Logic) {}

protected:
    Result Answer(const std::string& method, const MethodArguments& args) override;
};

class MathVariable final : public BlackboardVariableBase {
public:
    MathVariable() : BlackboardVariableBase(BComplexType::Math) {}

protected:
    Result Answer(const std::string& method, const MethodArguments& args) override;
};

class DateTimeVariable final : public BlackboardVariableBase {
public:
    DateTimeVariable() : BlackboardVariableBase(BComplexType::DateTime) {}
    // Uses the device's clock. The hour `to` is included, unless the range spans midnight.
    static bool IsBetweenHours(int from, int to);
    Result GetProperty(std::string property) override;

protected:
    Result Answer(const std::string& method, const MethodArguments& args) override;
};

// Provides the UI's texts. The name of a property is the key of a text: {$String.Cancel}
class StringDictionaryVariable final : public BlackboardVariableBase {
public:
    StringDictionaryVariable() : BlackboardVariableBase(BComplexType::StringDictionary) {}
    Result GetProperty(std::string property) override;

protected:
    Result Answer(const std::string& method, const MethodArguments& args) override;
};

class GameConfigVariable final : public BlackboardVariableBase {
public:
    GameConfigVariable() : BlackboardVariableBase(BComplexType::GameConfig) {}

protected:
    Result Answer(const std::string& method, const MethodArguments& args) override;
};
