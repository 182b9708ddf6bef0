/*
 * Runs the registered subjects on a fresh Audit and lists the leftover locks, then the
 * differences.
 */
#include "play/audit.h"

static auto& AuditedSubjects() {
    // Created on first use, so AUDIT can register subjects during static initialization, in
    // whatever order the files come.
    static std::vector<void (*)(Audit&)> subjects;
    return subjects;
}

bool Audit::Add(void (*subject)(Audit&)) {
    AuditedSubjects().push_back(subject);
    return true;
}

std::vector<std::string> Audit::Findings() {
    Audit audit;
    for (auto subject : AuditedSubjects()) subject(audit);
    auto findings = audit.locked;
    for (auto& [what, sides] : audit.entries)
        if (sides.client != sides.service)
            findings.push_back(what + ": the client has " + sides.client + ", the service " + sides.service);
    return findings;
}
