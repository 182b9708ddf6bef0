#include "scripting/behaviortree/operators.h"
#include "foundation/text/format.h"
#include "scripting/behaviortree/variable_expr_parser.h"

namespace BehaviorTree {
namespace {
template<class... A> OpResult Fail(std::string& message, std::string_view format, const A&... args) {
    message = Format(format, args...);
    return OpResult::Exception;
}

bool IsNull(const Ref<IBValue>& v) { return v->GetTypeID() == BType::Null; }

bool IsNumber(const Ref<IBValue>& v) { return v && v->GetTypeID() >= BType::Int && v->GetTypeID() <= BType::Float; }

Ref<IBValue> Converted(const Ref<IBValue>& v, int typeID) {
    auto c = v->ConvertTo(typeID);
    return c ? c : Const->Null;
}

Ref<IBValue> Operand(const Ref<Blackboard>& blackboard, const std::string& text) { // null: the text is empty
    VariableExprParser parser;
    parser.Parse(text, false);
    parser.ResolveVariableRef(blackboard);
    return parser.GetResolvedValues().empty() ? nullptr : parser.GetResolvedValue(BType::String);
}

bool ReadOperands(const Ref<Blackboard>& blackboard, const std::string& value1, const std::string& value2,
    Ref<IBValue>& v1, Ref<IBValue>& v2, const std::string& nodeName, std::string& message) {
    v1 = Operand(blackboard, value1);
    if (v1) v2 = Operand(blackboard, value2);
    if (v1 && v2) return true;
    Fail(message, v1 ? "Empty Value2 parameter. (@{0}): {1}" : "Empty Value1 parameter. (@{0}): {1}", nodeName,
        v1 ? value2 : value1);
    return false;
}

// Converts both values to the type of the first number among them, or to Long if neither is a number.
void ConvertToSameType(Ref<IBValue>& v1, Ref<IBValue>& v2) {
    if (IsNumber(v1))
        v2 = Converted(v2, v1->GetTypeID());
    else if (IsNumber(v2))
        v1 = Converted(v1, v2->GetTypeID());
    else {
        v1 = Converted(v1, BType::Long);
        v2 = Converted(v2, BType::Long);
    }
}

// Calls f with the two numbers, which must have the same type.
template<class F> auto WithNumbers(const Ref<IBValue>& v1, const Ref<IBValue>& v2, F f) {
    if (v1->GetTypeID() == BType::Int) return f(As<IntValue>(v1)->Value, As<IntValue>(v2)->Value);
    if (v1->GetTypeID() == BType::Long) return f(As<LongValue>(v1)->Value, As<LongValue>(v2)->Value);
    return f(As<FloatValue>(v1)->Value, As<FloatValue>(v2)->Value);
}

Ref<IBValue> Added(const Ref<IBValue>& v1, const Ref<IBValue>& v2, int sign) {
    return WithNumbers(v1, v2, [sign](auto a, auto b) -> Ref<IBValue> {
        using T = decltype(a);
        if constexpr (std::is_same_v<T, float>)
            return New<FloatValue>(a + float(sign) * b);
        else { // sums that don't fit wrap around
            using Bits = std::make_unsigned_t<T>;
            T sum = T(Bits(a) + Bits(sign) * Bits(b));
            if constexpr (std::is_same_v<T, int32_t>)
                return New<IntValue>(sum);
            else
                return New<LongValue>(sum);
        }
    });
}
}

namespace Operators {
OpResult AreEqual(
    Ref<Blackboard>, Ref<IBValue> v1, Ref<IBValue> v2, const std::string& nodeName, std::string& exceptionMessage) {
    if (!IsNull(v1) && !IsNull(v2)) {
        if (v1->GetTypeID() != BType::String)
            v2 = Converted(v2, v1->GetTypeID());
        else if (v2->GetTypeID() != BType::String)
            v1 = Converted(v1, v2->GetTypeID());
    }
    if (!IsNull(v1) && !IsNull(v2)) return v1->Equals(v2) ? OpResult::True : OpResult::False;
    return Fail(exceptionMessage, "Both values are not compatible. (@{0}): {1}({2}), {3}({4})", nodeName,
        v1->ToString(), v1->GetTypeID(), v2->ToString(), v2->GetTypeID());
}

OpResult AreEqual(Ref<Blackboard> blackboard, const std::string& value1, const std::string& value2,
    const std::string& nodeName, std::string& exceptionMessage) {
    Ref<IBValue> v1, v2;
    if (!ReadOperands(blackboard, value1, value2, v1, v2, nodeName, exceptionMessage)) return OpResult::Exception;
    return AreEqual(blackboard, v1, v2, nodeName, exceptionMessage);
}

OpResult CompareNumber(Ref<Blackboard> blackboard, const std::string& value1, const std::string& value2, CompareOp op,
    const std::string& nodeName, std::string& exceptionMessage) {
    Ref<IBValue> v1, v2;
    if (!ReadOperands(blackboard, value1, value2, v1, v2, nodeName, exceptionMessage)) return OpResult::Exception;
    ConvertToSameType(v1, v2);
    if (IsNull(v1) || IsNull(v2))
        return Fail(exceptionMessage, "Both values are not compatible. (@{4}): {0}({1}), {2}({3})", value1,
            v1->GetTypeID(), value2, v2->GetTypeID(), nodeName);
    if (!IsNumber(v1)) return OpResult::False;
    bool holds = WithNumbers(v1, v2, [op](auto a, auto b) {
        switch (op) {
        case CompareOp::Greater: return a > b;
        case CompareOp::GreaterOrEqual: return a >= b;
        case CompareOp::Less: return a < b;
        case CompareOp::LessOrEqual: return a <= b;
        }
        return false;
    });
    return holds ? OpResult::True : OpResult::False;
}

OpResult AddNumber(Ref<Blackboard>, Ref<IBValue> v1, Ref<IBValue> v2, int sign, Ref<IBValue>& addedValue,
    const std::string& nodeName, std::string& exceptionMessage) {
    addedValue = Const->Null;
    ConvertToSameType(v1, v2);
    if (IsNull(v1) || IsNull(v2))
        return Fail(exceptionMessage, "Both values are not compatible. (@{4}): {0}({1}), {2}({3})", v1->ToString(),
            v1->GetTypeID(), v2->ToString(), v2->GetTypeID(), nodeName);
    if (!IsNumber(v1)) return OpResult::False;
    addedValue = Added(v1, v2, sign);
    return OpResult::True;
}

OpResult AddVarNumber(Ref<Blackboard> blackboard, const std::string& name, Ref<IBValue> value, int sign,
    const std::string& nodeName, std::string& exceptionMessage) {
    VariableExprParser parser;
    parser.Parse(name, false);
    parser.ResolveVariableRef(blackboard);
    std::string varName;
    std::vector<std::string> keys;
    if (!parser.GetResolvedVariableTokens(varName, keys))
        return Fail(exceptionMessage, "Requires a variable expr (@{0}): VarName={1}", nodeName, varName);
    auto var = blackboard->GetVariable(varName, keys);
    if (!var) return Fail(exceptionMessage, "Variable expr is not valid (@{0}): VarName={1}", nodeName, varName);
    auto current = keys.empty() ? var->GetValue() : var->GetProperty(keys.back());
    if (!IsNumber(current))
        return Fail(exceptionMessage, "Variable expr must be numeric type (@{0}): VarName={1}", nodeName, varName);
    auto addend = Converted(value, current->GetTypeID());
    if (IsNull(addend))
        return Fail(exceptionMessage, "Cannot cast operand2 to operand1 type (@{0}): Name={1} Value={2}", nodeName,
            name, value->ToString());
    auto sum = Added(current, addend, sign);
    keys.empty() ? var->SetValue(sum) : var->SetProperty(keys.back(), sum);
    return OpResult::True;
}
}
}
