/*
 * Splits a command's parameters once, in the constructor, and evaluates one through the blackboard
 * each time it is read.
 */
#include "platform/console/event_param.h"
#include "core/locale/string_util.h"
#include "engine/object/parse.h"
#include "scripting/behaviortree/blackboard.h"
#include <stdexcept>

EventParam::EventParam(std::string_view paramExpr, Ref<BehaviorTree::Blackboard> blackboard)
    : blackboard(std::move(blackboard)) {
    // Without text nothing is parsed, so Count is 0.
    if (!paramExpr.empty()) rawParameters = StringUtil::ParseText(paramExpr, ", ", '"');
}

// Throws std::out_of_range for a bad index, so the getters compare with Count first.
std::string EventParam::Raw(int index) const { return std::string(Trimmed(rawParameters.at(size_t(index)))); }

std::string EventParam::GetString(int index) const {
    return index < Count() ? blackboard->GetStringFromExpr(Raw(index)) : "";
}

Ref<BehaviorTree::IBValue> EventParam::GetValue(int index) const {
    return index < Count() ? blackboard->GetValueFromExpr(Raw(index)) : nullptr;
}

template<class T> T EventParam::Get(int index) const {
    T value{};
    // Variables are resolved before the conversion, while the error names the parameter as it was
    // typed. A missing parameter skips both and returns the zero value.
    if (index < Count() && !Parse(GetString(index), value)) throw std::invalid_argument("can't read " + Raw(index));
    return value;
}

bool EventParam::GetBool(int index) const { return Get<bool>(index); }

int32_t EventParam::GetInt(int index) const { return Get<int32_t>(index); }

int64_t EventParam::GetLong(int index) const { return Get<int64_t>(index); }

float EventParam::GetFloat(int index) const { return Get<float>(index); }
