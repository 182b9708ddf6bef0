#pragma once
#include "scripting/behaviortree/blackboard.h"

namespace BehaviorTree {
enum class CompareOp { Greater, GreaterOrEqual, Less, LessOrEqual };
enum class OpResult { True, False, Exception };

// Compares and adds values of different types. Operands that are strings are expressions. If values can't be compared
// or added, nothing is thrown: the result is Exception, with a message that names the calling node.
namespace Operators {
OpResult AreEqual(Ref<Blackboard> blackboard, Ref<IBValue> v1, Ref<IBValue> v2, const std::string& nodeName,
    std::string& exceptionMessage);
OpResult AreEqual(Ref<Blackboard> blackboard, const std::string& value1, const std::string& value2,
    const std::string& nodeName, std::string& exceptionMessage);
OpResult CompareNumber(Ref<Blackboard> blackboard, const std::string& value1, const std::string& value2, CompareOp op,
    const std::string& nodeName, std::string& exceptionMessage);
// v1 + sign * v2
OpResult AddNumber(Ref<Blackboard> blackboard, Ref<IBValue> v1, Ref<IBValue> v2, int sign, Ref<IBValue>& addedValue,
    const std::string& nodeName, std::string& exceptionMessage);
// Adds a number to the variable or entry that `name` refers to, such as $coins or $purse[gold].
OpResult AddVarNumber(Ref<Blackboard> blackboard, const std::string& name, Ref<IBValue> value, int sign,
    const std::string& nodeName, std::string& exceptionMessage);
}
}
