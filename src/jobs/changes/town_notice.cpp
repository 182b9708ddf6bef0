/*
 * Keeps the registered functions in a function-local static, so the list exists whichever source
 * file's registration runs first.
 */
#include "jobs/changes/town_notice.h"

namespace Jobs {
static std::vector<void (*)()>& Notices() {
    static std::vector<void (*)()> all; // filled before main
    return all;
}

bool RegisterNotice(void (*listen)()) {
    Notices().push_back(listen);
    return true;
}

void ListenToNotices() {
    for (auto listen : Notices()) listen();
}
}
