#include "bench.h"
#include "engine/object/per_game.h"
#include <cstdio>
#include <cstdlib>
#include <new>
#include <string>
#include <vector>

namespace {
struct Entry {
    const char* name;
    void (*run)();
};

std::vector<Entry>& All() {
    static std::vector<Entry> all;
    return all;
}

int missed = 0;
thread_local size_t allocations = 0;

void Row(const char* what, double measured, const char* sign, double wanted, const char* unit, bool holds) {
    std::printf("%-62s %12.2f %-6s %s %10.2f  %5.2f  %s\n", what, measured, unit, sign, wanted, measured / wanted,
        holds ? "" : "MISSED");
    missed += !holds;
}
}

void* operator new(size_t size) {
    ++allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}

void operator delete(void* memory) noexcept { std::free(memory); }

void operator delete(void* memory, size_t) noexcept { std::free(memory); }

size_t bench::Allocations() { return allocations; }

bench::Subject::Subject(const char* name, void (*run)()) { All().push_back({name, run}); }

void bench::AtMost(const char* what, double measured, double limit, const char* unit) {
    Row(what, measured, "<=", limit, unit, measured <= limit);
}

void bench::AtLeast(const char* what, double measured, double wanted, const char* unit) {
    Row(what, measured, ">=", wanted, unit, measured >= wanted);
}

void bench::Info(const char* what, double measured, const char* unit) {
    std::printf("%-62s %12.2f %s\n", what, measured, unit);
}

int main(int argc, char** argv) {
    std::sort(All().begin(), All().end(), [](auto& a, auto& b) { return std::string(a.name) < b.name; });
    std::printf("%-62s %12s %-6s %13s  %s\n", "", "measured", "", "wanted", "ratio");
    for (auto& subject : All()) {
        if (argc > 1 && std::string(subject.name).find(argv[1]) == std::string::npos) continue;
        std::printf("%s\n", subject.name);
        subject.run();
        EndGame();
    }
    return missed != 0;
}
