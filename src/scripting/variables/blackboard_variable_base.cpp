/*
 * Handles script calls on the game's variables and checks their parameters. CallMethod passes the
 * method name and a MethodArguments to the derived class's Answer, whose getters throw Unfit when
 * a parameter is absent or can't be converted; CallMethod turns that into InvalidParameter.
 */
#include "scripting/variables/blackboard_variable_base.h"
#include <map>

Ref<BehaviorTree::IBValue> BlackboardVariableBase::ConvertTo(int typeID) {
    using namespace BehaviorTree;
    return typeID == BType::Reference ? Ref<IBValue>(this) : Const->Null;
}

BehaviorTree::MethodResult BlackboardVariableBase::CallMethod(Ref<BehaviorTree::Blackboard> blackboard,
    std::string method, Ref<BehaviorTree::IBValue>& returnVal, Parameters parameters) {
    using BehaviorTree::MethodResult;
    // Set first, so that a failed call leaves a script null here and not an old value.
    returnVal = Null();
    try {
        // GetType is handled before Answer, so derived classes can't redefine it.
        auto answer = method == "GetType" ? Text(::Name(varType)) : Answer(method, {blackboard, parameters});
        // A known method without a result must therefore return Null(), not nullptr.
        if (!answer) return MethodResult::MethodNotFound;
        returnVal = answer;
        return MethodResult::OK;
    } catch (const MethodArguments::Unfit&) {
        return MethodResult::InvalidParameter;
    }
}

BlackboardVariableBase::Result BlackboardVariableBase::EscapePlayerText(std::string_view typed) {
    static const std::map<char, std::string> twins{
        {'$', "＄"}, {'{', "｛"}, {'}', "｝"}, {'[', "［"}, {']', "］"}, {'\\', "＼"}, {'\n', " "}};
    std::string harmless;
    // Going byte by byte is fine in UTF-8: the keys are ASCII, which never occurs inside a longer
    // character. "${a}" becomes "＄｛a｝".
    for (char c : typed) harmless += twins.contains(c) ? twins.at(c) : std::string(1, c);
    return Text(harmless);
}

// ---- parameters

template<class Value> static auto ConvertedArgument(Ref<BehaviorTree::IBValue> value, int typeID) {
    if (auto converted = As<Value>(value->ConvertTo(typeID))) return converted->Value;
    throw MethodArguments::Unfit();
}

const MethodArguments& MethodArguments::Between(size_t fewest, size_t most) const {
    if (Count() < fewest || Count() > most) throw Unfit();
    return *this;
}

// The count is checked first: index 2 needs three parameters, otherwise Unfit is thrown.
Ref<BehaviorTree::IBValue> MethodArguments::operator[](size_t index) const { return AtLeast(index + 1).values[index]; }

bool MethodArguments::GetBool(size_t index) const {
    return ConvertedArgument<BehaviorTree::BoolValue>((*this)[index], BehaviorTree::BType::Bool);
}

int32_t MethodArguments::GetInt(size_t index) const {
    return ConvertedArgument<BehaviorTree::IntValue>((*this)[index], BehaviorTree::BType::Int);
}

int64_t MethodArguments::GetLong(size_t index) const {
    return ConvertedArgument<BehaviorTree::LongValue>((*this)[index], BehaviorTree::BType::Long);
}

float MethodArguments::GetFloat(size_t index) const {
    return ConvertedArgument<BehaviorTree::FloatValue>((*this)[index], BehaviorTree::BType::Float);
}
