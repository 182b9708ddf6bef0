// Benchmarks, one file per subject. ./bench prints a table of them all, ./bench WORD only those whose name contains it.
//   BENCHMARK_OF(scene) { bench::ReportAtMost("frame, 10,000 components", bench::Micros(20, Frame), 100, "us"); }
#pragma once
#include <algorithm>
#include <chrono>
#include <ctime>
#include <string>

namespace bench {
// These print a row: the measured value, the target, their ratio, and "MISSED" if the target isn't met. Info has no
// target, and prints only the value.
void ReportAtMost(const std::string& what, double measured, double limit, const char* unit);
void ReportAtLeast(const std::string& what, double measured, double wanted, const char* unit);
void Info(const std::string& what, double measured, const char* unit);

size_t AllocationCount(); // how often this thread has allocated memory

// Returns the time of a single call without any warm-up, for something that players wait for.
template<class F> double MicrosOnce(F f) {
    auto start = std::chrono::steady_clock::now();
    f();
    return std::chrono::duration<double, std::micro>(std::chrono::steady_clock::now() - start).count();
}

// Returns the processor time that a single call takes in this thread, whatever else the machine does. With
// CLOCK_PROCESS_CPUTIME_ID, it includes all other threads, such as those that draw without a graphics card.
template<class F> double CpuMicros(F f, clockid_t clock = CLOCK_THREAD_CPUTIME_ID) {
    auto worked = [clock] {
        timespec time;
        clock_gettime(clock, &time);
        return double(time.tv_sec) * 1e6 + double(time.tv_nsec) / 1e3;
    };
    double start = worked();
    f();
    return worked() - start;
}

// Returns the average time of a call, in the best of five rounds.
template<class F> double Micros(int times, F f) {
    double best = 1e18;
    for (int round = 0; round < 5; ++round)
        best = std::min(best, MicrosOnce([&] {
            for (int i = 0; i < times; ++i) f();
        }));
    return best / times;
}

struct Subject {
    Subject(const char* name, void (*run)());
};
}

#define BENCHMARK_OF(subject)                                                                                          \
    static void Measure_##subject();                                                                                   \
    static const bench::Subject subject_##subject(#subject, &Measure_##subject);                                       \
    static void Measure_##subject()
