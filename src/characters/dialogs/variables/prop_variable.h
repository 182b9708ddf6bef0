/*
 * Exposes a prop's places to behaviour tree scripts: each variable is built around one
 * TraitPropActionPoint, and a script's call arrives in CallMethod as a method name with
 * parameters.
 */
#pragma once
#include "scripting/variables/blackboard_variable_base.h"

class TraitPropActionPoint;

// The places of the prop whose event is being decided:   $Prop.IsEmpty(0)
class PropVariable final : public BlackboardVariableBase {
public:
    explicit PropVariable(Ptr<TraitPropActionPoint> places)
        : BlackboardVariableBase(BComplexType::Prop), traitActionPoint(places) {}
    BehaviorTree::MethodResult CallMethod(Ref<BehaviorTree::Blackboard> blackboard, std::string method,
        Ref<BehaviorTree::IBValue>& returnVal, Parameters parameters) override;

private:
    const Ptr<TraitPropActionPoint> traitActionPoint;
};
