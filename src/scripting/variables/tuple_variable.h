#pragma once
#include "scripting/variables/blackboard_variable_base.h"
#include <array>

// Two to five values: Item1 to Item5. Those that weren't given are null.
class TupleVariable final : public BlackboardVariableBase {
public:
    TupleVariable(Result item1, Result item2, Result item3 = nullptr, Result item4 = nullptr, Result item5 = nullptr)
        : BlackboardVariableBase(BComplexType::Tuple), items{item1, item2, item3, item4, item5} {}

    Result GetProperty(std::string property) override {
        for (size_t i = 0; i < items.size(); ++i)
            if (property == "Item" + std::to_string(i + 1)) return items[i];
        return Null();
    }

private:
    const std::array<Result, 5> items;
};
