/*
 * Answers a script's question whether a place at a prop is unoccupied, and hands other methods to
 * the base class.
 */
#include "characters/dialogs/variables/prop_variable.h"
#include "world/action_points/trait_prop_action_point.h"

BehaviorTree::MethodResult PropVariable::CallMethod(Ref<BehaviorTree::Blackboard> blackboard, std::string method,
    Ref<BehaviorTree::IBValue>& returnVal, Parameters parameters) {
    using namespace BehaviorTree;
    if (method != "IsEmpty") return BlackboardVariableBase::CallMethod(blackboard, method, returnVal, parameters);
    // Set before the checks, so that a call with unfit parameters leaves null and not an earlier
    // value.
    returnVal = Const->Null;
    auto place = parameters.size() == 1 ? As<IntValue>(parameters[0]->ConvertTo(BType::Int)) : nullptr;
    if (!place) return MethodResult::InvalidParameter;
    returnVal = traitActionPoint->GetOccupant(place->Value) ? Const->False : Const->True;
    return MethodResult::OK;
}
