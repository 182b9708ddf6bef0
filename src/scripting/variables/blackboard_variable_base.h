#pragma once
#include "scripting/behaviortree/blackboard.h"

// The types of the game's own variables. They continue BehaviorTree::BType.
NAMED_ENUM(BComplexType, StringDictionary = 9, Tuple, Logic, Math, DateTime, Pos, Grid, InstanceID, SceneObject,
    WorldScene, Town, AvatarData, Character, NpcRef, NpcData, NpcManager, ItemRef, ItemObject, BuildingRef,
    InteriorData, Trigger, SpeakMessageEvent, Perception, Prop, GameConfig, Agent, AgentState, ActionButton)

// The parameters of a method that a script calls. If they don't match the method, the call ends with InvalidParameter.
class MethodArguments {
public:
    struct Unfit {};

    MethodArguments(Ref<BehaviorTree::Blackboard> blackboard, BehaviorTree::IBValue::Parameters values)
        : Blackboard(std::move(blackboard)), values(std::move(values)) {}
    const Ref<BehaviorTree::Blackboard> Blackboard;

    size_t Count() const { return values.size(); }
    const MethodArguments& Exactly(size_t count) const { return Between(count, count); }
    const MethodArguments& AtLeast(size_t count) const { return Between(count, SIZE_MAX); }
    const MethodArguments& Between(size_t fewest, size_t most) const;

    Ref<BehaviorTree::IBValue> operator[](size_t index) const;
    bool IsNull(size_t index) const { return (*this)[index]->GetTypeID() == BehaviorTree::BType::Null; }
    bool GetBool(size_t index) const;
    int32_t GetInt(size_t index) const;
    int64_t GetLong(size_t index) const;
    float GetFloat(size_t index) const;
    std::string GetText(size_t index) const { return (*this)[index]->ToString(); }
    template<class Adapter> Ref<Adapter> GetAdapter(size_t index) const {
        if (auto adapter = As<Adapter>((*this)[index]->GetReference())) return adapter;
        throw Unfit();
    }

private:
    const BehaviorTree::IBValue::Parameters values;
};

// Base class of the variables that let scripts read the game, but not change it. Derived classes override GetProperty
// and Answer for the properties and methods that they have. This class handles everything else.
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
        Ref<BehaviorTree::IBValue>& returnVal, Parameters) override; // GetType returns the type's name

protected:
    using Result = Ref<BehaviorTree::IBValue>;
    virtual Result Answer(const std::string& /*method*/, const MethodArguments&) { return nullptr; } // null: unknown

    static Result Null() { return BehaviorTree::Const->Null; }
    static Result Truth(bool value) { return value ? BehaviorTree::Const->True : BehaviorTree::Const->False; }
    static Result Int(int32_t value) { return New<BehaviorTree::IntValue>(value); }
    static Result Long(int64_t value) { return New<BehaviorTree::LongValue>(value); }
    static Result Float(float value) { return New<BehaviorTree::FloatValue>(value); }
    static Result Text(std::string value) { return New<BehaviorTree::StringValue>(std::move(value)); }
    // Use this for text typed by a player. Before texts are shown, they are expanded again and searched for marks, so
    // this replaces characters that have a meaning there with their full-width versions.
    static Result EscapePlayerText(std::string_view typed);
};
