#pragma once
#include "engine/object/obj.h"
#include <string>
#include <vector>

namespace BehaviorTree {
class Blackboard;
struct IBValue;
}

// The parameters of a console command, which may contain variables such as $Town.Type. A missing parameter is read as
// empty, 0, false or null. A parameter that can't be converted throws.
class EventParam {
public:
    EventParam(std::string_view paramExpr, Ref<BehaviorTree::Blackboard> blackboard);
    int Count() const { return int(rawParameters.size()); }
    std::string GetString(int index) const;
    bool GetBool(int index) const;
    int32_t GetInt(int index) const;
    int64_t GetLong(int index) const;
    float GetFloat(int index) const;
    Ref<BehaviorTree::IBValue> GetValue(int index) const;

private:
    std::string Raw(int index) const;
    template<class T> T Get(int index) const;

    Ref<BehaviorTree::Blackboard> blackboard;
    std::vector<std::string> rawParameters;
};
