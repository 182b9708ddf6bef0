#pragma once
#include "scripting/behaviortree/blackboard.h"

// The kinds of the game's own variables. They go on where BehaviorTree::BType ends.
NAMED_ENUM(BComplexType, StringDictionary = 9, Tuple, Logic, Math, DateTime, Pos, Grid, InstanceID, SceneObject,
    WorldScene, Town, AvatarData, Character, NpcRef, NpcData, NpcManager, ItemRef, ItemObject, BuildingRef,
    InteriorData, Trigger, SpeakMessageEvent, Perception, Prop, GameConfig, Agent, AgentState, ActionButton)

// The parameters of a method, as an adapter reads them. What doesn't fit ends the call with InvalidParameter.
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

// Base of the views through which scripts see the game. They read, and change nothing: a kind replaces GetProperty and
// Answer for what it knows, and leaves the rest to these.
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

protected:
    using Result = Ref<BehaviorTree::IBValue>;
    virtual Result Answer(const std::string& /*method*/, const MethodArguments&) { return nullptr; } // null: unknown

    static Result Null() { return BehaviorTree::Const->Null; }
    static Result Truth(bool value) { return value ? BehaviorTree::Const->True : BehaviorTree::Const->False; }
    static Result Int(int32_t value) { return New<BehaviorTree::IntValue>(value); }
    static Result Long(int64_t value) { return New<BehaviorTree::LongValue>(value); }
    static Result Float(float value) { return New<BehaviorTree::FloatValue>(value); }
    static Result Text(std::string value) { return New<BehaviorTree::StringValue>(std::move(value)); }
    // For what a player has typed. Texts are expanded again and searched for marks on their way to the screen, so the
    // signs that would begin something there become their wide twins.
    static Result TypedText(std::string_view typed);
};
