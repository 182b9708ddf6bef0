#include "scripting/behaviortree/script_value.h"
#include "engine/object/parse.h"
#include "scripting/behaviortree/blackboard.h"
#include <cmath>
#include <cstdio>
#include <limits>

namespace BehaviorTree {
namespace {
const char* const typeNames[] = {"Null", "Bool", "Int", "Long", "Float", "String"};

MethodResult AnswerGetType(int typeID, const std::string& method, Ref<IBValue>& returnVal) {
    bool known = method == "GetType";
    returnVal = known ? Ref<IBValue>(New<StringValue>(typeNames[typeID])) : Const->Null;
    return known ? MethodResult::OK : MethodResult::MethodNotFound;
}

std::string Text(const std::string& s) { return s; }

std::string Text(bool b) { return b ? "True" : "False"; }

std::string Text(int64_t n) { return std::to_string(n); }

std::string Text(int32_t n) { return std::to_string(n); }

std::string Text(float f) {
    char text[32];
    return {text, size_t(std::snprintf(text, sizeof text, "%.7G", double(f)))};
}

template<class A, class B> bool Same(const A& a, const B& b) {
    if constexpr (std::is_same_v<A, std::string> || std::is_same_v<B, std::string>)
        return Text(a) == Text(b);
    else if constexpr (std::is_same_v<A, bool> || std::is_same_v<B, bool>)
        return bool(a) == bool(b);
    else if constexpr (std::is_same_v<A, float> || std::is_same_v<B, float>)
        return float(a) == float(b);
    else
        return int64_t(a) == int64_t(b);
}

template<class To, class From> To Cut(From n) { // drops a fraction, or an integer's high bits
    if constexpr (std::is_same_v<From, float> && std::is_integral_v<To>) {
        using Limits = std::numeric_limits<To>;
        if (std::isnan(n)) return 0;
        if (n >= float(Limits::max())) return Limits::max();
        if (n <= float(Limits::min())) return Limits::min();
    }
    return To(n);
}

template<class Value> Ref<IBValue> Parsed(std::string_view text) {
    std::remove_const_t<decltype(Value::Value)> v{};
    return Parse(text, v) ? Ref<IBValue>(New<Value>(v)) : nullptr;
}
}

Ref<IBValue> BoolValue::Parse(std::string_view text) {
    bool truth = false;
    if (!::Parse(text, truth)) return nullptr;
    return truth ? Const->True : Const->False;
}

Ref<IBValue> IntValue::Parse(std::string_view text) { return Parsed<IntValue>(text); }

Ref<IBValue> LongValue::Parse(std::string_view text) { return Parsed<LongValue>(text); }

Ref<IBValue> FloatValue::Parse(std::string_view text) {
    std::string plain(text);
    std::erase(plain, ','); // thousands separators
    return Parsed<FloatValue>(plain);
}

template<class T, int typeID> std::string PlainValue<T, typeID>::ToString() const { return Text(Value); }

template<class T, int typeID> bool PlainValue<T, typeID>::Equals(Ref<IBValue> other) {
    auto* v = other.get();
    switch (other->GetTypeID()) {
    case BType::Bool: return Same(Value, static_cast<BoolValue*>(v)->Value);
    case BType::Int: return Same(Value, static_cast<IntValue*>(v)->Value);
    case BType::Long: return Same(Value, static_cast<LongValue*>(v)->Value);
    case BType::Float: return Same(Value, static_cast<FloatValue*>(v)->Value);
    case BType::String: return Same(Value, static_cast<StringValue*>(v)->Value);
    }
    auto converted = other->ConvertTo(typeID);
    return converted && converted->GetTypeID() == typeID && Equals(converted);
}

template<class T, int typeID> Ref<IBValue> PlainValue<T, typeID>::ConvertTo(int type) {
    if (type == typeID) return Ref(this);
    if constexpr (typeID == BType::String) {
        switch (type) {
        case BType::Bool: return BoolValue::Parse(Value);
        case BType::Int: return IntValue::Parse(Value);
        case BType::Long: return LongValue::Parse(Value);
        case BType::Float: return FloatValue::Parse(Value);
        }
        return nullptr;
    } else {
        switch (type) {
        case BType::Bool: return Value != 0 ? Const->True : Const->False;
        case BType::Int: return New<IntValue>(Cut<int32_t>(Value));
        case BType::Long: return New<LongValue>(Cut<int64_t>(Value));
        case BType::Float: return New<FloatValue>(float(Value));
        case BType::String: return New<StringValue>(ToString());
        }
        return typeID == BType::Bool ? Const->Null : nullptr;
    }
}

template<class T, int typeID>
MethodResult PlainValue<T, typeID>::CallMethod(
    Ref<Blackboard>, std::string method, Ref<IBValue>& returnVal, Parameters) {
    return AnswerGetType(typeID, method, returnVal);
}

template class PlainValue<bool, BType::Bool>;
template class PlainValue<int32_t, BType::Int>;
template class PlainValue<int64_t, BType::Long>;
template class PlainValue<float, BType::Float>;
template class PlainValue<std::string, BType::String>;

MethodResult NullValue::CallMethod(Ref<Blackboard>, std::string method, Ref<IBValue>& returnVal, Parameters) {
    return AnswerGetType(BType::Null, method, returnVal);
}

bool ReferenceValue::Equals(Ref<IBValue> value) {
    auto held = [](Ref<IBVariable> variable) {
        auto v = variable ? variable->GetValue() : nullptr;
        return v ? v : Const->Null;
    };
    auto other = value->GetReference();
    return held(val)->Equals(other ? held(other) : value);
}

Ref<IBValue> ReferenceValue::ConvertTo(int typeID) { return typeID == BType::Reference ? Ref(this) : nullptr; }

MethodResult ReferenceValue::CallMethod(
    Ref<Blackboard> blackboard, std::string method, Ref<IBValue>& returnVal, Parameters parameters) {
    if (val) return val->CallMethod(blackboard, method, returnVal, parameters);
    returnVal = Const->Null;
    return MethodResult::MethodNotFound;
}
}
