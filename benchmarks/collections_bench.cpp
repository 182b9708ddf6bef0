/*
 * Compares the time to walk a KVList with that of an unordered_map, and lookups in a large
 * OrderedMap with those in a small one. Both targets are measured in the same run.
 */
#include "bench.h"
#include "foundation/kv_list.h"
#include "foundation/ordered_map.h"
#include <unordered_map>

BENCHMARK_OF(collections) {
    constexpr int count = 1'000'000;
    KVList<int, int64_t> list(count);
    std::vector<int64_t> plain;
    std::unordered_map<int, int64_t> map;
    for (int i = 0; i < count; ++i) {
        list.Add(i, i);
        plain.push_back(i);
        map[i] = i;
    }
    // The write to a volatile keeps the compiler from dropping a loop whose result nobody reads.
    volatile int64_t sum = 0;
    auto walk = [&](auto& all, auto value) {
        return bench::Micros(3, [&] {
            int64_t s = 0;
            for (auto&& entry : all) s += value(entry);
            sum = s;
        }) / 1000;
    };
    auto second = [](auto& entry) { return entry.second; };
    bench::Info("iterating over a million entries of a vector", walk(plain, [](auto& v) { return v; }), "ms");
    bench::ReportAtMost("the same for a KVList, against an unordered_map", walk(list, second), walk(map, second), "ms");
}

BENCHMARK_OF(town_lookups) {
    auto nanosEach = [](int things) {
        constexpr int lookups = 100'000;
        OrderedMap<int64_t, int64_t> town;
        for (int no = 0; no < things; ++no) town[no] = no;
        volatile int64_t found = 0;
        double micros = bench::Micros(5, [&] {
            // The keys are 0 to things - 1, so find always has a hit to dereference.
            for (int i = 0; i < lookups; ++i) found = town.find(i % things)->second;
        });
        return micros * 1000 / lookups;
    };
    // Equal times would print a ratio of 0.5.
    bench::ReportAtMost(
        "finding one of 5,000 things, against twice the time for one of 50", nanosEach(5000), 2 * nanosEach(50), "ns");
}
