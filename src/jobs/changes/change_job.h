// Which job applies which list of changes. Each says so beside its definition, inside namespace Jobs:
//   Routine ApplyFarmChange(List<Ref<Orvo::FarmChangeBase>> changes) { ... }
//   CHANGE_JOB(FarmChangeBase, ApplyFarmChange)
// A request then names only the lists of its answer, and needs to know nothing of their subjects.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"
#include <typeinfo>

namespace Jobs {
template<class Change> using ChangeJob = Routine (*)(List<Ref<Change>>);

// For the two below.
template<class Change> struct ChangeKind {}; // has a typeid without the whole record
using AnyChangeJob = void (*)();
bool RegisterChangeJob(const std::type_info& change, AnyChangeJob job);
AnyChangeJob FindChangeJob(const std::type_info& change);
Routine MissingChangeJob(const std::type_info& change);

// The list's job. A list that has none is an error in the log; what else the answer brings is applied all the same.
template<class Change> Routine ApplyChanges(List<Ref<Change>> changes) {
    auto job = reinterpret_cast<ChangeJob<Change>>(FindChangeJob(typeid(ChangeKind<Change>)));
    return job ? job(changes) : MissingChangeJob(typeid(ChangeKind<Change>));
}
}

// The name is the program's only one, so a second job for a list does not link.
#define CHANGE_JOB(Change, job)                                                                                        \
    extern const bool hasJobFor##Change;                                                                               \
    const bool hasJobFor##Change = RegisterChangeJob(                                                                  \
        typeid(ChangeKind<Orvo::Change>), reinterpret_cast<AnyChangeJob>(static_cast<ChangeJob<Orvo::Change>>(job)));
