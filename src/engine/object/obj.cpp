#include "engine/object/obj.h"
#include <cstdio>
#include <cstdlib>
#include <execinfo.h>
#include <iterator>
#include <vector>

namespace detail {
static uint32_t g_first[1] = {1}; // empty Ptrs have slot 0 but generation 0, not 1, so they are never alive
uint32_t* g_gen = g_first;
static uint32_t g_size = 1, g_cap = 1;

static std::vector<uint32_t>& FreeSlots() {
    static auto* f = new std::vector<uint32_t>;
    return *f;
}

uint32_t TakeSlot() {
    auto& f = FreeSlots();
    if (f.size() > 1024 || (f.size() && g_size == g_cap)) {
        uint32_t s = f.back();
        f.pop_back();
        return s;
    }
    if (g_size == g_cap) {
        uint32_t cap = g_cap < 4096 ? 4096 : g_cap * 2;
        auto* n = static_cast<uint32_t*>(std::malloc(cap * sizeof(uint32_t)));
        for (uint32_t i = 0; i < g_size; ++i) n[i] = g_gen[i];
        for (uint32_t i = g_size; i < cap; ++i) n[i] = 1;
        if (g_gen != g_first) std::free(g_gen);
        g_gen = n;
        g_cap = cap;
    }
    return g_size++;
}

void DropSlot(uint32_t s) {
    if (++g_gen[s] == 0) g_gen[s] = 1;
    FreeSlots().push_back(s);
}
}

void detail::AbortStillHeld(const char* type) {
    std::fprintf(stderr, "destroyed although a Ref still refers to it: %s\n", type);
    std::abort();
}

extern "C" const char __executable_start[]; // from the linker: where the program has been loaded

const char* NullReference::what() const noexcept {
    static thread_local char text[256];
    // Converts a return address for addr2line, which needs an address in the program's file, and inside the call.
    auto inFile = [](void* call) { return static_cast<const char*>(call) - 1 - __executable_start; };
    std::snprintf(text, sizeof text, "null reference at %#tx %#tx %#tx: %s", inFile(calls[2]), inFile(calls[3]),
        inFile(calls[4]), type);
    return text;
}

void ThrowNull(const char* type) {
    NullReference thrown(type);
    backtrace(thrown.calls, std::size(thrown.calls));
    throw thrown;
}

static std::vector<Ref<const Obj>>& RetiredObjects() {
    static auto* r = new std::vector<Ref<const Obj>>;
    return *r;
}

// If there are Ptrs to the object, they become false now, but its memory is kept until the end of the frame, because
// one of its methods may still be running.
void Obj::Abandon() noexcept {
    if (!slot_) return delete this;
    Kill();
    refs_ = 1;
    RetiredObjects().push_back(Ref<const Obj>::Adopt(this));
}

void detail::FreeRetired() noexcept {
    while (!RetiredObjects().empty()) std::exchange(RetiredObjects(), {}).clear();
}
