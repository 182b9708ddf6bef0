// Every callback from the engine into the game goes through Guard: an exception is logged and the game goes on.
#pragma once
#include "engine/object/fn.h"
#include <string>

extern Action<std::string> onLogException; // takes the log's lines; none: stderr
void LogException(const char* where, const char* what);
namespace detail {
std::string Demangled(const std::type_info& t);
}
inline std::string ClassName(const Obj& o) { return detail::Demangled(typeid(o)); } // "CharacterStateWalk"

template<class F> bool Guard(const char* where, F&& f) {
    try {
        f();
        return true;
    } catch (const std::exception& e) {
        LogException(where, e.what());
    } catch (...) {
        LogException(where, "unknown exception");
    }
    return false;
}
