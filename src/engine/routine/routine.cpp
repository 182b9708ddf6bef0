#include "engine/routine/routine.h"
#include <new>

bool Routine::Done() const { return !h_ || h_.done(); }

const Yield& Routine::Current() const { return h_.promise().current; }

bool Routine::Step() {
    if (!h_) ThrowNull("Routine");
    if (h_.done() || h_.promise().running) return false;
    Routine keep(*this); // the step may release the last other reference to this routine
    auto& p = h_.promise();
    p.current = {};
    p.running = true;

    struct Off {
        bool& b;

        ~Off() { b = false; }
    } off{p.running};

    keep.h_.resume();
    return !keep.h_.done();
}

#ifdef __SANITIZE_ADDRESS__
void* AllocFrame(size_t n) { return ::operator new(n); }

void FreeFrame(void* p, size_t) noexcept { ::operator delete(p); }
#else
static void* g_pool[32]; // free lists by size, in steps of 64 bytes up to 2 KB; main thread only

void* AllocFrame(size_t n) {
    size_t c = (n + 63) / 64;
    if (c >= 32) return ::operator new(n);
    if (void* p = g_pool[c]) {
        g_pool[c] = *static_cast<void**>(p);
        return p;
    }
    return ::operator new(c * 64);
}

void FreeFrame(void* p, size_t n) noexcept {
    size_t c = (n + 63) / 64;
    if (c >= 32) {
        ::operator delete(p);
        return;
    }
    *static_cast<void**>(p) = g_pool[c];
    g_pool[c] = p;
}
#endif
