#pragma once
#include "foundation/kv_list.h"
#include "scripting/behaviortree/script_value.h"
#include <memory>
#include <optional>
#include <unordered_map>

namespace BehaviorTree {
class VariableExprParser;
struct TokenValue;

// Something with a name that scripts read and change: a value, a dictionary, or a part of the game.
struct IBVariable {
    std::string Name; // under which a blackboard has last stored it
    virtual ~IBVariable() = default;
    virtual Ref<IBValue> GetValue() = 0;
    virtual Ref<IBValue> GetProperty(std::string property) = 0; // the null value when there is none
    virtual Ref<IBValue> SetValue(Ref<IBValue> value) = 0;
    virtual Ref<IBValue> SetProperty(std::string property, Ref<IBValue> value) = 0;
    virtual MethodResult CallMethod(
        Ref<Blackboard> blackboard, std::string method, Ref<IBValue>& returnVal, IBValue::Parameters args) = 0;
};

class PrimitiveVariable final : public Obj, public IBVariable {
public:
    explicit PrimitiveVariable(Ref<IBValue> value); // none that stands for another variable
    Ref<IBValue> GetValue() override { return value; }
    Ref<IBValue> GetProperty(std::string) override { return Const->Null; }
    Ref<IBValue> SetValue(Ref<IBValue> v) override; // of a reference, the value behind it
    Ref<IBValue> SetProperty(std::string, Ref<IBValue>) override { return Const->Null; }
    MethodResult CallMethod(
        Ref<Blackboard> blackboard, std::string method, Ref<IBValue>& returnVal, IBValue::Parameters args) override;

private:
    Ref<IBValue> value;
};

// Values by name, in the order in which they came. Setting the null value removes an entry.
class DictionaryVariable final : public Obj, public IBVariable, public IBRefValue {
public:
    Ref<IBValue> GetValue() override { return Ref(this); }
    Ref<IBValue> GetProperty(std::string property) override; // "Count": how many there are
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

// The variables of one run of scripts: static ones, which the game puts there, and local ones, which the scripts set.
// A static variable hides a local one of its name.
//   blackboard->GetStringFromExpr("{$name} has {$coins} coins")
class Blackboard final : public Obj {
public:
    Blackboard();
    ~Blackboard() override;
    Ref<Blackboard> Clone() const; // the same variables under the same names; later changes of names stay apart
    void Clear(bool onlyLocals = false);
    void ClearLocals() {} // they stay: what one run of a talk has set, the next may read. Clear(true) drops them

    Ref<IBVariable> GetVar(const std::string& name) const;               // null when there is none
    Ref<IBVariable> SetStaticVar(std::string name, Ref<IBVariable> var); // none: removes the name
    Ref<IBVariable> SetVar(std::string name, Ref<IBVariable> var);
    void UnsetVar(const std::string& name);
    // Whoever holds the last property of a chain: of town.owner.level the owner.
    Ref<IBVariable> GetVariable(const std::string& name, const std::vector<std::string>& properties) const;

    // A text with references: $name, $name.property, $name[index], $name.Method(a, $b). {$name} keeps what follows apart.
    void Evaluate(std::string expr);
    Ref<IBValue> GetValueFromExpr(std::string expr, int typeID);
    Ref<IBValue> GetValueFromExpr(std::string expr);
    std::string GetStringFromExpr(std::string expr);
    using Parameter = std::optional<std::string>; // becomes $0, $1 ...; one that is left out keeps what was there
    std::string GetStringFromExpr(std::string expr, Parameter param1, Parameter param2 = {}, Parameter param3 = {},
        Parameter param4 = {}, Parameter param5 = {});
    std::optional<bool> GetBoolFromExpr(std::string expr);
    std::optional<int32_t> GetIntFromExpr(std::string expr);
    std::optional<int64_t> GetLongFromExpr(std::string expr);
    Ref<IBValue> GetReferenceFromExpr(std::string expr) { return GetValueFromExpr(std::move(expr), BType::Reference); }
    // One chain of properties and calls. Null after an error in the log.
    Ref<IBValue> GetValue(const std::string& name, const std::vector<TokenValue>& tokens);

private:
    using Variables = std::unordered_map<std::string, Ref<IBVariable>>;
    static Ref<IBVariable> Store(Variables& in, std::string name, Ref<IBVariable> var);
    template<class F> auto WithParsed(const std::string& expr, bool escapes, F read);

    Variables staticVars, localVars;
    std::unique_ptr<VariableExprParser> parser; // away while it is at work
};
}
