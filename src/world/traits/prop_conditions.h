// Conditions in the templates of props: expressions on the game's blackboard, such as $PseudoTouch. A condition that
// contains commas has to be in brackets.
#pragma once
#include "engine/object/obj.h"
#include <string>
#include <vector>

namespace BehaviorTree {
struct IBVariable;
}

namespace PropConditions {
bool Holds(const std::string& condition); // an empty condition always holds

// Returns the last entry whose `selectIf` holds, or null if none does.
template<class Entry> const Entry* Select(const std::vector<Entry>& entries) {
    for (auto entry = entries.rbegin(); entry != entries.rend(); ++entry)
        if (Holds(entry->selectIf)) return &*entry;
    return nullptr;
}

void SetNumber(const std::string& name, int number);

// A variable that conditions can read for as long as this object exists.
class ScopedVariable {
public:
    explicit ScopedVariable(std::string name); // sets the variable to true
    ScopedVariable(std::string name, Ref<BehaviorTree::IBVariable> variable);
    ScopedVariable(const ScopedVariable&) = delete;
    ~ScopedVariable();

private:
    const std::string name;
};
}
