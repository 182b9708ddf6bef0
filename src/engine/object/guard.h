// Use Guard for calls from the engine into the game: it logs exceptions, so that the game continues.
#pragma once
#include "engine/object/fn.h"
#include <string>

void LogException(const char* where, const char* what);
void LogCaught(const char* where) noexcept; // call this in a catch block
namespace detail {
std::string Demangled(const std::type_info& t);
}
inline std::string ClassName(const Obj& o) { return detail::Demangled(typeid(o)); } // such as "CharacterStateWalk"

// Limits how deeply the engine's calls to the game's code are nested, because that code can cause more such calls.
// Create one for the duration of each call. The constructor throws if there are too many.
struct NestedCall {
    NestedCall() {
        if (depth == 200) TooDeep();
        ++depth;
    }
    ~NestedCall() { --depth; }
    NestedCall(const NestedCall&) = delete;

private:
    [[noreturn]] static void TooDeep();
    static inline int depth = 0;
};

template<class F> bool Guard(const char* where, F&& f) {
    try {
        f();
        return true;
    } catch (...) {
        LogCaught(where);
        return false;
    }
}
