// Helpers for maps and lists: adding missing entries, iterating and shuffling.
#pragma once
#include "foundation/math/random.h"
#include "foundation/math/subtractive_random.h"
#include <utility>

// Returns an empty value if there is no such key.
template<class M> typename M::mapped_type GetOrNull(const M& map, const typename M::key_type& key) {
    return At(map, key);
}

template<class M, class F> typename M::mapped_type GetOrAdd(M& map, const typename M::key_type& key, F make) {
    auto it = map.find(key);
    if (it != map.end()) return it->second;
    auto made = make(key);
    map.insert_or_assign(key, made);
    return made;
}

// Adds an entry and returns its value. If the key already exists, returns an empty value and changes nothing.
template<class M, class F> typename M::mapped_type AddOrNull(M& map, const typename M::key_type& key, F make) {
    return map.find(key) != map.end() ? typename M::mapped_type() : GetOrAdd(map, key, std::move(make));
}

// Calls the action with each element. The action can take the index as a second parameter.
template<class Range, class F> void ForEach(Range&& all, F action) {
    [[maybe_unused]] int index = 0;
    for (auto&& element : all)
        if constexpr (std::is_invocable_v<F&, decltype(element), int>)
            action(element, index++);
        else
            action(element);
}

// The same seed gives the same order on every device. Without a seed, the order is random.
template<class L> L& Shuffle(L& list, int32_t seed = int32_t(Random::generator->bits())) {
    SubtractiveRandom dice(seed);
    for (size_t n = list.size(); n > 1; --n) std::swap(list[n - 1], list[dice.Next(int32_t(n))]);
    return list;
}
