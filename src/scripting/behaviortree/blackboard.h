#pragma once
#include "foundation/kv_list.h"
#include "scripting/behaviortree/script_value.h"
#include <memory>
#include <optional>
#include <unordered_map>

namespace BehaviorTree {
class VariableExprParser;
struct TokenValue;

// A named variable that scripts can use: a value, a dictionary, or a part of the game.
struct IBVariable {
    std::string Name; // the name that a blackboard last stored it under
    virtual ~IBVariable() = default;
    virtual Ref<IBValue> GetValue() = 0;
    virtual Ref<IBValue> GetProperty(std::string property) = 0; // the null value if there is no such property
    virtual Ref<IBValue> SetValue(Ref<IBValue> value) = 0;
    virtual Ref<IBValue> SetProperty(std::string property, Ref<IBValue> value) = 0;
    virtual MethodResult CallMethod(
        Ref<Blackboard> blackboard, std::string method, Ref<IBValue>& returnVal, IBValue::Parameters args) = 0;
};

class PrimitiveVariable final : public Obj, public IBVariable {
public:
    explicit PrimitiveVariable(Ref<IBValue> value); // throws if `value` refers to a variable
    Ref<IBValue> GetValue() override { return value; }
    Ref<IBValue> GetProperty(std::string) override { return Const->Null; }
    Ref<IBValue> SetValue(Ref<IBValue> v) override; // if `v` is a reference, stores its variable's value
    Ref<IBValue> SetProperty(std::string, Ref<IBValue>) override { return Const->Null; }
    MethodResult CallMethod(
        Ref<Blackboard> blackboard, std::string method, Ref<IBValue>& returnVal, IBValue::Parameters args) override;

private:
    Ref<IBValue> value;
};

// Values keyed by name, in insertion order. Setting the null value removes an entry.
class DictionaryVariable final : public Obj, public IBVariable, public IBRefValue {
public:
    Ref<IBValue> GetValue() override { return Ref(this); }
    Ref<IBValue> GetProperty(std::string property) override; // "Count": the number of entries
    Ref<IBValue> SetValue(Ref<IBValue>) override { return Const->Null; }
    Ref<IBValue> SetProperty(std::string property, Ref<IBValue> value) override;
    MethodResult CallMethod(
        Ref<Blackboard>, std::string method, Ref<IBValue>& returnVal, Parameters parameters) override;

    int GetTypeID() const override { return BType::Dictionary; }
    bool Equals(Ref<IBValue> other) override { return other == Ref<IBValue>(this); }
    std::string ToString() const override { return "BehaviorTree.DictionaryVariable"; }
    Ref<IBValue> ConvertTo(int typeID) override;
    Ref<IBVariable> GetReference() override { return Ref(this); }

private:
    KVList<std::string, Ref<IBValue>> values;
};

// The variables of scripts and texts. Static variables come from the game or from scripts. Local ones describe the
// current event, such as $Event, or are parameters, such as $0. A static variable hides a local one of the same name.
//   blackboard->GetStringFromExpr("{$name} has {$coins} coins")
class Blackboard final : public Obj {
public:
    Blackboard();
    ~Blackboard() override;
    Ref<Blackboard> Clone() const; // shares the variables; setting or removing a name later affects only one of the two
    void Clear(bool onlyLocals = false);
    // Does nothing, so that the next run of a dialogue can read the variables of this run. Clear(true) removes them.
    void ClearLocals() {}

    Ref<IBVariable> GetVar(const std::string& name) const;               // null: not found
    Ref<IBVariable> SetStaticVar(std::string name, Ref<IBVariable> var); // null: removes the name
    Ref<IBVariable> SetVar(std::string name, Ref<IBVariable> var);
    void UnsetVar(const std::string& name);
    // Returns the variable that has the last property of a chain: for town.owner.level, the owner.
    Ref<IBVariable> GetVariable(const std::string& name, const std::vector<std::string>& properties) const;

    // Expressions are strings with references, such as $name, $name.property, $name[index] or $name.Method(a, $b).
    // Braces, as in {$name}, separate a reference from the text after it.
    void Evaluate(std::string expr);
    Ref<IBValue> GetValueFromExpr(std::string expr, int typeID);
    Ref<IBValue> GetValueFromExpr(std::string expr);
    std::string GetStringFromExpr(std::string expr);
    using Parameter = std::optional<std::string>; // becomes $0, $1 and so on; nullopt keeps the old value
    std::string GetStringFromExpr(std::string expr, Parameter param1, Parameter param2 = {}, Parameter param3 = {},
        Parameter param4 = {}, Parameter param5 = {});
    std::optional<bool> GetBoolFromExpr(std::string expr);
    std::optional<int32_t> GetIntFromExpr(std::string expr);
    std::optional<int64_t> GetLongFromExpr(std::string expr);
    Ref<IBValue> GetReferenceFromExpr(std::string expr) { return GetValueFromExpr(std::move(expr), BType::Reference); }
    // Resolves a chain of properties and calls. After an error, which is logged, returns null or the null value.
    Ref<IBValue> GetValue(const std::string& name, const std::vector<TokenValue>& tokens);

private:
    using Variables = std::unordered_map<std::string, Ref<IBVariable>>;
    static Ref<IBVariable> Store(Variables& in, std::string name, Ref<IBVariable> var);
    template<class F> auto WithParsed(const std::string& expr, bool escapes, F read);

    Variables staticVars, localVars;
    std::unique_ptr<VariableExprParser> parser; // null while it is in use
};
}
