#pragma once
#include <utility>
#include <vector>

// A short list of keys and values in the order of insertion, searched linearly.
template<class K, class V> class KVList {
public:
    V GetOrNull(const K& key) const {
        for (auto& [k, v] : pairs)
            if (k == key) return v;
        return V();
    }
    void Add(K key, V value) { pairs.emplace_back(std::move(key), std::move(value)); }
    bool Remove(const K& key) {
        for (auto it = pairs.begin(); it != pairs.end(); ++it)
            if (it->first == key) {
                pairs.erase(it);
                return true;
            }
        return false;
    }
    void Clear() { pairs.clear(); }
    int Count() const { return int(pairs.size()); }
    auto& operator[](int i) const { return pairs.at(i); }
    auto begin() const { return pairs.begin(); }
    auto end() const { return pairs.end(); }

private:
    std::vector<std::pair<K, V>> pairs;
};
