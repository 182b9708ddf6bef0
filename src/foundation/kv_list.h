#pragma once
#include <algorithm>
#include <iterator>
#include <stdexcept>
#include <utility>
#include <vector>

// A short list of keys and values in insertion order, searched linearly. Finds the first of several equal keys.
template<class K, class V> class KVList {
public:
    using Pair = std::pair<K, V>;
    KVList() = default;
    explicit KVList(int capacity) { pairs.reserve(size_t(capacity)); }

    int Count() const { return int(pairs.size()); }
    const Pair& operator[](int i) const { return pairs.at(size_t(i)); }
    Pair& operator[](int i) { return pairs.at(size_t(i)); }
    // Iterates by index, so that the list can change during the loop. Added entries are included.
    struct Walk {
        const KVList* list;
        size_t at;
        const Pair operator*() const { return list->pairs[at]; }
        void operator++() { ++at; }
        bool operator==(std::default_sentinel_t) const { return at >= list->pairs.size(); }
    };
    Walk begin() const { return {this, 0}; }
    auto end() const { return std::default_sentinel; }

    int FindIndex(const K& key) const {
        auto it = std::ranges::find(pairs, key, &Pair::first);
        return it == pairs.end() ? -1 : int(it - pairs.begin());
    }
    V GetOrNull(const K& key) const { // an empty value if there is no such key
        int i = FindIndex(key);
        return i < 0 ? V() : pairs[size_t(i)].second;
    }
    V Find(const K& key) const { return GetOrNull(key); }
    bool TryGetValue(const K& key, V& value) const {
        int i = FindIndex(key);
        value = i < 0 ? V() : pairs[size_t(i)].second;
        return i >= 0;
    }

    void Add(K key, V value) { pairs.emplace_back(std::move(key), std::move(value)); }
    void Set(K key, V value) { // replaces the first entry with an equal key
        if (int i = FindIndex(key); i >= 0)
            pairs[size_t(i)] = {std::move(key), std::move(value)};
        else
            Add(std::move(key), std::move(value));
    }
    template<class F> V GetOrAdd(const K& key, F make) {
        if (int i = FindIndex(key); i >= 0) return pairs[size_t(i)].second;
        V made = make(key);
        Add(key, made);
        return made;
    }
    // Adds an entry and returns its value. If the key already exists, returns an empty value and changes nothing.
    template<class F> V AddOrNull(const K& key, F make) {
        return FindIndex(key) >= 0 ? V() : GetOrAdd(key, std::move(make));
    }
    bool Remove(const K& key) {
        int i = FindIndex(key);
        if (i >= 0) RemoveAt(i);
        return i >= 0;
    }
    void RemoveAt(int i) {
        if (i < 0 || i >= Count()) throw std::out_of_range("KVList index out of range");
        pairs.erase(pairs.begin() + i);
    }
    void Clear() { pairs.clear(); }

private:
    std::vector<Pair> pairs;
};
