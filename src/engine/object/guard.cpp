#include "engine/object/guard.h"
#include <cstdio>
#include <cstdlib>
#include <cxxabi.h>

Action<std::string> onLogException;

void LogException(const char* where, const char* what) {
    std::string line = std::string(where) + ": " + what;
    if (onLogException)
        onLogException(line);
    else
        std::fprintf(stderr, "%s\n", line.c_str());
}

std::string detail::Demangled(const std::type_info& t) {
    int status;
    char* plain = abi::__cxa_demangle(t.name(), nullptr, nullptr, &status);
    std::string name = plain ? plain : t.name();
    std::free(plain);
    return name;
}
