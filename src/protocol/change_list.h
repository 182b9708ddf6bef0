// The lists of changes that answers and notifications bring.
#pragma once
#include "protocol/names.h"
#include <vector>

// A change is a record with one member for each kind of change. This gives the members of one kind, in
// their order; an absent list has none.
//   for (auto& count : PartsOf(ack->BarnChangeList, &Orvo::BarnChangeBase::BarnItemChangeCount)) ...
template<class Change, class Part> std::vector<Ref<Part>> PartsOf(List<Ref<Change>> changes, Ref<Part> Change::* kind) {
    std::vector<Ref<Part>> parts;
    if (!changes) return parts;
    for (auto& change : changes)
        if (auto part = (*change).*kind) parts.push_back(part);
    return parts;
}
