#include "world/traits/prop_conditions.h"
#include "scripting/behaviortree/blackboard.h"
#include "state/data_manager.h"

namespace PropConditions {
using namespace BehaviorTree;

static Blackboard& Board() { return *DataManager::Instance().Blackboard; }

bool Holds(const std::string& condition) {
    return condition.empty() || Board().GetBoolFromExpr(condition).value_or(false);
}

void SetNumber(const std::string& name, int number) {
    Board().SetVar(name, New<PrimitiveVariable>(New<IntValue>(number)));
}

Meanwhile::Meanwhile(std::string name) : Meanwhile(std::move(name), New<PrimitiveVariable>(Const->True)) {}

Meanwhile::Meanwhile(std::string variableName, Ref<IBVariable> variable) : name(std::move(variableName)) {
    if (variable) Board().SetVar(name, variable);
}

Meanwhile::~Meanwhile() { Board().UnsetVar(name); }
}
