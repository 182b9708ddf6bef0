/*
 * Keeps the table in which ApplyChanges looks up the job for a list. CHANGE_JOB fills it while
 * globals are initialised, so the map lives inside a function and exists from the first
 * registration on, whichever source registers first. A failed lookup ends in a logged error.
 */
#include "jobs/changes/change_job.h"
#include "engine/app/log.h"
#include <cstdlib>
#include <cxxabi.h>
#include <map>
#include <memory>
#include <typeindex>

namespace Jobs {
static std::map<std::type_index, AnyChangeJob>& ChangeJobs() {
    static std::map<std::type_index, AnyChangeJob> all; // filled before main
    return all;
}

bool RegisterChangeJob(const std::type_info& change, AnyChangeJob job) {
    // An existing entry stays, and the result is then false.
    return ChangeJobs().emplace(change, job).second;
}

AnyChangeJob FindChangeJob(const std::type_info& change) {
    auto found = ChangeJobs().find(change);
    return found == ChangeJobs().end() ? nullptr : found->second;
}

static Routine Report(std::string fault) {
    Log::Error(fault);
    co_return;
}

Routine MissingChangeJob(const std::type_info& change) {
    std::unique_ptr<char, void (*)(void*)> name(
        abi::__cxa_demangle(change.name(), nullptr, nullptr, nullptr), std::free);
    std::string kind = name.get(); // Jobs::ChangeKind<Orvo::BingoChangeBase>
    // Drops the closing '>', so that the text after the last ':' is BingoChangeBase.
    kind.pop_back();
    return Report("No CHANGE_JOB for " + kind.substr(kind.rfind(':') + 1));
}
}
