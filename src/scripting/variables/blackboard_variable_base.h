#pragma once
#include "scripting/behaviortree/blackboard.h"

// The kinds of the game's own variables. They go on where BehaviorTree::BType ends.
NAMED_ENUM(BComplexType, StringDictionary = 9, Tuple, Logic, Math, DateTime, Pos, Grid, InstanceID, SceneObject,
    WorldScene, Town, AvatarData, Character, NpcRef, NpcData, NpcManager, ItemRef, ItemObject, BuildingRef,
    InteriorData, Trigger, SpeakMessageEvent, Perception, Prop, GameConfig, Agent, AgentState, ActionButton)

// Base of the views through which scripts see the game. They read, and change nothing: a kind replaces GetProperty and
// CallMethod for what it knows, and leaves the rest to these.
class BlackboardVariableBase : public Obj, public BehaviorTree::IBVariable, public BehaviorTree::IBValue {
public:
    explicit BlackboardVariableBase(BComplexType type) : varType(type) {}
    const BComplexType varType;

    int GetTypeID() const final { return int(varType); }
    bool Equals(Ref<BehaviorTree::IBValue> value) final { return value == Ref<BehaviorTree::IBValue>(this); }
    std::string ToString() const final { return ::Name(varType) + "Variable"; }
    Ref<BehaviorTree::IBValue> ConvertTo(int typeID) final;
    Ref<BehaviorTree::IBVariable> GetReference() final { return Ref(this); }
    Ref<BehaviorTree::IBValue> SetValue(Ref<BehaviorTree::IBValue>) final { return BehaviorTree::Const->Null; }
    Ref<BehaviorTree::IBValue> SetProperty(std::string, Ref<BehaviorTree::IBValue>) final {
        return BehaviorTree::Const->Null;
    }

    Ref<BehaviorTree::IBValue> GetValue() override { return Ref(this); }
    Ref<BehaviorTree::IBValue> GetProperty(std::string) override { return BehaviorTree::Const->Null; }
    BehaviorTree::MethodResult CallMethod(Ref<BehaviorTree::Blackboard>, std::string method,
        Ref<BehaviorTree::IBValue>& returnVal, Parameters) override; // GetType: the name of the kind
};
