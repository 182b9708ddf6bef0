// Selects the job that applies a list of changes. Each job is registered next to its definition, inside namespace Jobs:
//   Routine ApplyFarmChange(List<Ref<Orvo::FarmChangeBase>> changes) { ... }
//   CHANGE_JOB(FarmChangeBase, ApplyFarmChange)
// So a request only has to name the lists in its response. It doesn't depend on the code that applies them.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"
#include <typeinfo>

namespace Jobs {
template<class Change> inline Routine (*JobFor)(List<Ref<Change>>) = nullptr; // set before main() starts

template<class Change> struct ChangeKind {}; // its typeid doesn't need the definition of Change
Routine ReportMissingChangeJob(const std::type_info& changeKind);

// Returns the job for this list. If there is none, logs an error; the response's other lists are still applied.
template<class Change> Routine ApplyChanges(List<Ref<Change>> changes) {
    return JobFor<Change> ? JobFor<Change>(changes) : ReportMissingChangeJob(typeid(ChangeKind<Change>));
}
}

// The variable's name is unique in the program, so a second job for the same list causes a linker error.
#define CHANGE_JOB(Change, job)                                                                                        \
    extern const bool hasJobFor##Change;                                                                               \
    const bool hasJobFor##Change = (JobFor<Orvo::Change> = job, true);
