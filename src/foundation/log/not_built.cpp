/*
 * Both forms log the same prefixed line; the routine then simply ends.
 */
#include "foundation/log/not_built.h"
#include "engine/app/log.h"

void NotBuilt(const std::string& what) { Log::Info(std::string(NotBuiltPrefix) + what); }

Routine NotBuiltJob(std::string what) {
    NotBuilt(what);
    co_return;
}
