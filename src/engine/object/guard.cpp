/*
 * Turns exceptions into log entries and type names into readable ones.
 */
#include "engine/object/guard.h"
#include "engine/app/log.h"
#include <cstdlib>
#include <cxxabi.h>
#include <stdexcept>

void LogException(const char* where, const char* what) { Log::Write({LogType::Exception, what, where}); }

void LogCaught(const char* where) noexcept {
    try {
        // Throws the exception being handled again, so that the clauses below can tell its type.
        // Outside a catch block this would end the program.
        throw;
    } catch (const std::exception& e) {
        LogException(where, e.what());
    } catch (...) {
        LogException(where, "unknown exception");
    }
}

void NestedCall::TooDeep() { throw std::runtime_error("callbacks call each other endlessly"); }

std::string detail::Demangled(const std::type_info& t) {
    int status;
    // The result is null on failure, otherwise a malloc buffer that has to be freed here.
    char* plain = abi::__cxa_demangle(t.name(), nullptr, nullptr, &status);
    std::string name = plain ? plain : t.name();
    std::free(plain);
    constexpr std::string_view hidden = "(anonymous namespace)::"; // precedes the names of file-local classes
    for (size_t at; (at = name.find(hidden)) != name.npos;) name.erase(at, hidden.size());
    return name;
}
