// The values that scripts use: small, immutable, and of a few types that can be converted into each other.
#pragma once
#include "engine/object/enum_type.h"
#include "engine/object/per_game.h"
#include <string>
#include <vector>

namespace BehaviorTree {
class Blackboard;
struct IBVariable;

namespace BType {
// The types of values. BComplexType continues their numbers.
enum : int { Null, Bool, Int, Long, Float, String, Reference, Dictionary, Complex };
}
NAMED_ENUM(MethodResult, OK, MethodNotFound, InvalidParameter)

struct IBValue {
    using Parameters = std::vector<Ref<IBValue>>;
    virtual ~IBValue() = default;
    virtual int GetTypeID() const = 0;
    virtual bool Equals(Ref<IBValue> value) = 0; // may differ from value->Equals(this)
    virtual std::string ToString() const = 0;
    virtual Ref<IBValue> ConvertTo(int typeID) = 0; // null or the null value if that isn't possible
    virtual Ref<IBVariable> GetReference() = 0;     // the variable that the value stands for, or null
    virtual MethodResult CallMethod(
        Ref<Blackboard> blackboard, std::string method, Ref<IBValue>& returnVal, Parameters parameters) = 0;
};

// A value that refers to a variable. Expressions can use the variable's properties and methods.
struct IBRefValue : IBValue {};

template<class T, int typeID> class PlainValue : public Obj, public IBValue {
public:
    explicit PlainValue(T value) : Value(std::move(value)) {}
    const T Value;

    int GetTypeID() const final { return typeID; }
    bool Equals(Ref<IBValue> value) final;
    std::string ToString() const final;
    Ref<IBValue> ConvertTo(int type) final;
    Ref<IBVariable> GetReference() final { return nullptr; }
    MethodResult CallMethod(Ref<Blackboard>, std::string method, Ref<IBValue>& returnVal, Parameters) final;
};

// Parse returns null if the text isn't a value of the type.
struct BoolValue final : PlainValue<bool, BType::Bool> {
    using PlainValue::PlainValue;
    static Ref<IBValue> Parse(std::string_view text);
};
struct IntValue final : PlainValue<int32_t, BType::Int> {
    using PlainValue::PlainValue;
    static Ref<IBValue> Parse(std::string_view text);
};
struct LongValue final : PlainValue<int64_t, BType::Long> {
    using PlainValue::PlainValue;
    static Ref<IBValue> Parse(std::string_view text);
};
struct FloatValue final : PlainValue<float, BType::Float> {
    using PlainValue::PlainValue;
    static Ref<IBValue> Parse(std::string_view text);
};
struct StringValue : PlainValue<std::string, BType::String> {
    using PlainValue::PlainValue;
};
struct TextValue final : StringValue { // the plain text between an expression's references
    using StringValue::StringValue;
};

class NullValue final : public Obj, public IBValue {
public:
    int GetTypeID() const override { return BType::Null; }
    bool Equals(Ref<IBValue> value) override { return value->GetTypeID() == BType::Null; }
    std::string ToString() const override { return "Null"; }
    Ref<IBValue> ConvertTo(int) override { return Ref(this); }
    Ref<IBVariable> GetReference() override { return nullptr; }
    MethodResult CallMethod(Ref<Blackboard>, std::string method, Ref<IBValue>& returnVal, Parameters) override;
};

class ReferenceValue final : public Obj, public IBRefValue {
public:
    explicit ReferenceValue(Ref<IBVariable> variable) : val(std::move(variable)) {}
    int GetTypeID() const override { return BType::Reference; }
    bool Equals(Ref<IBValue> value) override; // compares the variables' values
    std::string ToString() const override { return "Ref"; }
    Ref<IBValue> ConvertTo(int typeID) override;
    Ref<IBVariable> GetReference() override { return val; }
    MethodResult CallMethod(
        Ref<Blackboard> blackboard, std::string method, Ref<IBValue>& returnVal, Parameters parameters) override;

private:
    const Ref<IBVariable> val;
};

struct Constants final : Obj {
    const Ref<IBValue> Null = New<NullValue>(), True = New<BoolValue>(true), False = New<BoolValue>(false),
                       EmptyString = New<StringValue>(""), Zero = New<IntValue>(0);
};
inline PerGame<Constants> Const;
}
