// Helpers for the lists of changes in responses and notifications.
#pragma once
#include "protocol/names.h"
#include <vector>

// Returns the changes of one kind from a list, in their order, or none if the list is null. Each record in the list has
// a field for every kind of change.
//   for (auto& count : ChangesOfKind(ack->BarnChangeList, &Orvo::BarnChangeBase::BarnItemChangeCount)) ...
template<class Change, class Part>
std::vector<Ref<Part>> ChangesOfKind(List<Ref<Change>> changes, Ref<Part> Change::* kind) {
    std::vector<Ref<Part>> parts;
    if (!changes) return parts;
    for (auto& change : changes)
        if (auto part = (*change).*kind) parts.push_back(part);
    return parts;
}
