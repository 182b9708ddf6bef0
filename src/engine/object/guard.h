// Every callback from the engine into the game goes through Guard: an exception is logged and the game goes on.
#pragma once
#include "engine/object/fn.h"
#include <string>

void LogException(const char* where, const char* what);
void LogCaught(const char* where) noexcept; // inside a catch
namespace detail {
std::string Demangled(const std::type_info& t);
}
inline std::string ClassName(const Obj& o) { return detail::Demangled(typeid(o)); } // "CharacterStateWalk"

template<class F> bool Guard(const char* where, F&& f) {
    try {
        f();
        return true;
    } catch (...) {
        LogCaught(where);
        return false;
    }
}
