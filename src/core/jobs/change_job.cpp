/*
 * Builds the job that takes the place of an unregistered one: it logs which kind of change has no
 * CHANGE_JOB and ends.
 */
#include "core/jobs/change_job.h"
#include "engine/app/log.h"
#include <cstdlib>
#include <cxxabi.h>
#include <memory>

namespace Jobs {
static Routine Report(std::string fault) {
    Log::Error(fault);
    co_return;
}

Routine ReportMissingChangeJob(const std::type_info& changeKind) {
    std::unique_ptr<char, void (*)(void*)> name(
        abi::__cxa_demangle(changeKind.name(), nullptr, nullptr, nullptr), std::free);
    std::string kind = name.get(); // such as Jobs::ChangeKind<Orvo::BingoChangeBase>
    // Removing the closing '>' and everything up to the last ':' leaves BingoChangeBase.
    kind.pop_back();
    return Report("No CHANGE_JOB for " + kind.substr(kind.rfind(':') + 1));
}
}
