#include "bench.h"
#include "foundation/kv_list.h"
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
    volatile int64_t sum = 0;
    auto walk = [&](auto& all, auto value) {
        return bench::Micros(3, [&] {
            int64_t s = 0;
            for (auto&& entry : all) s += value(entry);
            sum = s;
        }) / 1000;
    };
    auto second = [](auto& entry) { return entry.second; };
    bench::Info("a walk over a million entries of a vector", walk(plain, [](auto& v) { return v; }), "ms");
    bench::AtMost("the same of a KVList, against an unordered_map", walk(list, second), walk(map, second), "ms");
}
