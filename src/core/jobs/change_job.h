// Which job applies which list of changes. Each says so beside its definition, inside namespace Jobs:
//   Routine ApplyFarmChange(List<Ref<Orvo::FarmChangeBase>> changes) { ... }
//   CHANGE_JOB(FarmChangeBase, ApplyFarmChange)
// A request then names only the lists of its answer, and needs to know nothing of their subjects.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"
#include <typeinfo>

namespace Jobs {
template<class Change> inline Routine (*JobFor)(List<Ref<Change>>) = nullptr; // filled before main

template<class Change> struct ChangeKind {}; // has a typeid without the whole record
Routine MissingChangeJob(const std::type_info& changeKind);

// The list's job. A list that has none is an error in the log; what else the answer brings is applied all the same.
template<class Change> Routine ApplyChanges(List<Ref<Change>> changes) {
    return JobFor<Change> ? JobFor<Change>(changes) : MissingChangeJob(typeid(ChangeKind<Change>));
}
}

// The name is the program's only one, so a second job for a list does not link.
#define CHANGE_JOB(Change, job)                                                                                        \
    extern const bool hasJobFor##Change;                                                                               \
    const bool hasJobFor##Change = (JobFor<Orvo::Change> = job, true);
