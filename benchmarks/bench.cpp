/*
 * Runs the registered subjects and prints their results. Static Subject objects fill a list before
 * main starts; main then sorts it and runs those whose name contains the first argument. The
 * report functions count missed targets, and a single miss makes the exit code 1. The replaced
 * operator new counts allocations per thread.
 */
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
    // As a local static, the list is created by the first call, so a subject can register before
    // this file's own globals are initialized.
    static std::vector<Entry> all;
    return all;
}

int missed = 0;
thread_local size_t allocations = 0;

// Rounds small numbers to three digits and puts commas into large ones.
std::string Figure(double value) {
    char text[32];
    std::snprintf(text, sizeof text, "%.*f", value >= 100 ? 0 : value >= 10 ? 1 : 2, value);
    std::string figure = text;
    // Without a point, find returns npos and the size is used. "1234567" gets commas at 4 and then
    // at 1: "1,234,567".
    for (size_t end = std::min(figure.find('.'), figure.size()); end > 3; end -= 3) figure.insert(end - 3, ",");
    return figure;
}

void PrintMeasured(const std::string& what, double measured, const char* unit) {
    std::printf("  %-68s %10s %-2s", what.c_str(), Figure(measured).c_str(), unit);
}

void PrintWanted(double measured, const char* sign, double wanted, bool holds) {
    // A good ratio is at most 1 for "<=", but at least 1 for ">=".
    std::printf("  %s %7s  %5.2f%s\n", sign, Figure(wanted).c_str(), measured / wanted, holds ? "" : "  MISSED");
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

size_t bench::AllocationCount() { return allocations; }

bench::Subject::Subject(const char* name, void (*run)()) { All().push_back({name, run}); }

void bench::ReportAtMost(const std::string& what, double measured, double limit, const char* unit) {
    PrintMeasured(what, measured, unit);
    PrintWanted(measured, "<=", limit, measured <= limit);
}

void bench::ReportAtLeast(const std::string& what, double measured, double wanted, const char* unit) {
    PrintMeasured(what, measured, unit);
    PrintWanted(measured, ">=", wanted, measured >= wanted);
}

void bench::Info(const std::string& what, double measured, const char* unit) {
    PrintMeasured(what, measured, unit);
    std::printf("\n");
}

int main(int argc, char** argv) {
    std::setvbuf(stdout, nullptr, _IOLBF, 0); // prints each row immediately, even into a pipe
    // Compares strings, because < on the bare pointers would compare addresses.
    std::sort(All().begin(), All().end(), [](auto& a, auto& b) { return std::string(a.name) < b.name; });
    std::printf("%-70s %10s %14s %6s\n", "Times are those of the best round, unless it says \"first\".", "measured",
        "wanted", "ratio");
    for (auto& subject : All()) {
        if (argc > 1 && std::string(subject.name).find(argv[1]) == std::string::npos) continue;
        std::printf("%s\n", subject.name);
        subject.run();
        EndGame();
    }
    return missed != 0;
}
