#pragma once
#include "scripting/behaviortree/blackboard.h"

namespace BehaviorTree {
enum class CompareOp { Greater, GreaterOrEqual, Less, LessOrEqual };
enum class OpResult { True, False, Exception };

// Comparisons and sums of values of mixed kinds. Operands given as texts are expressions. What can't be done is no error
// but an answer: Exception, with a message that names the node that asked.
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
// Adds to what `name` stands for: $coins, $purse[gold]
OpResult AddVarNumber(Ref<Blackboard> blackboard, const std::string& name, Ref<IBValue> value, int sign,
    const std::string& nodeName, std::string& exceptionMessage);
}
}
