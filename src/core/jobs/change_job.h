// Selects the job that applies a list of changes. Each job is registered next to its definition, inside namespace Jobs:
//   Routine ApplyFarmChange(List<Ref<Orvo::FarmChangeBase>> changes) { ... }
//   CHANGE_JOB(FarmChangeBase, ApplyFarmChange)
// So a request only has to name the lists in its response. It doesn't depend on the code that applies them.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"
#include <typeinfo>

namespace Jobs {
// The job that applies a list of `Change`. CHANGE_JOB sets it before main() starts.
template<class Change> inline Routine (*JobFor)(List<Ref<Change>>) = nullptr;

template<class Change> struct ChangeKind {}; // stands for Change in typeid, which needs complete types
Routine ReportMissingChangeJob(const std::type_info& changeKind);

// Returns the job that applies the list. If there is none, logs an error; the response's other lists are still applied.
template<class Change> Routine ApplyChanges(List<Ref<Change>> changes) {
    return JobFor<Change> ? JobFor<Change>(changes) : ReportMissingChangeJob(typeid(ChangeKind<Change>));
}
}

// Registers the job for a list. A second job for the same list causes a linker error, because of the variable's name.
#define CHANGE_JOB(Change, job)                                                                                        \
    extern const bool hasJobFor##Change;                                                                               \
    const bool hasJobFor##Change = (JobFor<Orvo::Change> = job, true);
