/*
 * Evaluates the conditions of props and sets the variables that they read. Both use the blackboard
 * of the DataManager, so a variable set here affects later conditions everywhere.
 */
#include "world/traits/prop_conditions.h"
#include "scripting/behaviortree/blackboard.h"
#include "state/data_manager.h"

namespace PropConditions {
using namespace BehaviorTree;

static Blackboard& Board() { return *DataManager::Instance().Blackboard; }

bool Holds(const std::string& condition) {
    // An expression that yields no bool counts as not fulfilled.
    return condition.empty() || Board().GetBoolFromExpr(condition).value_or(false);
}

void SetNumber(const std::string& name, int number) {
    Board().SetVar(name, New<PrimitiveVariable>(New<IntValue>(number)));
}

ScopedVariable::ScopedVariable(std::string name)
    : ScopedVariable(std::move(name), New<PrimitiveVariable>(Const->True)) {}

ScopedVariable::ScopedVariable(std::string variableName, Ref<IBVariable> variable) : name(std::move(variableName)) {
    // A null variable leaves the blackboard as it is, but the destructor unsets the name in either
    // case.
    if (variable) Board().SetVar(name, variable);
}

ScopedVariable::~ScopedVariable() { Board().UnsetVar(name); }
}
