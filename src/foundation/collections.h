// Entries made on demand, and lists put out of order. The entry of a map, or an empty value, is At(map, key).
#pragma once
#include "foundation/random.h"
#include <utility>

template<class M, class F> typename M::mapped_type GetOrAdd(M& map, const typename M::key_type& key, F make) {
    auto it = map.find(key);
    if (it != map.end()) return it->second;
    auto made = make(key);
    map.insert_or_assign(key, made);
    return made;
}

// An empty value, and nothing made, when the key is there.
template<class M, class F> typename M::mapped_type AddOrNull(M& map, const typename M::key_type& key, F make) {
    return map.find(key) != map.end() ? typename M::mapped_type() : GetOrAdd(map, key, std::move(make));
}

// With a seed the same order on every device.
template<class L> L& Shuffle(L& list, uint32_t seed = std::random_device()()) {
    std::mt19937 bits(seed);
    for (size_t n = list.size(); n > 1; --n) std::swap(list[n - 1], list[bits() % n]);
    return list;
}
