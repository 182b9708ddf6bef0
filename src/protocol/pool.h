// Memory for records, their lists and maps. Freed blocks of up to kLargest bytes are kept by size, separately for each
// thread. They are reused, but never returned to the system.
#pragma once
#include <cstdlib>
#include <cstring>
#include <new>

struct Pool {
    static constexpr size_t kLargest = 4096, kStep = 16, kSlab = 1 << 16;
    void* free[kLargest / kStep + 1]; // free blocks by size; each begins with the address of the next
    char *at, *end;                   // the rest of the last slab

    void* TakeFromSlab(size_t n);
};

extern constinit thread_local Pool pool;

#ifdef __SANITIZE_ADDRESS__ // doesn't pool, so that the sanitizer finds uses of freed memory
inline void* PoolGet(size_t n) { return std::malloc(n); }
inline void PoolPut(void* p, size_t) noexcept { std::free(p); }
#else
inline void* PoolGet(size_t n) {
    if (n > Pool::kLargest) return ::operator new(n);
    size_t size = (n + Pool::kStep - 1) / Pool::kStep;
    void*& first = pool.free[size];
    void* block = first;
    if (!block) return pool.TakeFromSlab(size * Pool::kStep);
    std::memcpy(&first, block, sizeof first);
    __builtin_prefetch(first, 1); // the next allocation of this size will soon write to it
    return block;
}
inline void PoolPut(void* block, size_t n) noexcept {
    if (n > Pool::kLargest) return ::operator delete(block);
    void*& first = pool.free[(n + Pool::kStep - 1) / Pool::kStep];
    std::memcpy(block, &first, sizeof first);
    first = block;
}
#endif
