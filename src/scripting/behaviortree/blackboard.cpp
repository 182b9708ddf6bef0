/*
 * Stores the named variables of scripts and resolves expressions against them. Expressions go
 * through WithParsed, which lends out the parser and gives it this blackboard for its references.
 * GetValue follows the properties, indexes and calls after a name, using the methods of the
 * variables. Parameters such as $0 are ordinary local variables, so they remain set after the call
 * that passed them.
 */
#include "scripting/behaviortree/blackboard.h"
#include "engine/object/guard.h"
#include "foundation/collections.h"
#include "foundation/log/debug.h"
#include "scripting/behaviortree/variable_expr_parser.h"
#include <algorithm>
#include <array>
#include <stdexcept>

namespace BehaviorTree {
static std::string KindOf(IBValue& value) { // for the log: the class whose method is called
    auto holder = value.GetReference();
    // `holder` keeps the variable alive while the raw pointer is used. IBVariable has virtual
    // functions, so typeid gives the actual class.
    const IBVariable* variable = holder.get();
    return detail::Demangled(variable ? typeid(*variable) : typeid(value));
}

PrimitiveVariable::PrimitiveVariable(Ref<IBValue> v) : value(std::move(v)) {
    // Tests the member, because `v` has already been moved from. Unlike SetValue, the constructor
    // does not unwrap a reference but refuses it.
    if (As<IBRefValue>(value)) throw std::invalid_argument("PrimitiveVariable only hold value type.");
}

Ref<IBValue> PrimitiveVariable::SetValue(Ref<IBValue> v) {
    // If $b holds 5 and $a is set to a reference to $b, $a stores the 5 and does not follow when
    // $b is set to another value. A dictionary is not a ReferenceValue, so it is stored itself and
    // stays shared.
    auto behind = As<ReferenceValue>(v) ? v->GetReference() : nullptr;
    // Stores no references, because comparing a variable that refers to itself would never end.
    value = behind ? behind->GetValue() : v;
    return v;
}

MethodResult PrimitiveVariable::CallMethod(
    Ref<Blackboard> blackboard, std::string method, Ref<IBValue>& returnVal, IBValue::Parameters args) {
    // The methods belong to the stored value, not to the variable, so the available ones change
    // with the type it holds.
    if (value) return value->CallMethod(blackboard, method, returnVal, args);
    returnVal = Const->Null;
    return MethodResult::MethodNotFound;
}

Ref<IBValue> DictionaryVariable::GetProperty(std::string property) {
    // Answered before the entries are searched, so it hides an entry named Count.
    if (property == "Count") return New<IntValue>(values.Count());
    auto value = values.GetOrNull(property);
    return value ? value : Const->Null;
}

Ref<IBValue> DictionaryVariable::SetProperty(std::string property, Ref<IBValue> value) {
    // Because null never gets into `values`, Find can call Equals on its entries without a check.
    if (!value || value->GetTypeID() == BType::Null)
        values.Remove(property);
    else
        values.Set(property, value);
    return value;
}

Ref<IBValue> DictionaryVariable::ConvertTo(int typeID) {
    return typeID == BType::Reference || typeID == BType::Dictionary ? Ref<IBValue>(this) : Const->Null;
}

MethodResult DictionaryVariable::CallMethod(
    Ref<Blackboard>, std::string method, Ref<IBValue>& returnVal, Parameters parameters) {
    // Set first, so that a failed call, or a Find without a match, leaves the null value in
    // `returnVal`.
    returnVal = Const->Null;
    if (method == "GetType") {
        returnVal = New<StringValue>("Dictionary");
        return MethodResult::OK;
    }
    if (method == "RandomSelect") {
        // Selects a key, not a value. An empty dictionary has no index to choose from, so it is
        // refused first.
        if (values.Count() == 0) return MethodResult::InvalidParameter;
        returnVal = New<StringValue>(values[Random::Range(0, values.Count())].first);
        return MethodResult::OK;
    }
    // Unknown names are sorted out before the parameters are counted, so the result distinguishes
    // a wrong name from a wrong call. The remaining methods take exactly one parameter.
    if (method != "ContainsKey" && method != "Remove" && method != "Find") return MethodResult::MethodNotFound;
    if (parameters.size() != 1) return MethodResult::InvalidParameter;
    if (method == "Find") {
        // The first match in insertion order wins: with a=1, b=2 and c=2, finding 2 gives b.
        for (auto [key, value] : values)
            if (value->Equals(parameters[0])) {
                returnVal = New<StringValue>(key);
                break;
            }
        return MethodResult::OK;
    }
    auto key = parameters[0]->ToString();
    bool found = method == "Remove" ? values.Remove(key) : values.FindIndex(key) >= 0;
    returnVal = found ? Const->True : Const->False;
    return MethodResult::OK;
}

// The constructor and destructor are defined here because the header only declares
// VariableExprParser, and unique_ptr needs the complete type to delete it.
Blackboard::Blackboard() = default;

Blackboard::~Blackboard() = default;

// Setting a value inside a shared variable shows in both blackboards. The parser is not copied;
// the clone creates its own when it first needs one.
Ref<Blackboard> Blackboard::Clone() const {
    auto copy = New<Blackboard>();
    copy->staticVars = staticVars;
    copy->localVars = localVars;
    return copy;
}

void Blackboard::Clear(bool onlyLocals) {
    if (!onlyLocals) staticVars.clear();
    localVars.clear();
}

Ref<IBVariable> Blackboard::GetVar(const std::string& name) const {
    auto var = At(staticVars, name);
    return var ? var : At(localVars, name);
}

// Null erases the name instead of being stored, so GetVar can take null as not found and go on to
// the local variables.
Ref<IBVariable> Blackboard::Store(Variables& in, std::string name, Ref<IBVariable> var) {
    if (var) {
        var->Name = name;
        in[name] = var;
    } else
        in.erase(name);
    return var;
}

Ref<IBVariable> Blackboard::SetStaticVar(std::string name, Ref<IBVariable> var) { return Store(staticVars, name, var); }

Ref<IBVariable> Blackboard::SetVar(std::string name, Ref<IBVariable> var) { return Store(localVars, name, var); }

// Erases from both maps; otherwise, removing a static variable would reveal the local one that it
// hid.
void Blackboard::UnsetVar(const std::string& name) {
    staticVars.erase(name);
    localVars.erase(name);
}

Ref<IBVariable> Blackboard::GetVariable(const std::string& name, const std::vector<std::string>& properties) const {
    auto current = GetVar(name), holder = current;
    for (auto& property : properties) {
        if (!current) return nullptr;
        holder = current;
        auto value = current->GetProperty(property);
        // Moves on only if the property refers to another variable. For town.owner.level,
        // `current` goes from town to the owner and stays there, because level is a plain value;
        // `holder` is then the owner.
        if (auto next = value ? value->GetReference() : nullptr) current = next;
    }
    return holder;
}

// Resolving can call methods that evaluate further expressions on this blackboard, so the parser
// is taken out of the member first. If something throws, the parser is destroyed with the local
// variable and the next call creates a new one.
template<class F> auto Blackboard::WithParsed(const std::string& expr, bool escapes, F read) {
    auto working = std::move(parser); // a nested call then creates its own parser
    if (!working) working = std::make_unique<VariableExprParser>();
    working->Parse(expr, escapes);
    working->ResolveVariableRef(Ref(this));
    // Must come before the move below, which leaves `working` empty.
    auto result = read(*working);
    parser = std::move(working);
    return result;
}

void Blackboard::Evaluate(std::string expr) {
    // Only the side effects of the expression matter. The 0 is there because WithParsed stores and
    // returns a result, which cannot be void.
    WithParsed(expr, true, [](auto&) { return 0; });
}

Ref<IBValue> Blackboard::GetValueFromExpr(std::string expr, int typeID) {
    return WithParsed(expr, false, [=](auto& p) { return p.GetResolvedValue(typeID); });
}

Ref<IBValue> Blackboard::GetValueFromExpr(std::string expr) {
    return WithParsed(expr, false, [](auto& p) { return p.GetResolvedValue(); });
}

std::string Blackboard::GetStringFromExpr(std::string expr) {
    if (expr.empty()) return "";
    return WithParsed(expr, true, [](auto& p) { return p.GetResolvedValue(BType::String)->ToString(); });
}

std::string Blackboard::GetStringFromExpr(
    std::string expr, Parameter param1, Parameter param2, Parameter param3, Parameter param4, Parameter param5) {
    // Parameters are expressions too and are evaluated in order, so a later one can use an earlier
    // one: after "3", the parameter "{$0}!" becomes "3!". `expr` is evaluated last, when all of
    // them are set.
    ForEach(std::array{param1, param2, param3, param4, param5}, [&](const Parameter& p, int index) {
        if (p) SetVar(std::to_string(index), New<PrimitiveVariable>(New<StringValue>(GetStringFromExpr(*p))));
    });
    return GetStringFromExpr(expr);
}

std::optional<bool> Blackboard::GetBoolFromExpr(std::string expr) {
    // The cast separates a real false from a result that is no BoolValue, which gives nullopt. The
    // int and long versions work the same way.
    auto v = As<BoolValue>(GetValueFromExpr(expr, BType::Bool));
    return v ? std::optional(v->Value) : std::nullopt;
}

std::optional<int32_t> Blackboard::GetIntFromExpr(std::string expr) {
    auto v = As<IntValue>(GetValueFromExpr(expr, BType::Int));
    return v ? std::optional(v->Value) : std::nullopt;
}

std::optional<int64_t> Blackboard::GetLongFromExpr(std::string expr) {
    auto v = As<LongValue>(GetValueFromExpr(expr, BType::Long));
    return v ? std::optional(v->Value) : std::nullopt;
}

Ref<IBValue> Blackboard::GetValue(const std::string& name, const std::vector<TokenValue>& tokens) {
    constexpr size_t maxParameters = 7;
    auto fail = [&](const std::string& what) {
        Debug::LogError(Debug::Quests, what);
        return Const->Null;
    };
    auto var = GetVar(name);
    if (!var) {
        // Reading a missing variable quietly gives the null value. Only a method called directly
        // on the missing name is an error.
        if (tokens.empty() || tokens[0].type != Token::Method) return Const->Null;
        return fail("Variable not exists: Name=" + name + " NextToken=" + tokens[0].value->ToString());
    }
    // True if no property, index or method follows the name.
    bool isPlain = std::ranges::all_of(tokens, [](auto& t) { return t.type == Token::Param; });
    Ref<IBValue> itself = As<IBRefValue>(var);
    // A plain name gives the stored value. A chain needs a start whose GetReference leads to the
    // variable: a variable that is itself a reference value, such as a dictionary, or else a new
    // ReferenceValue around it.
    auto current = isPlain ? var->GetValue() : itself ? itself : New<ReferenceValue>(var);
    for (size_t i = 0; i < tokens.size() && current; ++i) {
        auto& t = tokens[i];
        if (t.type == Token::Index || t.type == Token::Property) {
            auto holder = current->GetReference();
            current = holder ? holder->GetProperty(t.value->ToString()) : nullptr;
        } else if (t.type == Token::Method) {
            // The parameters follow their method as separate tokens. For $name.Method(a, $b), the
            // inner loop moves `i` from 0 to 2, and the outer loop goes on with the token after
            // them.
            IBValue::Parameters parameters;
            while (i + 1 < tokens.size() && tokens[i + 1].type == Token::Param) parameters.push_back(tokens[++i].value);
            auto call = "Name=" + name + " VarType=" + KindOf(*current) + " Method=" + t.value->ToString();
            if (parameters.size() > maxParameters) return fail("Too many parameter: " + call);
            Ref<IBValue> returned;
            auto result = current->CallMethod(Ref(this), t.value->ToString(), returned, parameters);
            if (result != MethodResult::OK) return fail("Method call failed: " + call + " Result=" + Name(result));
            current = returned;
        }
    }
    // A null pointer means that a step had nothing to work on, such as a property of a plain
    // number. The null value is a valid result and is not logged.
    if (!current) Debug::LogError(Debug::Quests, "Invalid operation: Name=" + name);
    return current;
}
}
