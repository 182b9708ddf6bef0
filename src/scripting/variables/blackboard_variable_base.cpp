#include "scripting/variables/blackboard_variable_base.h"

Ref<BehaviorTree::IBValue> BlackboardVariableBase::ConvertTo(int typeID) {
    using namespace BehaviorTree;
    return typeID == BType::Reference ? Ref<IBValue>(this) : Const->Null;
}

BehaviorTree::MethodResult BlackboardVariableBase::CallMethod(
    Ref<BehaviorTree::Blackboard>, std::string method, Ref<BehaviorTree::IBValue>& returnVal, Parameters) {
    using namespace BehaviorTree;
    bool known = method == "GetType";
    returnVal = known ? New<StringValue>(::Name(varType)) : Const->Null;
    return known ? MethodResult::OK : MethodResult::MethodNotFound;
}
